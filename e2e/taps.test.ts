/*
 * Taps through the app's menus and checks that each entry opens its page and that Back returns to
 * where the tap was made. The journeys are chains: every Back has to land on the screen that holds
 * the next thing to tap, so a wrong return fails at the following step even where nothing is
 * asserted about it. Pages that the app shows in a frame are read through framed, the others
 * directly.
 */
import { expect } from "@playwright/test";
import { type App, test } from "./app";

/**
 * Resolved anew at each use, so it works for whichever page the frame holds at the time.
 */
const framed = (app: App) => app.find(".reports_content_iframe").contentFrame().locator("body");
const back = (app: App) => app.find("button[aria-label=Back]").click();

async function more(app: App, row: string): Promise<void> {
  await app.find("#hamburger_menu_icon").click();
  await app.find(`.homemenu_li:has-text("${row}")`).click();
}

test("home's rows lead to an Olympiad, free practice and today's activity", async ({ page, app }) => {
  await app.start();
  await app.find(".champion_link").click();
  await app.find(".start_assessment").click();
  await app.find('.button:text("Continue")').click();
  await expect(app.find(".question_title")).toHaveText("Q 1/3");
  // Leaves the Olympiad at its first question, which must lead back to the list and not to home.
  await back(app);
  await expect(app.find(".olympiad")).toHaveCount(3);
  await back(app);

  await app.find(".video_link").click();
  await app.find('.resource_row:has-text("Halves and quarters")').click();
  await app.find('.button:text("Continue")').click();
  await expect(app.find(".question_title")).toHaveText("Q 1/2");
  await back(app);
  // Leaving after the first question was shown marks the quiz as begun.
  await expect(app.find('#vizi .item_row:has-text("Halves and quarters")')).toHaveAttribute("data-seen", "inprogress");
  // Makes the window so low that the list has something to scroll. In a taller one the offset of
  // 12 might not be reached.
  await page.setViewportSize({ width: 390, height: 400 });
  const list = app.find("#content_wrapper");
  const video = app.find('.resource_row:has-text("Fair shares")');
  await list.evaluate((element) => element.scrollTo(0, 12));
  await video.click();
  await expect(app.find("video")).toBeVisible();
  await page.keyboard.press("Escape");
  await expect(video).toBeVisible();
  // Closing the video must give the list back at the offset it had, not at its top.
  await expect(list).toHaveJSProperty("scrollTop", 12);
  await back(app);

  await app.find(".raduz_link").click();
  await expect(framed(app)).toContainText("Today’s activity");
  await back(app);
  // From here on the progress, the quiz's summary and the chart have to come from what the phone
  // holds.
  await app.goOffline();
  await app.find("#dashboard_icon").click();
  await app.find('.dashboard_week:has-text("Angles and Turns")').click();
  await app.find("button.quiz_summary").click();
  await expect(app.find(".counts .correct")).toContainText("4");
  await back(app);
  await expect(app.find("#quiz_scores canvas")).toBeVisible();
  await back(app);
  await expect(app.find(".title_text")).toHaveText("My Progress");
});

test("the header leads to news, goodies, badges and the profile", async ({ app }) => {
  await app.start();
  await expect(app.find("#notifications .badge")).toHaveText("3");
  await app.find("#notifications").click();
  await expect(app.find(".notification")).toHaveCount(3);
  await back(app);
  // Opening the news counts as reading it, so the badge with the 3 is gone on return.
  await expect(app.find("#new_header .badge")).toBeHidden();

  await app.find(".titlelogo_points").click();
  await expect(app.find(".goodie")).toHaveCount(2);
  await back(app);
  await app.find(".titlelogo_badges").click();
  await expect(app.find(".earned_badge")).toHaveCount(3);
  await back(app);
  await app.find(".open_profile").click();
  // Too short to be accepted. The error has to be in the viewport and not merely on the page, as
  // the form may be scrolled down to its button.
  await app.find("#users_pincode").fill("1");
  await app.find("#profile_submit_btn").click();
  await expect(app.find("#error-div")).toBeInViewport();
  await back(app);
  // Back from a profile with an unsaved change asks first, and OK leaves without saving it.
  await app.find('dialog .button:text("OK")').click();
  await expect(app.find("#new_header")).toBeVisible();
});

test("More leads to the schedule, the student's own reports, the FAQ and the password", async ({ app }) => {
  await app.start();
  await more(app, "Schedule");
  await expect(app.find("#schedule_list li")).toHaveCount(14);
  await back(app);
  await more(app, "Analytics");
  await app.find('.report_row:has-text("Sub-Skill Level Report")').click();
  // The pattern wants the student's name first and one of her subskills after it, so a report
  // without her own data doesn't pass.
  await expect(framed(app)).toContainText(/Rosa Keller.*Angles and Turns/);
  await back(app);
  await app.find('.report_row:has-text("Stanine")').click();
  await expect(app.find("#stanine_chart canvas")).toBeVisible();
  await back(app);
  await expect(app.find(".report_row")).toHaveCount(5);
  await back(app);
  await more(app, "FAQ");
  await expect(framed(app)).toContainText("How do I earn points?");
  await back(app);
  await more(app, "Change Password");
  // Sent with nothing filled in, so the password stays as it is for other journeys.
  await app.find("#submit_change_password").click();
  await expect(app.find("#error-div")).toHaveText("Please enter all the fields");
});

test("the generic edition's tiles lead to its further pages", async ({ app }) => {
  await app.start("student@school.test", "generic");
  // The exact name matters: without it, a short name such as Practice would also match any button
  // whose longer name contains it.
  const tile = (name: string) => app.find("#content_wrapper").getByRole("button", { name, exact: true }).click();
  // These tiles open pages in a frame, recognised by their words. The tiles in the second list
  // open screens of the app itself, recognised by an element.
  for (const [name, words] of [
    ["My Certificates", "Passed on"],
    ["Skill At Home", "Things to try at home"],
    ["E-Courses", "Your courses"],
    ["My Profile", "About you"],
  ]) {
    await tile(name);
    await expect(framed(app)).toContainText(words);
    // Only this page has something to save, and it reports the result within the frame.
    if (name === "My Profile") {
      await framed(app).getByRole("button", { name: "Save" }).click();
      await expect(framed(app).locator("output")).toHaveText("Changes saved successfully.");
    }
    await back(app);
  }
  for (const [name, selector] of [
    ["Score Card", "#attendance_div canvas[role=img]"],
    ["Sub-Skill Status", "#subskill_status"],
    ["My Points", "#my_points"],
    ["Practice", ".practice_quiz"],
  ]) {
    await tile(name);
    // A selector may match several elements, for instance one per practice quiz, and the check for
    // visibility accepts just one.
    await expect(app.find(selector).first()).toBeVisible();
    await back(app);
  }
});
