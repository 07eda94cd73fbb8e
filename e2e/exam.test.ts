/*
 * Takes one timed test of four questions from the path to its report, with a reload in the middle.
 * The counts in the summary and the report follow from the answers given on the way, so a changed
 * step changes the numbers below it.
 */
import { expect } from "@playwright/test";
import { test } from "./app";

test("a timed test from the path: marked answers, a restart, the summary, the report, and back", async ({
  page,
  app,
}) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await app.start();
  // Used again after the reload, which leads back to the home screen.
  const openTest = async () => {
    await app.find("#resume_learning").click();
    await app.find('.week:has-text("Triangles")').click();
    await app.find("#resource_23108").click();
  };
  const answer = async (option: string) => {
    await app.find(`.choice:has-text("${option}")`).click();
    await app.find("#flipQuestion").click();
  };

  await openTest();
  await app.find("#quiz_instructions .buttons button").click();
  // The clock runs on while the journey looks, so 00 : 05 : 00 and 00 : 04 : 58 both match.
  await expect(app.find("#countDown")).toHaveText(/^00 : 0[45] : \d\d$/);
  // Marks the first question for later, before it is answered.
  await app.find("#revise_back").click();
  await answer("180°");
  await expect(app.find(".question_title")).toHaveText("Q 2/4");
  await answer("100°");
  await expect(app.find(".question_title")).toHaveText("Q 3/4");

  await page.reload();
  await openTest();
  // The test goes on at the third question, without its instructions.
  await expect(app.find(".question_title")).toHaveText("Q 3/4");
  await app.find(".quiz_menu_button").click();
  await app.find("#question_nav_show .quiz_submit").click();
  // The lower three split the four: question 2 is answered, 3 and 4 are not, and 1 counts under
  // Revise Later alone, although it has an answer.
  await expect(app.find(".summary_choice")).toHaveText([
    /All Questions \(4\)/,
    /Answered \(1\)/,
    /Unanswered \(2\)/,
    /Revise Later \(1\)/,
  ]);
  await app.find('.summary_choice:has-text("Revise Later")').click();
  // The answer given before the reload is still chosen.
  await expect(app.find(".choice:has(:checked)")).toContainText("180°");
  await app.find("#revise_back").click();
  await app.find("#flipQuestion").click();
  await app.find(".test_summary + .actions button").click();

  await expect(app.find("#quiz_wrapper")).toContainText("You got 2 of 4 marks.");
  await expect(app.find(".score b")).toHaveText(["2/4", "50%"]);
  // Two questions were answered and two left open, so 2, 0 and 2 add up to the four, and the pie
  // falls into halves.
  await expect(app.find(".report .counts b")).toHaveText(["2", "0", "2"]);
  await expect(app.find(".pie text")).toHaveText(["50%", "50%"]);
  await app.find(".quiz_back_button").click();
  await expect(app.find("#resource_23108")).toBeVisible();
});
