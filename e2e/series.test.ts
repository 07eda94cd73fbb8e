/*
 * Walks through test series, reports and tasks as a signed-in student. The journeys go down from
 * the home screen by clicks, wait for each screen to show, and return by Back. Charts are drawn on
 * a canvas without any text to read, so they are judged by the number of points in an expected
 * colour.
 */
import { expect } from "@playwright/test";
import { type App, test } from "./app";

// These journeys walk through many screens.
test.slow();

/** The gate logs that the phone has no record of a test yet, and lets it start. */
const UNKNOWN_TEST = /isResourcePlayable\s+message:no activity/;

/**
 * Expects the home screen, so it can be used again after a reload.
 */
async function openList(app: App, collection: string, kind: string): Promise<void> {
  await app.find("#test_collection").click();
  await app.find(".test_collection_row").filter({ hasText: collection }).click();
  await app.find(`#${kind}`).click();
}

/**
 * Moves on at once, so a list of texts must follow the order of the questions.
 */
async function answer(app: App, text: string): Promise<void> {
  await app.find(".option_selected").filter({ hasText: text }).click();
  await app.find(".quiz_next").click();
}

/** How many points of the page's first chart have this colour. */
function painted(app: App, colour: number[]): Promise<number> {
  return app
    .find("canvas")
    .first()
    .evaluate((canvas: HTMLCanvasElement, wanted) => {
      // Without a drawing context there are no points, and the count is 0.
      const points = canvas.getContext("2d")?.getImageData(0, 0, canvas.width, canvas.height).data ?? [];
      let count = 0;
      // Each point takes four numbers: red, green, blue and opacity. Only the three given parts
      // are compared, each with a leeway below 4, so 0x3c (60) accepts 57 to 63 and smoothed edges
      // mostly drop out.
      for (let at = 0; at < points.length; at += 4)
        if (wanted.every((value, part) => Math.abs(points[at + part] - value) < 4)) count++;
      return count;
    }, colour);
}

test("a test of a series goes on after a reload, and ends in its score card", async ({ app, page }) => {
  app.expectedError = UNKNOWN_TEST;
  await app.start("student@school.test", "generic");
  await openList(app, "Get Ready", "active");
  const start = app.find('.start_test[data-nid="190290"]');
  await start.click();
  await app.find("#quiz_instructions button").filter({ hasText: "Continue" }).click();
  // Set up before the answer that causes it, so a quick response isn't missed. The journey goes on
  // only when the portal has replied.
  const started = page.waitForResponse(/updateresult/);
  await answer(app, "63");
  await started;
  await expect(app.find(".question_title")).toHaveText("Q 2/5");
  await answer(app, "23");
  await expect(app.find(".question_title")).toHaveText("Q 3/5");

  await page.reload();
  await openList(app, "Get Ready", "active");
  await start.click();
  // Begins with the third answer: the first two were given before the reload, and the test has to
  // resume behind them.
  for (const text of ["14 cm", "True", "evaporates"]) await answer(app, text);
  await app.find(".quiz_submit").click();
  await app.find("#score_card").click();
  await expect(app.find(".score_card")).toContainText("7/11 My Marks");
});

test("every report opens, charts follow the window, and Back walks home", async ({ app }) => {
  // The page's own list of loaded resources tells whether a file with "/kit-" in its name was
  // fetched.
  const hasChartCode = () =>
    app.run(({ performance }) => performance.getEntriesByType("resource").some(({ name }) => name.includes("/kit-")));
  await app.start("student@school.test", "generic");
  await openList(app, "Term Tests", "attempted");
  await app.find(".view_report").last().click();
  const back = () => app.find("#back").click();
  await app.find("#test_s_accuracy").waitFor();
  // The list of reports must do without the chart code. It is checked again after the first chart,
  // when it has to be there.
  expect(await hasChartCode()).toBe(false);

  await app.find("#test_s_accuracy").click();
  // Polled, since the chart is drawn some time after the click. More than 1000 points rule out a
  // stray line or letter.
  await expect.poll(() => painted(app, [0x3c, 0xb1, 0x48])).toBeGreaterThan(1000);
  expect(await hasChartCode()).toBe(true);
  await back();
  await app.find("#comparison_chart").click();
  await expect.poll(() => painted(app, [0x00, 0xa3, 0xe8])).toBeGreaterThan(1000);
  const width = () => app.find("canvas").evaluate(({ clientWidth }) => clientWidth);
  await app.run(({ Platform }) => Platform.setDeviceOrientation("landscape"));
  // The chart must follow the turned screen in both directions: wider than 600 in landscape, then
  // below 360 in portrait.
  await expect.poll(width).toBeGreaterThan(600);
  await app.run(({ Platform }) => Platform.setDeviceOrientation("portrait"));
  await expect.poll(width).toBeLessThan(360);
  await back();

  // Each report is opened from the same list, so every Back must return there or the next click
  // finds nothing.
  for (const [row, text] of [
    ["score_card", "My Rank"],
    ["test_time_management", "00:02:40"],
    ["topicwise_report", "The Earth"],
    ["levelwise_report", "Medium"],
    ["test_question_list", "prime number"],
  ]) {
    await app.find(`#${row}`).click();
    await expect(app.find("#quiz_wrapper")).toContainText(text);
    await back();
  }
  for (const screen of [
    "#testsummary_wrapper_id",
    "#testseries_list",
    ".ts_selection_wrapper",
    ".test_collection_row",
  ]) {
    // Waits for the screen before going back. Pressed too early, Back would still act on the
    // screen before.
    await app.find(screen).first().waitFor();
    await back();
  }
  await expect(app.find("#home_header")).toBeVisible();

  await app.run(({ callTestCollection }) => callTestCollection("https://school.test/tests?tcid=1"));
  await app.find(".class_row").filter({ hasText: "Science" }).click();
  // A list of one pattern also demands that there is just one row.
  await expect(app.find(".test_collection_row")).toHaveText([/Term Tests/]);
});

test("before its results are out, a test ends in the student's own numbers", async ({ app }) => {
  app.expectedError = UNKNOWN_TEST;
  await app.start("second@school.test", "generic");
  await app.find("#mobilenum_verification_cancel").click();
  await app.find("#test_collection").click();
  // Here the tests come straight after the tile, with no collection to pick, which is why
  // openList() doesn't fit.
  await app.find("#active").click();
  await app.find('.start_test[data-nid="190230"]').click();
  await app.find("#quiz_instructions button").filter({ hasText: "Continue" }).click();
  for (const text of ["70", "False"]) await answer(app, text);
  await app.find(".quiz_submit").click();
  // One right and one wrong answer, told apart without marks or rank.
  await expect(app.find(".user_statistics")).toContainText("Correct Answers 1 Incorrect Answers 1");
  await app.find("#back").click();
  // Both the number and the order of the headings are fixed by this list.
  await expect(app.find(".test_panel h2")).toHaveText(["Spring Test", "School Final"]);
});

test("a task is completed by opening it, and Back leads to the tasks that are left", async ({ app }) => {
  await app.start("student@school.test", "generic");
  await app.find(".home_tile").filter({ hasText: "All Skills" }).click();
  // Group, category and course lie inside one another, so each click brings up the next target.
  for (const id of ["group_11", "category_71", "course_22"]) await app.find(`#${id}`).click();
  await app.find("#task_tab").click();
  // The second text selects something that is there only when the task has opened. Waiting for it
  // keeps Back from coming before the task counts as opened.
  for (const [title, screen] of [
    ["Watch the angle video", "video"],
    ["Read how to use", "iframe"],
    ["Name the angles", "#quiz_instructions"],
  ]) {
    await app.find(".task_detail_wrapper").filter({ hasText: title }).click();
    await app.find(screen).first().waitFor();
    await app.run(({ handleBackClick }) => handleBackClick());
    await expect(app.find(".task_list")).toBeVisible();
  }
  await expect(app.find(".task_list")).toContainText("No Tasks");
  await app.find("#tasklist_list_header").click();
  await app.find("#completed-tasks").click();
  // The three tasks just opened are among these six, so three were completed before.
  await expect(app.find(".task_detail_wrapper")).toHaveCount(6);
});
