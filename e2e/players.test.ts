/*
 * Plays through the video player's pages in a browser and checks what a viewer or teacher would
 * see there. Most journeys start the app, load one variant of the player page into the app's first
 * child frame by its query, and then work on the video element inside it. The helpers read or set
 * properties of that element, and the checks poll because the videos play in real time. Loading
 * another variant replaces the page in the frame, and with it whatever was recorded or set there.
 * The last journey stands outside the group because it plays offline, and the group blocks service
 * workers.
 */
import { expect, type Locator } from "@playwright/test";
import type { PlayerManager } from "../src/screens/player/player-manager";
import { type App, test } from "./app";

/** Opens a part of the video page in the phone's frame. */
async function open(app: App, query: string): Promise<void> {
  // The app must be started first: its address is the base here, and its first child frame is the
  // one that is steered. The leading slash replaces the whole path, so only the origin of the
  // current address is kept.
  await app.page
    .mainFrame()
    .childFrames()[0]
    .goto(new URL(`/pages/player.html?${query}`, app.page.url()).href);
}

const video = (app: App): Locator => app.find("video");
/**
 * The locator is looked up afresh on each call, so the same helper works after open() has put
 * another page into the frame.
 */
const position = (app: App): Promise<number> => video(app).evaluate((element: HTMLVideoElement) => element.currentTime);
const isPaused = (app: App): Promise<boolean> => video(app).evaluate((element: HTMLVideoElement) => element.paused);
/**
 * Assigning runs the element's setters, so a currentTime seeks and a playbackRate changes the
 * speed at once. The void keeps the element itself from being sent back as the result.
 */
const set = (app: App, values: Partial<HTMLVideoElement>): Promise<void> =>
  video(app).evaluate((element, given) => void Object.assign(element, given), values as object);
/**
 * The comparison is strict: after a seek to exactly 20, passes(app, 20) succeeds only once the
 * video has moved on from there. The long timeout leaves room for real playing time.
 */
const passes = (app: App, second: number) =>
  expect.poll(() => position(app), { timeout: 30_000 }).toBeGreaterThan(second);
const control = (app: App, name: string): Locator => app.find(`[data-control="${name}"]`);
/**
 * An exact name is also case-sensitive, so "OK" and "Ok" are two different buttons below.
 */
const button = (app: App, name: string): Locator => app.find("dialog").getByRole("button", { name, exact: true });

/** Notes the breaks and ends of a video with breaks. Gives what has happened so far. */
async function record(app: App): Promise<() => Promise<string[]>> {
  // The player is looked up on the window just after this, so its page has to be up first.
  await video(app).waitFor();
  await app.run((window) => {
    const player: PlayerManager = Reflect.get(window, "PlayerManager");
    const seen: string[] = [];
    // The stop is read while the event runs, so an entry keeps its own value when a later break
    // changes lastStoppedDuration.
    player.addEvent("breakpoint", () => seen.push(`break ${player.breaks?.lastStoppedDuration}`));
    player.addEvent("finish", () => seen.push("finish"));
    // The list lives in the page and the test gets a copy at each call. It is gone once the frame
    // loads another page, so the result has to be checked before the next open().
    Object.assign(window, { seen });
  });
  return () => app.run((window) => Reflect.get(window, "seen"));
}

test.describe("with a network", () => {
  // Requests that pass the phone's service worker can't be refused by a test.
  test.use({ serviceWorkers: "block" });
  // Triples the time limit of these journeys, since they wait for videos that play in real time.
  test.slow();

  test("the plug-in's player breaks at its cues, changes quality where it is, and recovers", async ({ app, page }) => {
    // The browser logs a refused load with this text. The 403 is provoked further down, so it is
    // announced before anything can fail.
    app.expectedError = /status of 403/;
    await app.start();
    await page.goto("/?start=player");
    await app.find('[data-query="part=plugin"]').click();
    // Listening has to begin before the first dialog is dealt with, because its break is expected
    // as the first entry at the end.
    const seen = await record(app);
    await expect(app.find("dialog")).toContainText("Ready for degrees?");
    await button(app, "Continue").click();

    await app.find('[data-name="scrubber"]').fill("20");
    await app.find("select").selectOption("720");
    // The height comes from the decoded picture, so 720 shows that the new stream really plays and
    // not just that the list changed.
    await expect.poll(() => video(app).evaluate((element: HTMLVideoElement) => element.videoHeight)).toBe(720);
    await passes(app, 20);
    await expect(app.find("select")).toHaveAttribute("title", "Change quality (playing: 720)");

    // Only addresses with format=480 are refused. The stream that plays now is left alone, and the
    // error comes with the next choice.
    await page.route(/format=480/, (route) => route.fulfill({ status: 403 }));
    await app.find("select").selectOption("480");
    await app.find("#player_error_overlay").waitFor();
    // The bar must still know the length while the error is shown: a maximum such as 42 fits, a
    // bar fallen back to 0 doesn't.
    await expect(app.find('[data-name="scrubber"]')).toHaveAttribute("max", /^4\d/);
    // The refusal of 480 is still in force, so what plays after this click can't come from a
    // request for that format.
    await app.find("#player_error_overlay").click();
    await passes(app, 20);
    // Close to the end, so that the finish comes within seconds.
    await app.find('[data-name="scrubber"]').fill("41");
    // The whole list is compared. A break that came again after the seek, the change of quality or
    // the recovery would be an extra entry and fail here.
    await expect.poll(seen).toEqual(["break 4600", "finish"]);
  });

  test("the video site's player knows whole seconds only, and gives way to adverts", async ({ app }) => {
    await app.start();
    await open(app, "part=hosted");
    const seen = await record(app);
    // Shows that the video plays by itself before the test interferes with its place.
    await passes(app, 6);
    // Slowly, so that a look falls into the second however busy the machine is.
    await set(app, { currentTime: 11.9, playbackRate: 0.25 });
    // From 11.9 at a quarter of the speed, second 12 begins after 0.4 s and lasts 4 s, which is
    // ample for a player that compares whole seconds.
    await expect(app.find("dialog")).toContainText("Find a right angle!");
    await button(app, "Continue").click();
    // Back to full speed, or the two seconds from 12 to 14 would take eight.
    await set(app, { playbackRate: 1 });
    await passes(app, 14);
    await app.find("#yt-fullscreen").click();
    // Here full screen is a matter of style: the player is fixed over the page. The paged bar
    // below uses the browser's own full screen instead.
    await expect(app.find(".video-player")).toHaveCSS("position", "fixed");
    await app.page.keyboard.press("Escape");
    await expect(app.find(".video-player")).not.toHaveCSS("position", "fixed");
    await set(app, { currentTime: 42 });
    // The break is noted as 12000 although the seek went to 11.9, so it carries the cue's place
    // and not the place of the seek.
    await expect.poll(seen).toEqual(["break 12000", "finish"]);

    await open(app, "part=hosted&index=3");
    await expect(video(app)).toHaveAttribute("src", /\/v\/advert$/);
    await open(app, "part=hosted&frame=");
    // The pattern is tied to the end of the address, so the parameters, their values and their
    // order are all fixed, while the host stays open.
    await expect(app.find("iframe")).toHaveAttribute(
      "src",
      /embed\/lesson\?showinfo=0&iv_load_policy=3&hl=en&fs=1&autoplay=1$/,
    );
    // A locator doesn't cross into a nested frame by itself, hence the step through
    // contentFrame().
    await expect(app.find("iframe").contentFrame().locator("video")).toBeVisible();
  });

  test("the portal's player goes to another video and comes back", async ({ app }) => {
    await app.start();
    await open(app, "part=loader");
    // The height is 0 until the new stream's metadata has arrived, so it is polled and not read
    // once.
    const height = () => video(app).evaluate((element: HTMLVideoElement) => element.videoHeight);
    await app.find("#default-video-image").click();
    await passes(app, 0);
    await set(app, { currentTime: 20 });
    await app.find("#video_formats").selectOption("480");
    await expect.poll(height).toBe(480);
    await passes(app, 20);

    // The hooks for adverts are called directly, so the journey needs no real advert. The seek bar
    // is hidden between the two calls and must come back after the second.
    await app.run((window) => Reflect.get(window, "PlayerManager").onStartVASTAd());
    await expect(app.find("#ad-text")).toBeVisible();
    await expect(app.find(".seek_bar")).toHaveCSS("visibility", "hidden");
    await app.run((window) => Reflect.get(window, "PlayerManager").onFinishVASTAd());
    await expect(app.find(".seek_bar")).toHaveCSS("visibility", "visible");

    await app.find("#external_video").click();
    // The duration is NaN while a video loads. NaN is not less than 42, so the poll goes on until
    // the other, shorter video is known.
    const length = () => video(app).evaluate((element: HTMLVideoElement) => Math.floor(element.duration));
    await expect.poll(length).toBeLessThan(42);
    await expect(app.find("#video_formats")).toHaveValue("240");
    // It has one quality only: what is asked for tells which video is meant.
    const asked = app.page.waitForRequest(/\/get\/stream\/url/);
    // The wait for the request was set up before this choice. Set up afterwards, it could miss a
    // request that is already on its way.
    await app.find("#video_formats").selectOption("720");
    expect((await asked).url()).toContain("nid=220002");
    // Near the end of the shorter video, which therefore runs out soon. A length of 42 then tells
    // that the first video is back.
    await set(app, { currentTime: 40 });
    await expect.poll(length).toBe(42);
    // Ten seconds are too few to get from 0 past 21 at normal speed, so this passes only if the
    // first video goes on near second 20, where it was left.
    await expect.poll(() => position(app), { timeout: 10_000 }).toBeGreaterThan(21);
  });

  test("the paged bar waits at the end of each page, below a line of captions", async ({ app }) => {
    await app.start();
    await open(app, "part=paged");
    await expect(control(app, "next")).toHaveClass(/flashes/);
    // Read once without polling, so the video must already be paused when the button starts to
    // flash.
    expect(await isPaused(app)).toBe(true);
    await control(app, "next").click();
    await expect(control(app, "pageindexdisplay")).toHaveText("Page 2 of 5");
    await control(app, "transcript").click();
    await expect(app.find("#video_transcript")).toContainText("close look");

    // The three clicks happen in one go inside the page, with no pause between them. Each must
    // count: from page 2 they lead to page 5.
    await control(app, "next").evaluate((next: HTMLElement) => {
      for (const _ of [1, 2, 3]) next.click();
    });
    await expect(control(app, "pageindexdisplay")).toHaveText("Page 5 of 5");
    await control(app, "fullscreen").click();
    // The :fullscreen selector matches only what the browser itself shows in full screen, so a
    // mere change of style wouldn't do.
    await expect(app.find(".video-player:fullscreen")).toBeVisible();
    await app.find('[title="exit full screen"]').click();
    await expect(control(app, "fullscreen")).toHaveAttribute("title", "full screen");

    await control(app, "pageindexdisplay").click();
    await app.find('[index="4"]').click();
    await passes(app, 31);
    await control(app, "controlbar").fill("205");
    // Waits until the bar has taken in the new place. Only then does the missing flash below say
    // something about this state and not the one before.
    await expect(control(app, "playpause")).toBeDisabled();
    await expect(control(app, "next")).not.toHaveClass(/flashes/);
  });

  test("the items of an index play one after the other, in every layout", async ({ app, page }) => {
    await app.start();
    // The layouts share one course of checks. Two of them play at double speed to save time.
    for (const [layout, playbackRate] of Object.entries({ horizontal: 1, vertical: 2, normal: 2 })) {
      await open(app, `part=index&layout=${layout}`);
      await app.find("#slidericon").click();
      await app.find('[data-start="5"]').click();
      await set(app, { playbackRate });
      // The polled value is false while the video runs and the rounded second once it is paused. A
      // pause at another second, say 35, keeps the poll waiting until it fails.
      await expect
        .poll(async () => (await isPaused(app)) && Math.round(await position(app)), { timeout: 50_000 })
        .toBe(70);
      // The played ranges can't be iterated, only asked by number, so the numbers 0 to length - 1
      // are made first. A second counts as played if it lies strictly inside one range. The picks
      // 20 and 50 must have been skipped, and 35 played.
      const played = await video(app).evaluate(({ played }: HTMLVideoElement) =>
        [20, 35, 50].map((second) =>
          [...Array(played.length).keys()].some((part) => played.start(part) < second && second < played.end(part)),
        ),
      );
      expect(played).toEqual([false, true, false]);
    }
    // The request for the index is left hanging on purpose, and the page's own time limit is what
    // ends it and logs this.
    app.expectedError = /VideoIndex\s+message:signal timed out/;
    // A handler that neither answers nor continues the request keeps it open, which is different
    // from a refusal.
    await page.route(/indexitems/, () => {});
    await open(app, "part=index");
    // The video has to play although its index doesn't arrive.
    await passes(app, 3);
    await expect(app.find("#slidericon")).toHaveCount(0);
  });

  test("a playlist is made, listed and deleted; a refusal is told", async ({ app, page }) => {
    app.expectedError = /status of 500/;
    // The markup in the name must show up as plain text. The time makes the name differ from run
    // to run, so the filters below find this playlist alone.
    const name = `<img src=x> ${Date.now()}`;
    await app.start();
    await open(app, "part=actions");
    await app.find(".playlist-icon").click();
    await app.find("#edit-pass").fill("learn2026");
    await button(app, "Log in").click();
    await app.find(".playlist-icon").click();
    await button(app, "New playlist").click();
    await app.find("#edit-name").fill(name);
    // Refuses the first attempt only. The second Save reaches the portal, and since the name isn't
    // typed again, the form must have kept it.
    await page.route(/videos\/update/, (route) => route.fulfill({ status: 500 }), { times: 1 });
    await button(app, "Save").click();
    await button(app, "OK").click();
    await button(app, "Save").click();
    await expect(app.find("dialog")).toContainText(`The video has been added to the playlist ${name}`);
    await button(app, "Ok").click();
    await app.find(".playlist-icon").click();
    await expect(button(app, name)).toBeVisible();

    await open(app, "part=playlists");
    const playlist = app.find("section").filter({ hasText: name });
    // The playlist itself must outlast its only video: it is found again as empty, and deleted in
    // a second step.
    await playlist.locator(".playlist-song-delete").click();
    await button(app, "Yes").click();
    await expect(playlist).toContainText("No videos yet.");
    await playlist.locator(".playlist-delete").click();
    // The full name, tag included, has to be there as text. Had the page built an image from it,
    // that part of the text would be missing.
    await expect(app.find("#msg i").last()).toHaveText(name);
    await button(app, "Yes").click();
    await expect(app.find("#video_part")).not.toContainText(name);
  });

  test("a teacher adds a break, drags it to its place and removes it, and imports a transcript", async ({
    app,
    page,
  }) => {
    await app.start("teacher@school.test");
    await open(app, "part=breaks");
    // Nothing is looked up yet. Each use finds the dialog's frame of that moment, so this one
    // constant also serves the import form after the next open().
    const form = app.find("dialog iframe").contentFrame();
    await app.find('[action="add"]').click();
    await form.getByLabel("Text").fill("Look!");
    // Between two seconds, where the other journeys don't meet it.
    await form.getByLabel("At second").fill("17.5");
    await form.getByRole("button").click();
    const row = app.find(".row").filter({ hasText: "At 17.5 s" });
    const box = app.find(".movable");
    await row.getByText("Place").click();
    // The heading moves the box and the corner resizes it. Each drag is followed by a look at its
    // field, so the next one starts from a settled box.
    await app.drag(box.locator("h2"), 40, 60);
    await expect(app.find("#break-top input")).toHaveValue("80");
    await app.drag(box.locator(".break_corner"), 40, 30);
    await expect(app.find("#break-width input")).toHaveValue("70");
    await app.find("#save-break-changes").click();
    await expect(app.find("#break-pos-settings")).toBeHidden();
    // Opened again to see what was saved. The left edge of 60 and the top of 80 fit a box that
    // began at 20 and 20 and was dragged by 40 and 60.
    await row.getByText("Place").click();
    await expect(box).toHaveCSS("left", "60px");
    await expect(box).toHaveCSS("top", "80px");
    await expect(box).toHaveCSS("height", "170px");

    const removals: string[] = [];
    // Listens before the first click, so a request sent in spite of Cancel would be counted as
    // well.
    page.on("request", (request) => request.url().includes("/content/delete") && removals.push(request.url()));
    await row.getByLabel("Remove").click();
    await button(app, "Cancel").click();
    await row.getByLabel("Remove").click();
    await button(app, "OK").click();
    await expect(app.find("#video_part")).not.toContainText("17.5");
    // One cancelled and one confirmed removal must give one request. It is counted after the row
    // has gone, when the request has been made.
    expect(removals).toHaveLength(1);

    await open(app, "part=index");
    await app.find('[action="import"]').click();
    // The first line has a start, an end and a text. The second lacks its end, so the form hands
    // it back with an alert.
    await form.getByRole("textbox").fill("1.5 4 Good morning\n5 Where are you?");
    await form.getByRole("button").click();
    await expect(form.getByRole("alert")).toContainText("5 Where are you?");
    // Reads what the form left in the field and mends that: "5 Where" becomes "5 7 Where", a line
    // from 5 to 7.
    const lines = await form.getByRole("textbox").inputValue();
    await form.getByRole("textbox").fill(lines.replace("5 Where", "5 7 Where"));
    await form.getByRole("button").click();
    await expect(app.find("section").last()).toContainText("Good morning");
  });
});

test("audio clips play by their number, and a downloaded video without a network", async ({ app, page }) => {
  await app.start();
  await open(app, "part=audio");
  await app.find('[data-clip="2"]').click();
  await expect.poll(() => app.find("#audio2").evaluate((audio: HTMLAudioElement) => audio.ended)).toBe(true);
  // The wait begins before the call, as the message may be logged at once.
  const logged = page.waitForEvent("console", (message) => message.text() === "Wrong audio index");
  await app.run((window) => Reflect.get(window, "AudioPlayerManager").playIndex(3));
  await logged;

  await open(app, "part=offline&nid=22101");
  await app.find("#download_video").click();
  // The video shows up after the download, so this wait has to come before the network goes.
  await video(app).waitFor();
  await app.goOffline();
  // Loads the page anew, so the page as well as the video must come from what the phone has kept.
  await open(app, "part=offline&nid=22101");
  await passes(app, 1);
});
