/*
 * Follows the path of the sub-skill Angles and Turns: reading a worksheet, keeping one for use
 * without a network, and going back home. The step before each journey signs in and opens the
 * path, so each begins there. The worksheets appear in a reader frame laid over the app, and its
 * pages are measured by their canvas.
 */
import { expect } from "@playwright/test";
import { test } from "./app";

test.beforeEach(async ({ app }) => {
  await app.start();
  await app.find("#resume_icon").click();
  await app.find('.week:has-text("Angles and Turns")').click();
});

test("a student climbs the path, reads a worksheet and finds the way on marked", async ({ app }) => {
  await expect(app.find(".W1")).toBeInViewport({ ratio: 1 });
  await expect(app.find(".next")).toContainText("W5");

  await app.find(".W5").click();
  const reader = app.find("#ebookview-frame").contentFrame();
  await expect(reader.locator("#place")).toHaveText("1 / 2");
  await expect(reader.locator("#title")).toHaveText("Angles at home");
  await reader.locator("#next").click();
  await expect(reader.locator("#place")).toHaveText("2 / 2");
  const sheet = reader.locator("canvas").last();
  // There is no box until the page is drawn, which gives undefined; the poll then tries again.
  const width = async () => (await sheet.boundingBox())?.width;
  await expect.poll(width).toBe(390);
  await reader.locator("#larger").click();
  // One step of enlarging is half as much again: 390 × 1.5 = 585.
  await expect.poll(width).toBe(585);
  await reader.locator("#close").click();
  // Having read W5 moves the mark on to the next worksheet.
  await expect(app.find(".next")).toContainText("W6");
});

test("a downloaded worksheet is read without a network, also on a phone held sideways", async ({ page, app }) => {
  const download = app.find("#chapter_item_wrapper_22105 .download_button");
  await download.click();
  // The delete button shows that the worksheet has arrived; only then may the network go.
  await expect(download).toHaveClass(/delete/, { timeout: 30_000 });
  // That the school has renewed it since stands beside the way in, not over it.
  await page.request.post("/school", { data: { workouts: [{ nid: "22105", youtube_id: "2" }] } });
  // The toast tells when the update is through. The path is then left and opened anew, to be drawn
  // with the news.
  await app.run(({ Platform }) => Platform.updateContent());
  await expect(page.locator("#toast")).toHaveText("Your content is up to date.");
  await page.keyboard.press("Escape");
  await app.find('.week:has-text("Angles and Turns")').click();
  await expect(app.find("#chapter_item_wrapper_22105 .new_version_text")).toBeVisible();

  await app.goOffline();
  await app.find(".W5").click();
  const reader = app.find("#ebookview-frame").contentFrame();
  await expect(reader.locator("canvas").first()).toBeVisible();
  await page.setViewportSize({ width: 844, height: 390 });
  // The page is fitted to the new width, 24 pixels short of it: 844 - 24 = 820.
  await expect.poll(async () => (await reader.locator("canvas").first().boundingBox())?.width).toBe(820);
  // Turning the phone must not leave the reader in the middle of the page.
  await expect(reader.locator(".sheet").first()).toHaveJSProperty("scrollTop", 0);
  await page.keyboard.press("Escape");
  await expect(app.find(".W5")).toBeVisible();
  // W6 was never downloaded, so it asks for the network, where W5 has just opened without it.
  await app.find(".W6").click();
  await expect(app.find("dialog")).toContainText("Internet is required.");
  await app.find("dialog").getByText("OK").click();
  await expect(app.find("dialog")).toBeHidden();
  // The download button lies over the words beside it.
  await app.find("#chapter_item_wrapper_22105 .new_version_text").click({ force: true });
  // The copy on the phone still opens, but the renewed one has to be fetched.
  await expect(app.find("dialog")).toContainText("Internet is required.");
});

test("the browser's Back walks home, step by step", async ({ page, app }) => {
  await app.find(".W5").click();
  await expect(app.find("#ebookview-frame")).toBeVisible();
  // The way in, reversed: from the reader to the path, to the list of sub-skills, and home.
  for (const place of [".W5", ".week", "#resume_learning"]) {
    await page.evaluate(() => window.history.back());
    await expect(app.find(place).first()).toBeVisible();
  }
});
