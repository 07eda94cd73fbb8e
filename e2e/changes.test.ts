/*
 * Follows changes through to where they must show again: spent points after a reload, a new
 * password at the next sign-in, a deleted result on the dashboard. The journeys use the shared
 * press and back helpers. The teacher's journey first fetches a passcode and then gives it at each
 * guarded control.
 */
import { expect } from "@playwright/test";
import type { App } from "./app";
import { test } from "./app";

// What these journeys do stays on the portal.

const press = (app: App, text: string) => app.find(`button:text-is("${text}"):visible`).click();
/**
 * Goes by the button's label, as Back has no text that press could match.
 */
const back = (app: App) => app.find("button[aria-label=Back]").click();

test("a goodie costs its points, and a submitted Olympiad can't be started again", async ({ app }) => {
  await app.start();
  await app.find(".titlelogo_points").click();
  await app.find(".redeem_goodie:enabled").click();
  // Two quick clicks must pay for the goodie once, which leaves 90 points and not fewer.
  await app.find('dialog button:text-is("Yes")').dblclick();
  await expect(app.find(".points_font")).toHaveText("90");
  await app.page.reload();
  await expect(app.find("#new_header .points_font")).toHaveText("90");

  await app.find(".champion_link").click();
  await press(app, "Start");
  await press(app, "Continue");
  for (const number of [1, 2, 3]) {
    // Waiting for the number keeps the next click from landing on the question before.
    await expect(app.find(".question_title")).toHaveText(`Q ${number}/3`);
    await app.find(".choice").first().click();
    await app.find("#flipQuestion").click();
  }
  await app.find(".test_summary + .actions button").click();
  await press(app, "OK");
  // The count comes first, because toBeHidden also passes on a list that hasn't been drawn yet.
  await expect(app.find(".olympiad")).toHaveCount(3);
  await expect(app.find(".start_assessment")).toBeHidden();
});

test("after a new password a video opens, and without a network only that password signs in", async ({ app }) => {
  await app.start();
  await app.find("#hamburger_menu_icon").click();
  await app.find('.homemenu_li:has-text("Change Password")').click();
  await app.find("#old_password").fill("learn2026");
  for (const id of ["#new_password", "#confirm_password"]) await app.find(id).fill("n3w!");
  await app.find("#submit_change_password").click();
  await app.find("#home_icon").click();
  // Still the session from before the change: it must go on serving videos.
  await app.find(".video_link").click();
  await app.find('.resource_row:has-text("Fair shares")').click();
  await expect(app.find("video")).toBeVisible();
  await app.page.keyboard.press("Escape");
  // Back is pressed only once Escape has closed the video and this screen stands.
  await app.find("#vizi").waitFor();
  await back(app);

  await app.find("#hamburger_menu_icon").click();
  await app.find("#Logout").click();
  // The sign-in form has to be there before the network goes.
  await app.find("#signin_submit").waitFor();
  await app.goOffline();
  // This attempt doesn't name the new password and must be refused. The next one gives n3w! and
  // must get in, although the portal can't be asked.
  await app.signIn("student@school.test");
  await expect(app.find("#error-div")).toBeVisible();
  await app.signIn("student@school.test", "n3w!");
  await expect(app.find("#new_header")).toBeVisible();
});

test("a teacher opens a sub-skill, asks for another level and takes a result back", async ({ app, page }) => {
  await app.start("student@school.test", "generic");
  await app.find("#menu").click();
  await app.find("#review").click();
  await app.find("#generate_passcode").click();
  await app.signIn("teacher@school.test");
  // Read from the screen, since act has to type it into each dialog.
  const passcode = await app.find("#passcode").innerText();
  await press(app, "Continue");
  // Clicks a guarded control and gets past its passcode dialog; what the control itself asks or
  // does comes after that.
  const act = async (control: string) => {
    await app.find(control).first().click();
    // The keyboard types into whatever has the focus, so typing before the field has it would lose
    // digits.
    await expect(app.find("dialog #inp_1")).toBeFocused();
    await page.keyboard.type(passcode);
    await press(app, "VALIDATE");
  };

  await app.find('.home_tile:has-text("My Workouts")').click();
  await act('[role=switch][data-nid="26"]');
  await expect(app.find('.week[data-nid="26"]')).toBeEnabled();
  await act(".upgrade_btn_wrapper");
  await press(app, "Yes");
  await expect(app.find("dialog")).toContainText("Level Change Request has been registered");
  await press(app, "OK");

  await app.find("#dashboard_icon").click();
  await act(".subskill_reset");
  // Listens before Yes is pressed, and the dashboard is opened only after the reply, so that it
  // can't show the result as it was.
  const deleted = page.waitForResponse(/deleteactivityresults/);
  await press(app, "Yes");
  await deleted;
  await app.find('.dashboard_week:has-text("Angles and Turns")').click();
  // The sub-skill has two activities, and neither may keep a result.
  await expect(app.find(".quiz_summary")).toHaveText([/Not attempted yet/, /Not attempted yet/]);
});
