/*
 * Walks from the progress page to a quiz summary, opens the wrong answers through the chart and
 * swipes through them. It then does the same in brief for two further summaries, checking that
 * each Back undoes one step.
 */
import { expect } from "@playwright/test";
import { test } from "./app";

test("the chart's red slice shows the wrong answers of every kind, and Back leads out step by step", async ({
  app,
}) => {
  await app.start("student@school.test", "generic");
  await app.find("#my_progress").click();
  await app.find('.progress_rings:has-text("Workshop")').click();
  await app.find('.progress_rings:has-text("Market Day")').click();
  await app.find('.quiz_summary:has-text("Market warm-up")').click();
  await app.find("path.wrong").click();
  await expect(app.find(".title_text")).toHaveText("Incorrect Questions");
  // Of seven questions, 2, 4 and 7 are wrong. Each swipe to the left leads to the next of them,
  // and the one after question 7 ends at the summary, which therefore counts 3.
  for (const number of [2, 4, 7]) {
    await expect(app.find(".question_title")).toHaveText(`Q ${number}/7`);
    await expect(app.find(".wrongAnswer")).toHaveCount(1);
    await app.drag(app.find(".question_title"), -120, 0);
  }
  await expect(app.find(".counts .wrong")).toHaveText("3Incorrect");

  for (const [title, first, second] of [
    ["Weigh and sort", "Half a kilo", "Below ten"],
    ["At the till", "8.5", "Fifteen"],
  ]) {
    await app.find("#res-next-icon").click();
    await expect(app.find(".title_text")).toHaveText(title);
    await app.find(".counts .wrong").click();
    await expect(app.find(".answer_row").first()).toContainText(first);
    await app.find("#flipQuestion").click();
    await expect(app.find(".question")).toContainText(second);
    // Back must land on the same summary, since the next turn goes on from there.
    await app.find("#back").click();
    await expect(app.find(".title_text")).toHaveText(title);
  }
  await app.find("#back").click();
  await expect(app.find(".title_text")).toHaveText("Workouts Summary");
});
