import { CONTROLLER } from "../../core/controller";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { saveRecord } from "../../core/store";
import { ADDITIONAL_POINTS_FOR_ACTIVITY_ATTEMPT, USER_INFO } from "../../edition/words";
import { storedAttempt } from "../../services/quiz/attempt-calls";
import type { TakenQuiz } from "../../services/quiz/records";
import { getUserInfoOffline } from "../../services/user/profile";
import { attemptNumbers } from "../../shell/quiz-place";
import type { ReportCounts } from "./counts";

/** Stands in a result text that leaves marks and percentage to the report. */
const SCORE_WIDGET = "!percentage_score_widget";

/** The quiz's text for who has passed or for who hasn't. Without a pass rate nobody passes. */
export function getScoreCertifiedData({ perc }: ReportCounts, quiz: TakenQuiz): string {
  const passRate = Number(quiz.pass_rate) || 0;
  const hasPassed = passRate > 0 && perc !== "" && Number(perc) >= passRate;
  return (hasPassed ? quiz.pass_result_template : quiz.fail_result_template) ?? "";
}

/** The picture above the text: it cheers only at a good result. */
export function resultPicture({ perc }: ReportCounts, quiz: TakenQuiz): string {
  return Number(perc) >= (Number(quiz.pass_rate) || 50) ? "well-done" : "keep-going";
}

/** The text with its placeholders filled. `showsScore`: marks and percentage stand below it. */
export function replaceParamsinTemplate(
  text: string,
  counts: ReportCounts,
  quiz: TakenQuiz,
): { text: string; showsScore: boolean } {
  const showsScore = text.includes(SCORE_WIDGET);
  const filled = guarded("replaceParamsinTemplate", () => {
    const values: [name: string, value: unknown][] = [
      ["@user_attempt", attemptNumbers(quiz).current],
      ["@max_attempt", attemptNumbers(quiz).allowed],
      ["@percentage_score", counts.perc],
      ["@pass_rate", quiz.pass_rate],
      ["@score", counts.user_correct],
      ["@max_score", counts.total_score],
      ["@total_questions", counts.total],
      ["!certificate", ""],
      ["@quiz_nid", quiz.nid],
      ["@additional_points", ADDITIONAL_POINTS_FOR_ACTIVITY_ATTEMPT],
      ["@total_score", pointsAfterAttempt(quiz)],
      [SCORE_WIDGET, ""],
      ["@result_id", (storedAttempt(quiz) ?? quiz.quiz_result)?.result_id],
    ];
    return values.reduce((result, [name, value]) => result.replaceAll(name, String(value ?? "")), text);
  });
  return { text: filled ?? "", showsScore };
}

/** The portal adds points for an attempt; without a network the phone adds them itself, once until the student is back at his lessons. */
function pointsAfterAttempt({ isSubmitted }: TakenQuiz): number | string {
  const profile = getUserInfoOffline(state.OBJECT_USER_ID);
  const own = profile?.[0];
  if (!own) return "";
  const isDue = isSubmitted && !CONTROLLER.getVariable("pointsadded") && !Platform.getNetworkState();
  if (isDue) {
    own.points = Number(own.points || 0) + ADDITIONAL_POINTS_FOR_ACTIVITY_ATTEMPT;
    saveRecord(USER_INFO, state.OBJECT_USER_ID, profile);
    CONTROLLER.setVariable("pointsadded", true);
  }
  return own.points ?? "";
}
