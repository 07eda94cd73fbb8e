/*
 * Plays three journeys through the app in a browser: home to a sub-skill and back, work without a
 * network, and the More page. Each begins with `app.start` and then reaches elements through
 * `app.find`. The awaited checks retry until the page has caught up, so they also pace the taps
 * that follow them.
 */
import { expect } from "@playwright/test";
import { test } from "./app";

test("a student goes from home through the week to a sub-skill and back until the app closes", async ({
  page,
  app,
}) => {
  await app.start();
  await expect(app.find("#notifications .badge")).toHaveText("3");
  await expect(app.find("#program_completion")).toContainText("2 out of 14 Subskill(s)");
  await app.find("#resume_learning").click();
  await app.find("#right_arrow").click();
  await expect(app.find("#module_consumption_percent")).toHaveText("35");

  // An array asks for exactly these two matches in this order, so one more locked week fails the
  // test as well.
  await expect(app.find("#listofweeks button.week:disabled")).toHaveText([/Decimals and Money/, /Integration Test 2/]);
  await app.find('.week:has-text("Fractions of a Whole")').click();
  await expect(app.find(".title_text")).toContainText("Fractions of a Whole");
  await expect(app.find(".workout_progress_path")).toHaveCount(5);
  // Every Escape goes back one screen: from the sub-skill to the week, then home, then out of the
  // app. The check after each press makes sure that the screen has arrived before the next press.
  await page.keyboard.press("Escape");
  await expect(app.find("#weeklycourse_selection1_number")).toHaveText("2");
  await page.keyboard.press("Escape");
  await expect(app.find("#new_header")).toBeVisible();
  await page.keyboard.press("Escape");
  await expect(page.getByRole("button", { name: "Open the app" })).toBeVisible();
});

test("home and week stand without a network, and a sub-skill that was downloaded is there", async ({ page, app }) => {
  await app.start("second@school.test");
  await app.find("#resume_icon").click();
  await app.find(".dl_course").first().click();
  await app.find('dialog .button:text("Download All")').click();
  const downloads = () => app.run((window) => window.Platform.getAllDownloadStatusByCourse());
  // The tap only starts the download. Going offline before both files are counted would break it
  // off.
  await expect.poll(downloads).toContain('"totalfiledownloaded":2');

  await app.goOffline();
  // The reload drops what the page held in memory, so the screens below have to come from what was
  // stored.
  await page.reload();
  await expect(app.find("#program_completion")).toContainText("16% completed in M1");
  await app.find(".games_link").click();
  await expect(app.find("dialog")).toContainText("Internet is required.");
  await app.find("dialog .button").click();
  await app.find("#resume_icon").click();
  await expect(app.find("#week1")).toContainText("How Plants Live");
  await expect(app.find("#content_status_53")).toHaveText("2/2");
});

test("the More page leads to About Us and back", async ({ app }) => {
  await app.start();
  await app.find("#hamburger_menu_icon").click();
  await app.find("#about_us").click();
  await expect(app.find(".title_text")).toHaveText("About Us");
  await app.find("#back").click();
  await expect(app.find("#about_us")).toBeVisible();
});
