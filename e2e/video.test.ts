/*
 * Plays workout videos and checks what happens around the playback: the turn of the phone, the
 * breaks, the remembered position and quality, a broken stream and a downloaded file. Each test
 * starts at the list of subskills, opens one and then its first video. The tests jump to a second
 * on the video element itself and read its position from there, so they needn't wait for whole
 * videos. Since playback goes on meanwhile, positions are compared with bounds and not with exact
 * values.
 */
import { expect, type Locator } from "@playwright/test";
import { type App, test } from "./app";

test.beforeEach(async ({ app }) => {
  await app.start();
  await app.find("#resume_icon").click();
});

const openSubskill = (app: App, title: string): Promise<void> => app.find(`.week:has-text("${title}")`).click();
/**
 * The space after W1 keeps labels such as W10 from matching.
 */
const openVideo = (app: App): Promise<void> => app.find('[aria-label^="W1 "]').click();
const video = (app: App): Locator => app.find("video");
const position = (app: App): Promise<number> => video(app).evaluate((element: HTMLVideoElement) => element.currentTime);
const isPaused = (app: App): Promise<boolean> => video(app).evaluate((element: HTMLVideoElement) => element.paused);
const seek = (app: App, second: number): Promise<void> =>
  video(app).evaluate((element: HTMLVideoElement, to) => {
    element.currentTime = to;
  }, second);

test("a video fills the turned phone, waits for its breaks, and its end leads on", async ({ page, app }) => {
  await openSubskill(app, "Triangles");
  await openVideo(app);
  // Waits until the video really plays. Only then is the orientation worth checking.
  await expect.poll(() => position(app)).toBeGreaterThan(0);
  expect(await app.run((window) => window.innerWidth > window.innerHeight)).toBe(true);
  await expect(app.find(".title-overlay-inner")).toHaveText("The three corners of a triangle");

  // A quiz: Back gives the video back with its controls.
  await seek(app, 24.5);
  await expect(app.find(".question_body")).toContainText("two right angles");
  // The question must hold the video, or the student would miss what plays behind it.
  expect(await isPaused(app)).toBe(true);
  await page.keyboard.press("Escape");
  await expect.poll(() => isPaused(app)).toBe(false);
  await expect(app.find("dialog")).toHaveCount(0);
  await expect(app.find("media-play-button")).toBeVisible();

  // The end: its page is read, then the next workout opens.
  await seek(app, 40.5);
  await expect(app.find(".break_content")).toContainText("Try it with paper");
  await app.find("#continue-video").click();
  await expect(app.find(".title-overlay-inner")).toHaveText("Find the missing angle");
  // The next workout opens with the phone upright again, although the video before it was in
  // landscape.
  expect(await app.run((window) => window.innerWidth > window.innerHeight)).toBe(false);
});

test("a video goes on where it was left, in the chosen quality", async ({ app }) => {
  await openSubskill(app, "Angles and Turns");
  await openVideo(app);
  await seek(app, 15);
  await app.tapOverVideo(".forward_control");
  await app.tapOverVideo("#resolution_button");
  await app.find('[data-choice="480"]').click();
  // The jump and the change of quality together: from 15 the forward control must bring the video
  // past 25, and the new quality must go on from there instead of the start.
  await expect.poll(() => position(app)).toBeGreaterThan(25);
  await app.tapOverVideo("#subtitles_button");
  await app.find('.player_choices >> text="English"').click();
  await expect(app.find(".player_captions")).not.toBeEmpty();
  await app.tapOverVideo(".res-back-icon");

  await openVideo(app);
  await expect.poll(() => position(app)).toBeGreaterThan(10);
  // The video was left after 25 and resumes a little earlier, but well away from the start:
  // between 10 and 25.
  expect(await position(app)).toBeLessThan(25);
  await expect(app.find("#resolution_button")).toHaveText("480p");
  await expect(app.find(".player_captions")).not.toBeEmpty();
});

test("a stream that breaks off goes on where it was with a tap", async ({ app }) => {
  app.expectedError = /status of 403/;
  await openSubskill(app, "Angles and Turns");
  await openVideo(app);
  await seek(app, 20);
  // The portal refuses requests with a wrong signature.
  await app.run((window) => {
    // Keeps the real function on the window, so that it can be put back below.
    Object.assign(window, { digest: window.Platform.getMD5String });
    window.Platform.getMD5String = () => "wrong";
  });
  await app.tapOverVideo("#resolution_button");
  // Another quality needs new requests, and these now carry the wrong signature. What was loaded
  // before would play on.
  await app.find('[data-choice="720"]').click();
  await app.find("#player_error_overlay").waitFor();
  await app.run((window) => Object.assign(window.Platform, { getMD5String: Reflect.get(window, "digest") }));
  await app.find("#player_error_overlay").click();
  // Beyond the 20 that was sought before the failure, so the tap resumes the stream and doesn't
  // restart it.
  await expect.poll(() => position(app)).toBeGreaterThan(20);
  await expect(app.find("#player_error_overlay")).toHaveCount(0);
});

test("without a network a downloaded video plays through its breaks", async ({ app }) => {
  await openSubskill(app, "Triangles");
  const nid = await app.find('[aria-label^="W1 "]').getAttribute("nid");
  await app.find(`.download_button[nid="${nid}"]`).click();
  // The button tells it only every ten seconds.
  const isOnPhone = () => app.run((window, id) => window.Platform.isFileAvailableInInternalMemory(`${id}`), nid);
  // Asks the phone's storage itself, and the network may go only after the file is there.
  await expect.poll(isOnPhone).toBe(true);
  await app.goOffline();
  await openVideo(app);
  await expect.poll(() => position(app)).toBeGreaterThan(0);
  await seek(app, 24.5);
  // The same jump in the same subskill's first video brings up a question when there is a network.
  // Here the video has to run past that point with no dialog.
  await expect.poll(() => position(app)).toBeGreaterThan(26);
  await expect(app.find("dialog")).toHaveCount(0);
});
