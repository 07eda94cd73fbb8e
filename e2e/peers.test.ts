/*
 * Copies downloaded content between phones whose network is switched off and checks that it
 * arrives whole and can be opened. A test first puts files on the sender, then calls
 * switchNetworkOff on the phones, and after that join brings the sender and its receivers
 * together; confirmCompletion waits for the end on the receiver. The result is judged by comparing
 * digests with the sender's file, or by opening the items once the sender is gone. The last test
 * checks the connection to the school server instead.
 */
import { expect as expectSoon } from "@playwright/test";
import { type App, test } from "./app";

const tile = (app: App, text: string) => app.find(".home_tile").filter({ hasText: text });
/**
 * A title is matched as a part of the row's text, so several rows may fit. Playwright refuses to
 * click a locator with more than one match, hence the first.
 */
const row = (app: App, title: string) => app.find(".item_row").filter({ hasText: title }).first();
const peer = (app: App, name: string) => app.find(".peer_device").filter({ hasText: name });

/** Milliseconds. Several phones share one machine here, so a step may be slow; the limits only end what hangs. */
const WAIT = 120_000;
const expect = expectSoon.configure({ timeout: WAIT });

// One after the other, as their hot spots have one name. Without motion, as drawing the radars takes a core each.
test.describe.configure({ mode: "default", timeout: 5 * WAIT });
test.use({ actionTimeout: WAIT, contextOptions: { reducedMotion: "reduce" } });

const BIG = "video/videos/long_480.mp4";

/**
 * Jumps to a subskill by handing the page a notification click, without a way through the menus.
 * The category comes from the subskill's stored record, as the first entry of its skill list, so
 * that record has to be on the phone already.
 */
async function openSubskill(app: App, nid: string): Promise<void> {
  await app.run((page, courseid) => {
    const [cat_id] = JSON.parse(page.Platform.getObjectProperty("subskill", courseid ?? "", "content")).skill;
    page.handleAndroidNotificationClick({ c_type: "action", action_type: "course", action_data: { courseid, cat_id } });
  }, nid);
  // The prefix ties the wait to the list asked for: with 1402, a row whose nid begins with 22
  // doesn't end it.
  await app.find(`.item_row [nid^="${nid}"]`).first().waitFor();
}

async function goHome(app: App): Promise<void> {
  await app.run((page) => page.location.reload());
  await app.find("#home_header").waitFor();
}

const hasFile = (app: App, nid: string) =>
  app.run(({ Platform }, id) => Platform.isFileAvailableInInternalMemory(id ?? ""), nid);

/** A film of 11 MB, which the school doesn't have. */
async function downloadBigFile(app: App): Promise<void> {
  await app.run(({ Platform }, localurl) => {
    // Each number has ten digits, from 1000000000 to 1001099999, so the text has 1,100,000 x 10 =
    // 11,000,000 characters. As no number comes twice, a piece that is lost or swapped changes the
    // digest.
    const film = Array.from({ length: 1_100_000 }, (_, index) => 1e9 + index).join("");
    const request = { objectid: "2101", objecttype: "resource", type: "content", youtubeid: "1" };
    Platform.downloadFile(JSON.stringify({ ...request, serverurl: `data:video/mp4,${film}`, localurl }));
  }, BIG);
  await expect.poll(() => hasFile(app, "2101")).toBe(true);
}

/**
 * Gives the length, a space and the SHA-1 bytes as decimal numbers with commas. The length in
 * front lets a test see that it has hashed the film and not some short error reply.
 */
const digestOfBigFile = (app: App) =>
  app.run(async (_page, path) => {
    const bytes = await (await fetch(`/phone-files/${path}`)).arrayBuffer();
    return `${bytes.byteLength} ${new Uint8Array(await crypto.subtle.digest("SHA-1", bytes))}`;
  }, BIG);

/** The browser's own offline mode would cut the air too. */
async function switchNetworkOff(app: App): Promise<void> {
  const { page } = app;
  app.expectedError = /ERR_FAILED/;
  // The service worker has to control the page before the network goes, as it can't answer
  // requests of a page that it doesn't control.
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  await page.locator("#hatch.ready").waitFor({ state: "attached" });
  await page.locator("#network").evaluate((box: HTMLElement) => box.click());
}

/** The sender opens its hot spot, and the receivers, which are on the Sync menu, join it. */
async function join(sender: App, receivers: App[]): Promise<void> {
  await tile(sender, "Share Content").click();
  await sender.find("#send").click();
  for (const receiver of receivers) await receiver.find("#receive").click();
  await Promise.all(
    receivers.map((receiver) =>
      // A sender that the machine has held up for seconds is out of reach until it goes on.
      expect(async () => {
        // When a try fails, toPass runs the block again from here: a dialog left by the last try
        // is closed first, then the sender is tapped once more.
        const refusal = receiver.find("#alert_dialog");
        if (await refusal.isVisible()) await refusal.locator(".buttons button").click();
        await peer(receiver, "student").click();
        expect(await refusal.filter({ hasText: "Unable to connect to the device" }).count()).toBe(0);
      }).toPass({ timeout: WAIT }),
    ),
  );
  // The sender has to count the receivers too, such as "2" for two of them; their own screens
  // alone don't prove the connection.
  await expect(sender.find("#no_users_connected")).toHaveText(String(receivers.length));
}

async function confirmCompletion(receiver: App): Promise<void> {
  await expect(receiver.find("#alert_dialog")).toContainText("Synchronization Complete");
  await receiver.find("#alert_dialog .buttons button").click();
}

test("without a network two phones copy a big file at once, on the page for sharing alone", async ({
  app,
  other,
  third,
}) => {
  const receivers = [other, third];
  await app.start("student@school.test", "generic");
  await downloadBigFile(app);
  const digest = await digestOfBigFile(app);
  // Without this, two equal error replies would pass for a good copy further down.
  expect(digest).toMatch(/^11000000 /);
  await switchNetworkOff(app);
  // The receivers load their page while they still have a network, and they don't sign in.
  // Switching it off comes last for each.
  for (const receiver of receivers) {
    await receiver.page.goto("/?edition=generic&start=peersync");
    await receiver.find("#sync_button").click();
    await switchNetworkOff(receiver);
  }

  await join(app, receivers);
  for (const receiver of receivers) {
    await confirmCompletion(receiver);
    expect(await digestOfBigFile(receiver)).toBe(digest);
  }
  await expect(app.find("#no_users_connected")).toHaveText("0");
  await third.page.close();

  await other.find("#receive").click();
  await expect(peer(other, "student")).toBeVisible();
  // The sender is seen in the list before its page closes, so the count of 0 that follows means
  // that it has vanished, not that it was yet to appear.
  await app.page.close();
  await expect(peer(other, "student")).toHaveCount(0);
  await other.find("#back_logo").click();
  await other.find("#back_button").click();
  await other.find("#login_button").click();
  await expect(other.find("#signin_password")).toBeVisible();
});

test("without a network every kind of download goes across, and opens there", async ({ app, other }) => {
  await Promise.all([app, other].map((phone) => phone.start("student@school.test", "generic")));
  const wanted = { 22: ["Name the angle"], 1402: ["Fair shares", "Who eats more?", "Mirror painter"] };
  for (const [subskill, titles] of Object.entries(wanted)) {
    await openSubskill(app, subskill);
    for (const title of titles) await row(app, title).locator(".download_button").click();
    // Waiting for as many delete buttons as titles, 1 for subskill 22 and 3 for 1402, keeps the
    // test from leaving the list or cutting the network during a download.
    await expect(app.find(".download_button.delete")).toHaveCount(titles.length);
  }
  await goHome(app);
  for (const phone of [app, other]) await switchNetworkOff(phone);

  await tile(other, "Share Content").click();
  await join(app, [other]);
  await confirmCompletion(other);
  // With the sender closed, what opens from here on can only come from the receiver's own storage.
  await app.page.close();

  await goHome(other);
  // goHome has reloaded the page, so this makes sure that the network is still off.
  expect(await other.run(({ Platform }) => Platform.getNetworkState())).toBe(false);
  await openSubskill(other, "1402");
  await expect(other.find(".download_button.delete")).toHaveCount(3);
  await row(other, "Fair shares").locator(".resource_row").click();
  await expect
    .poll(() => other.find("video").evaluate((video: HTMLVideoElement) => video.currentTime))
    .toBeGreaterThan(0);
  await other.tapOverVideo("#subtitles_button");
  await other.find('.player_choices >> text="English"').click();
  await expect(other.find(".player_captions")).not.toBeEmpty();
  await openSubskill(other, "1402");
  await row(other, "Who eats more?").locator(".resource_row").click();
  await expect(other.find("#ebookview-frame").contentFrame().locator("canvas").first()).toBeVisible();
  await openSubskill(other, "1402");
  await row(other, "Mirror painter").locator(".resource_row").click();
  await expect(other.find("#flash_iframe").contentFrame().locator("#board button").first()).toBeVisible();
  await openSubskill(other, "22");
  await row(other, "Name the angle").locator(".resource_row").click();
  await other.find("#quiz_instructions .buttons button").click();
  // decode() rejects when the picture can't be loaded, whereas an image element is there even if
  // its file is missing.
  await other.find(".question_body img").evaluate((picture: HTMLImageElement) => picture.decode());
});

test("the school server's tile connects", async ({ app }) => {
  await app.start("student@school.test", "generic");
  await tile(app, "School Server").click();
  await expect(app.find(".server_connection_status")).toHaveText("Successfully connected to the server.");
});
