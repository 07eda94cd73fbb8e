/*
 * Plays a teacher's visit on a student's phone and then looks at the outcome on a second phone.
 * The passcode that is generated at the start is the thread through it: it reopens the teacher's
 * mode after a reload and confirms each decision in a dialog. The steps share the account and the
 * open page, so they can't be reordered or run alone. The second phone starts empty, so what it
 * shows must have gone through the portal.
 */
import { expect } from "@playwright/test";
import type { App } from "./app";
import { test } from "./app";

/**
 * Matches the whole text of a button and skips hidden ones, so that a button of the same name on a
 * screen that isn't showing is not pressed.
 */
const press = (app: App, text: string) => app.find(`button:text-is("${text}"):visible`).click();

async function enterPasscode(app: App, digits: string): Promise<void> {
  // The digits go to whatever has the focus, so typing before the first box has it would lose
  // them.
  await expect(app.find("dialog #inp_1")).toBeFocused();
  await app.page.keyboard.type(digits);
  await press(app, "VALIDATE");
}

async function openMarketDay(app: App): Promise<void> {
  await app.find("#my_progress").click();
  await app.find('.progress_rings:has-text("Workshop")').click();
  await app.find('.progress_rings:has-text("Market Day")').click();
}

async function openTeachersSignIn(app: App): Promise<void> {
  await app.find("#menu").click();
  await app.find("#review").click();
}

test("a teacher's visit: passcode, contest, remark, points and another attempt, which all hold on a second phone", async ({
  app,
  other,
  page,
  baseURL,
}) => {
  // Triples the time limit, as the journey uses two phones and many dialogs.
  test.slow();
  await app.start("student@school.test", "generic");
  await openTeachersSignIn(app);
  await app.find("#generate_passcode").click();
  await app.signIn("teacher@school.test");
  await expect(app.find(".teacher_form")).toContainText("next 8 hours.");
  const passcode = await app.find("#passcode").innerText();

  await test.step("the mode ends with the page, and the passcode brings it back", async () => {
    await page.reload();
    // The header must be there without the timer, which is the sign that the teacher's mode is
    // over.
    await expect(app.find("#home_header:not(:has(#reviewer_timer))")).toBeVisible();
    await openTeachersSignIn(app);
    await expect(app.find("#inp_1")).toBeFocused();
    // Typed directly, as this form is not in a dialog and has a button of its own, unlike the one
    // that enterPasscode serves.
    await page.keyboard.type(passcode);
    await press(app, "Sign-In");
    await expect(app.find("#reviewer_timer")).toHaveText(/\d+ : \d+/);
    await expect(app.find("#menu_greeting")).toContainText("Rosa");
  });

  await test.step("a contest is accepted and a remark left", async () => {
    await openMarketDay(app);
    await press(app, "Review All Workouts");
    await expect(app.find(".wrong_question")).toHaveCount(11);
    await press(app, "Contested");
    await enterPasscode(app, "000000");
    await expect(app.find("#passcode_error_msg")).toContainText("Passcode entered is incorrect.");
    // Follows the refused passcode in the same dialog, so the focus must have gone back to the
    // first box.
    await enterPasscode(app, passcode);
    await press(app, "ACCEPT");
    await expect(app.find(".accepted_btn")).toBeDisabled();

    await expect(app.find("#remark")).toContainText("A good start, Rosa.");
    await press(app, "Edit");
    // Quotes, an ampersand and tags: they have to come back as the characters that were typed, not
    // as bold text.
    await app.find("#remark_text").fill(`"Très bien" & <b>on</b>`);
    await press(app, "Save");
    await expect(app.find("#remark")).toHaveText(`"Très bien" & <b>on</b>`);
  });

  for (const [button, points] of [
    ["#add_points", "100"],
    ["#add_parent_points", "50"],
  ]) {
    await app.find(button).click();
    await enterPasscode(app, passcode);
    await app.find(`.point_choices label:text-is("${points}")`).click();
    await press(app, "Submit");
    // Points of each kind can be given once in a visit: the button is disabled after it.
    await expect(app.find(button)).toBeDisabled();
  }
  await expect(app.find("#remark")).toHaveText(`"Très bien" & <b>on</b>`);

  await test.step("the student may take a quiz again", async () => {
    await app.find("#back").click();
    await app.find('.quiz_summary:has-text("Weigh and sort")').click();
    // Goes from the summary of one quiz to the next in the list, which is the one to be taken
    // again.
    await app.find("#res-next-icon").click();
    await expect(app.find(".title_text")).toHaveText("At the till");
    await press(app, "Re-Attempt");
    await enterPasscode(app, passcode);
    await press(app, "Yes");
    await expect(app.find('.quiz_summary:has-text("At the till")')).toContainText("Not attempted yet");
  });

  // The attempt that was taken back had brought five points.
  const points = String(240 + 15 + 100 + 50 - 5);
  // The sum is 400. It includes the 100 and 50 given above and takes off the 5 of the withdrawn
  // attempt, so a missed or doubled booking shows in the total.
  await page.goto("/");
  await expect(app.find(".points_font")).toHaveText(points);
  await other.page.goto(`${baseURL}/`);
  await other.signIn("student@school.test");
  await expect(other.find(".points_font")).toHaveText(points);
  await other.page.goto(`${baseURL}/?edition=generic`);
  await openMarketDay(other);
  await expect(other.find('.quiz_summary:has-text("At the till")')).toContainText("Not attempted yet");
  await other.find('.quiz_summary:has-text("Market warm-up")').click();
  await other.find(".counts .wrong").click();
  // The contest was accepted on the first phone, and here the student sees the decision at the
  // same question.
  await expect(other.find("#contest_button")).toHaveText("Accepted");
});
