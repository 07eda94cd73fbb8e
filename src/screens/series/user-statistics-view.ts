/*
 * Adds up a student's answers to one test and shows the counts, the time taken and the relevant
 * dates. The score itself is held back until the test has closed. The sums come from a single pass
 * over the questions, in which `outcomeOf` sorts each answer.
 */
import "./templates/userstatistics.hbs";
import { serverSeconds } from "../../core/clock";
import { CONTROLLER } from "../../core/controller";
import { convertSecondsToHHMMSS, fullTimeText } from "../../core/dates";
import type { TakenQuiz } from "../../services/quiz/records";
import { getTotalMarks } from "../quiz/submit";
import { outcomeOf } from "../report/counts";
import { ResultView, takenTest } from "./result-view";

/**
 * The time taken is reduced by whole days to fit a clock display: 90,000 seconds are shown as
 * 3,600, one hour.
 */
const DAY = 86_400;

/** The student's own numbers, while the results of a test are not out. */
export class UserStatisticsView extends ResultView {
  override getTitle(): string {
    return "User Statistics";
  }

  protected override renderResult(): void {
    const test = takenTest();
    const { correct, wrong, marks, seconds } = rendercalculatePercentage(test);
    // Measured by `serverSeconds`, not by the device's date. A missing closing time counts as 0
    // and so as long past, which lets the score be shown.
    const hasClosed = (Number(test.quiz_close) || 0) < serverSeconds();
    this.draw("userstatistics", {
      correct,
      wrong,
      attempted: correct + wrong,
      unattempted: test.questions.length - correct - wrong,
      total_score_display: hasClosed && `${marks}/${getTotalMarks(test.questions)}`,
      time_taken: convertSecondsToHHMMSS(seconds % DAY),
      show_results: fullTimeText(test.show_results),
      quiz_close_date: fullTimeText(test.quiz_close),
    });
  }

  override onBack(): void {
    CONTROLLER.loadView("TestSeries");
  }
}

/** Marks and seconds count as whole numbers, answer by answer. */
function rendercalculatePercentage({ questions }: TakenQuiz) {
  const totals = { correct: 0, wrong: 0, skip: 0, marks: 0, seconds: 0 };
  // "7.9" counts as 7, and a missing or unreadable value as 0, so one bad record can't turn a
  // whole sum into NaN.
  const whole = (value: unknown) => Math.trunc(Number(value)) || 0;
  for (const { question_result: result } of questions) {
    const outcome = outcomeOf(result);
    totals[outcome]++;
    // Wrong answers add their points too, so awards of 4 and -1 make 3. A skipped question adds
    // its time but no marks.
    if (outcome !== "skip") totals.marks += whole(result?.points_awarded);
    totals.seconds += whole(result?.time_taken);
  }
  return totals;
}
