/*
 * Plays one video through five questions, at 6, 17, 24, 33 and 39 seconds. The helper playTo jumps
 * close to the next question and waits for it to open over the paused video; the journey then
 * answers or skips it. The steps must keep the order of the film, since playTo first waits for the
 * last question to have closed and the video to play again.
 */
import { expect } from "@playwright/test";
import { test } from "./app";

test("a video asks its questions and goes on after each, by Continue, cross or Back", async ({ page, app }) => {
  await page.setViewportSize({ width: 640, height: 360 });
  await app.start("student@school.test", "generic");
  await app.run((window) => {
    const { workout } = JSON.parse(window.Platform.getObjectsOfType("workout"));
    // Looked up by its title, so that the journey needs no fixed ids for the video and its course.
    const { nid, subskill } = workout.find(({ title }: { title: string }) => title === "Triangles: watch and think");
    const action_data = { course: subskill[0], video: nid };
    window.handleAndroidNotificationClick({ c_type: "action", action_type: "video", action_data });
  });
  const video = app.find("video");
  const isPaused = () => video.evaluate((element: HTMLVideoElement) => element.paused);
  const playTo = async (second: number, question: string) => {
    // Polled, because playback starts or resumes a moment after the step before.
    await expect.poll(isPaused).toBe(false);
    await expect(app.find("dialog")).toHaveCount(0);
    await video.evaluate((element: HTMLVideoElement, to) => {
      // Half a second short of the question, so that the video plays into it: for 6 it jumps to
      // 5.5.
      element.currentTime = to;
    }, second - 0.5);
    await expect(app.find(".question_body")).toContainText(question);
    // Read once, without a poll: by the time the question shows, the video must already stand
    // still.
    expect(await isPaused()).toBe(true);
  };
  const submit = () => app.find("#break_next").click();

  await playTo(6, "every triangle");
  for (const option of ["Three sides", "A right angle"]) await app.find(`.choice:has-text("${option}")`).tap();
  await submit();
  await expect(app.find(".wrong_value")).toHaveCount(2);
  // The bar that moves the video lies below the button.
  await app.touchTwice(app.find("#break_continue"));
  await expect.poll(isPaused).toBe(false);
  // A second touch that reached the bar would have moved the video far from second 6.
  expect(await video.evaluate((element: HTMLVideoElement) => element.currentTime)).toBeLessThan(12);

  await playTo(17, "What do you think");
  await app.find("#edit-tries").fill("A straight line");
  await submit();
  await expect(app.find("#summary_text")).toHaveText("A straight line");
  await app.find("#close_break").click();

  await playTo(24, "Match each angle");
  await app.find(".user_option").first().tap();
  await app.find(".match_options:visible").getByText("90°").tap();
  await submit();
  await expect(app.find(".user_answer .wrong")).toHaveCount(2);
  await app.find("#video_continue").click();

  await playTo(33, "a larger triangle");
  // With void, run has no result of the handler to hand back.
  await app.run((window) => void window.handleBackClick());
  // Back has closed the question alone; the player is still there.
  await expect(app.find("media-play-button")).toBeVisible();

  await playTo(39, "Put the steps in order");
  await app.putInOrder(["Draw a triangle", "Tear off its corners", "Lay them side by side"]);
  await submit();
  await expect(app.find(".user_answer .correct")).toHaveCount(3);
});
