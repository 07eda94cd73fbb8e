/*
 * Goes through the home screen of the app's "generic" form and the screens behind its tiles,
 * slides and menu rows. The shorter tests follow single journeys and check what is kept over a
 * reload, a cut connection or an ended session. The two long ones send one entry after another
 * through visit, which opens a screen, looks for content and returns home, so an entry can start
 * only where the one before has ended. Screens that live in a frame are read through contentFrame,
 * whose locators are looked up anew at each use and so outlast a reload of the frame.
 */
import { expect, type Page } from "@playwright/test";
import { type App, test } from "./app";

/**
 * exact keeps a label from also fitting a longer text that contains it.
 */
const tile = (app: App, label: string) => app.find(".home_tile").getByText(label, { exact: true });
/**
 * Calls the app's own handler for Back inside the page and leaves the browser's history alone.
 */
const back = (app: App) => app.run((page) => page.handleBackClick());

test("the carousel turns, and the programme that was chosen holds through a reload", async ({ app, page }) => {
  await app.start(undefined, "generic");
  // The second slide has to come in without a touch. The ratio of 0.9 makes the check wait until
  // the turn is nearly done, since a slide that just peeks in would pass otherwise.
  await expect(app.find(".home_slide").nth(1)).toBeInViewport({ ratio: 0.9 });
  await app.find("[aria-label='Slide 3']").click();
  await expect(app.find(".home_slide").last()).toBeInViewport({ ratio: 0.9 });
  await app.find("#program_banner").click();
  await app.find(".choose_program").last().click();
  // The last programme has no glossary. Waiting for the tile to go also makes sure that the choice
  // has taken effect before the reload.
  await expect(tile(app, "Glossary")).toBeHidden();
  await page.reload();
  await expect(app.find("#program_banner strong")).toHaveText("Science Explorers");
});

test("the second student verifies his number and isn't asked again", async ({ app, page }) => {
  await app.start("second@school.test", "generic");
  const frame = app.find("#verify_mob_num_iframe").contentFrame();
  // A wrong code comes first, so the form returns with a label that says so. The right one is then
  // read from the page itself.
  await frame.getByLabel("Code").fill("1");
  await frame.getByRole("button").click();
  await frame.getByLabel("That was not the code").fill(await frame.locator("#code").innerText());
  await frame.getByRole("button").click();
  await expect(app.find("dialog")).toBeHidden();
  await page.reload();
  // toBeHidden passes at once on a page that is still empty. Waiting for the header first gives
  // the dialog its chance to appear.
  await app.find("#home_header").waitFor();
  await expect(app.find("dialog")).toBeHidden();
});

test("an activity's video, quiz and assignment each lead back to the same filter", async ({ app }) => {
  await app.start(undefined, "generic");
  await tile(app, "My Activities").click();
  const activity = (title: string) => app.find(".activity").filter({ hasText: title });
  const backToList = async () => {
    await back(app);
    // Reading the filter's value shows that Back has led to the list as it was left, and not to a
    // fresh home screen.
    await expect(app.find("#activity_status_filter")).toHaveValue("0");
  };
  await activity("Watch the angle video").click();
  await app.find("video").waitFor();
  await backToList();
  await activity("Name the angles").click();
  await app.find("dialog").getByText("Continue").click();
  await expect(app.find("#quiz_wrapper")).not.toBeEmpty();
  await backToList();

  await activity("A puddle").click();
  const frame = app.find("#flash_iframe").contentFrame();
  // The ampersand would cut the answer short if it were sent without encoding. The same sentence
  // is looked for in the card below.
  await frame.getByLabel("Your answer").fill("It shrank & then it was gone.");
  // The attempt without a network fails on this address, so the error is announced before it
  // happens.
  app.expectedError = /assignment\/user\/attempt/;
  await app.goOffline();
  await frame.getByRole("button").click();
  await expect(frame.getByRole("alert")).toHaveText("That did not work. Please try again.");
  await app.goOnline();
  // Pressed again without typing anew, so the form must have kept the answer through the failure.
  await frame.getByRole("button").click();
  await expect(frame.locator(".card")).toContainText("It shrank & then it was gone.");
  await backToList();
  // The list shows one status at a time, and the assignment has left it now that it is answered.
  await expect(activity("A puddle")).toBeHidden();
});

test("attendance, glossary, downloads and help show what the portal has", async ({ app }) => {
  await app.start(undefined, "generic");
  await tile(app, "Attendance").click();
  // A canvas has no text to read, so its label speaks for the chart. The pattern asks for a digit
  // from 1 to 9 in the first class, so a chart of nothing but zeros fails.
  await expect(app.find("canvas")).toHaveAttribute("aria-label", /^Tuesday Class: .*[1-9].*; Science Club: /);
  for (const [label, words] of [
    ["Glossary", "Acute angle"],
    ["Downloads", "Angles and Turns"],
    ["Help", "Start learning"],
  ]) {
    // Back comes first in the loop, because the screen of the round before, at the start
    // Attendance, is still open.
    await back(app);
    await tile(app, label).click();
    await expect(app.find("iframe").contentFrame().locator("body")).toContainText(words);
  }
});

/** Opens a screen from home, sees that it holds something, and comes back. */
async function visit(app: App, page: Page, open: () => Promise<void>): Promise<void> {
  await open();
  // Home must be gone before content is looked for. Otherwise the check could run while the old
  // screen still stands.
  await expect(app.find("#home_header")).toBeHidden();
  const content = app.find("#content_wrapper, #quiz_wrapper").first();
  // Content is either a frame or an element with at least one letter or digit. first() is needed
  // because or() can fit many elements, and a check on several would throw.
  await expect(content.locator("iframe").or(content.getByText(/\w/)).filter({ visible: true }).first()).toBeVisible();
  // The isVisible calls below answer at once and don't wait, so the screen has to be done loading
  // by here.
  await expect(page.locator("#progress")).toBeHidden();
  // The school's practice quizzes lead home by way of the week.
  if (await app.find("#practice_outer_wrapper").isVisible()) {
    await back(app);
    await app.find("#weeks").waitFor();
  }
  // The connection to a server does so by way of the catalog.
  if (await app.find(".server_connection_status").isVisible()) {
    await back(app);
    await expect(app.find(".title_text")).toHaveText("All Skills");
  }
  await back(app);
  await expect(app.find("#home_header")).toBeVisible();
}

test("every tile opens a screen with content, and Back leads home", async ({ app, page }) => {
  // Triples the time limit, as one test walks through many screens.
  test.slow();
  await app.start(undefined, "generic");
  // The labels are read once, before the first visit, so the loop doesn't depend on tiles that are
  // drawn again after each return.
  for (const label of await app.find(".home_tile").allInnerTexts()) {
    // Where this one leads depends on the time of day: the journeys of the games open it with a clock of their own.
    if (label === "My Challenges") continue;
    // The step carries the label, so a report names the tile that failed.
    await test.step(label, () => visit(app, page, () => tile(app, label).click()));
  }
  await visit(app, page, () => app.find(".home_slide").last().click());
});

test("every row of the menu opens its screen or does its action", async ({ app, page }) => {
  test.slow();
  await app.start(undefined, "generic");
  const choose = async (label: string) => {
    // The menu is inert while it is closed. It is opened just in that case, because a dialog or a
    // screen may or may not have left it open.
    if (await app.find("#dashboard_menuli[inert]").count()) await app.find("#menu").click();
    await app.find(".homemenu_li").getByText(label).click();
  };
  const screens = ["Schedule", "Analytics", "FAQ", "Webinar", "Announcements", "Change Password", "About Us"];
  for (const label of [...screens, "Teacher Review Mode", "Refresh Batches"]) {
    await test.step(label, () => visit(app, page, () => choose(label)));
  }
  for (const [label, words] of [
    ["Upgrade", "No new upgrades"],
    ["Reset Password", "reset your password?"],
    ["Reset App", "Do you want to reset app?"],
  ]) {
    await choose(label);
    await expect(app.find("dialog")).toContainText(words);
    // Back dismisses the question, so neither reset is confirmed and the session lasts for the
    // rows that follow.
    await back(app);
  }
  for (const [label, toast] of [
    ["Update Content", "Your content is up to date."],
    ["Force Sync", "Starting force Sync"],
    ["Refresh Login", "Starting Sync"],
  ]) {
    await choose(label);
    await expect(page.getByText(toast)).toBeVisible();
    // choose looks at the menu's state without waiting. The menu must have closed by then, or the
    // next round would find it half open.
    await expect(app.find("#dashboard_menuli")).toBeHidden();
  }
  await choose("Send Invite");
  await expect(page.getByRole("dialog", { name: "Zolvane Link" })).toContainText("-Rosa");
  await page.keyboard.press("Escape");
  // Stands in for window.open and writes the address into the title, where the test can read it.
  // No mail program is started that way.
  await page.evaluate("window.open = (address) => { document.title = address }");
  await choose("Report an Issue");
  await expect(page).toHaveTitle(/^mailto:/);
  // Comes last because it ends the session that the other rows need.
  await choose("Logout");
  await expect(app.find("#signin_submit")).toBeVisible();
});

test("a sub-skill's assignment leads back to the sub-skill, and keeps its answer when the session has ended", async ({
  app,
  page,
}) => {
  await app.start("student@school.test", "generic");
  // Used a second time after signing in again. The ids lead from the group by category and course
  // to the assignment, so their order can't change.
  const openAssignment = async () => {
    await app.find(".home_tile").filter({ hasText: "All Skills" }).click();
    for (const id of ["group_11", "category_71", "course_22", "assignment_tab", "assignment_170002"])
      await app.find(`#${id}`).click();
  };
  await openAssignment();
  const frame = app.find("iframe").contentFrame();
  await expect(frame.locator("body")).toContainText("Find an acute");
  await page.keyboard.press("Escape");
  // The tab is clicked straight after Escape, with no way through the tiles. That works only if
  // Escape has led back to the sub-skill.
  await app.find("#assignment_tab").click();
  await app.find("#assignment_170002").click();
  // Blanks are no answer: the form comes back.
  await frame.getByLabel("Your answer").fill(" ");
  await frame.getByRole("button").click();
  await expect(frame.getByRole("button")).toBeEnabled();
  await frame.getByLabel("Your answer").fill("The door.");

  app.expectedError = /status of 403/;
  // The header makes the portal refuse the next call, which is the 403 announced above. It is
  // taken off right after that call, since signing in again would carry the fault too.
  await page.setExtraHTTPHeaders({ "portal-fault": "session" });
  await app.run(({ Platform }) => Platform.makeHttpGetCall("/api/gettime"));
  await page.setExtraHTTPHeaders({});
  await frame.getByRole("button").click();
  await frame.getByRole("link", { name: "sign in again" }).click();
  await app.signIn("student@school.test");
  await openAssignment();
  // The answer was typed before the session ended and was not accepted by the portal, so it must
  // come from what the app has kept.
  await expect(frame.getByLabel("Your answer")).toHaveValue("The door.");
});
