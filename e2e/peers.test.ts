import { expect } from "@playwright/test";
import { App, test } from "./app";

const tile = (app: App, text: string) => app.find(".home_tile").filter({ hasText: text });
const row = (app: App, title: string) => app.find(".item_row").filter({ hasText: title }).first();
const peer = (app: App, name: string) => app.find(".peer_device").filter({ hasText: name });

test.use({ actionTimeout: 30_000 });

const BIG = "video/videos/long_480.mp4";

async function openSubskill(app: App, nid: string): Promise<void> {
  await app.run((page, courseid) => {
    page.handleAndroidNotificationClick({ c_type: "action", action_type: "course", action_data: { courseid } });
  }, nid);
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
    const film = Array.from({ length: 1_100_000 }, (_, index) => 1e9 + index).join("");
    const request = { objectid: "2101", objecttype: "resource", type: "content", youtubeid: "1" };
    Platform.downloadFile(JSON.stringify({ ...request, serverurl: `data:video/mp4,${film}`, localurl }));
  }, BIG);
  await expect.poll(() => hasFile(app, "2101")).toBe(true);
}

const digestOfBigFile = (app: App) =>
  app.run(async (_page, path) => {
    const bytes = await (await fetch(`/phone-files/${path}`)).arrayBuffer();
    return `${bytes.byteLength} ${new Uint8Array(await crypto.subtle.digest("SHA-1", bytes))}`;
  }, BIG);

/** The browser's own offline mode would cut the air too. */
async function switchNetworkOff({ page }: App): Promise<void> {
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  await page.locator("#hatch.ready").waitFor({ state: "attached" });
  await page.locator("#network").evaluate((box: HTMLElement) => box.click());
}

test("without a network two phones copy a third one's downloads at once, and open them", async ({
  app,
  other,
  browser,
}) => {
  test.setTimeout(300_000);
  const alone = new App(await browser.newPage());
  await Promise.all([
    app.start("student@school.test", "generic"),
    other.start("student@school.test", "generic"),
    alone.page.goto("/?edition=generic&start=peersync"),
  ]);
  const wanted = { 22: ["Name the angle"], 1402: ["Fair shares", "Who eats more?", "Mirror painter"] };
  for (const [subskill, titles] of Object.entries(wanted)) {
    await openSubskill(app, subskill);
    for (const title of titles) await row(app, title).locator(".download_button").click();
  }
  await downloadBigFile(app);
  await expect(app.find(".download_button.delete")).toHaveCount(3, { timeout: 40_000 });
  await app.page.reload();
  for (const phone of [app, other, alone]) {
    phone.expectedError = /ERR_FAILED/;
    await switchNetworkOff(phone);
  }

  await tile(other, "Share Content").click();
  await alone.find("#sync_button").click();
  for (const receiver of [other, alone]) await receiver.find("#receive").click();
  await tile(app, "Share Content").click();
  await app.find("#send").click();
  await Promise.all([other, alone].map((receiver) => peer(receiver, "student").click()));
  await expect(app.find("#no_users_connected")).toHaveText("2");
  for (const receiver of [other, alone]) {
    await expect(receiver.find("#alert_dialog")).toContainText("Synchronization Complete", { timeout: 60_000 });
    await receiver.find("#alert_dialog .buttons button").click();
    expect(await digestOfBigFile(receiver)).toBe(await digestOfBigFile(app));
  }
  expect(await digestOfBigFile(alone)).toMatch(/^11000000 /);
  await expect(app.find("#no_users_connected")).toHaveText("0");

  await alone.find("#receive").click();
  await expect(peer(alone, "student")).toBeVisible();
  await app.page.close();
  await expect(peer(alone, "student")).toHaveCount(0);
  await alone.find("#back_logo").click();
  await alone.find("#back_button").click();
  await alone.find("#login_button").click();
  await expect(alone.find("#signin_password")).toBeVisible();
  await alone.page.close();

  await goHome(other);
  expect(await other.run(({ Platform }) => Platform.getNetworkState())).toBe(false);
  await openSubskill(other, "1402");
  await expect(other.find(".download_button.delete")).toHaveCount(3);
  await row(other, "Fair shares").locator(".resource_row").click();
  await expect
    .poll(() => other.find("video").evaluate((video: HTMLVideoElement) => video.currentTime))
    .toBeGreaterThan(0);
  await other.run((page) => page.onTap());
  await other.find("#subtitles_button").click();
  await other.find('.player_choices >> text="English"').click();
  await expect(other.find(".player_captions")).not.toBeEmpty();
  await goHome(other);
  await openSubskill(other, "1402");
  await row(other, "Who eats more?").locator(".resource_row").click();
  await expect(other.find("#ebookview-frame").contentFrame().locator("canvas").first()).toBeVisible();
  await goHome(other);
  await openSubskill(other, "1402");
  await row(other, "Mirror painter").locator(".resource_row").click();
  await expect(other.find("#flash_iframe").contentFrame().locator("#board button").first()).toBeVisible();
  await goHome(other);
  await openSubskill(other, "22");
  await row(other, "Name the angle").locator(".resource_row").click();
  await other.find("#quiz_instructions .buttons button").click();
  await other.find(".question_body img").evaluate((picture: HTMLImageElement) => picture.decode());
});

test("the school server's tile connects", async ({ app }) => {
  await app.start("student@school.test", "generic");
  await tile(app, "School Server").click();
  await expect(app.find(".server_connection_status")).toHaveText("Successfully connected to the server.");
});
