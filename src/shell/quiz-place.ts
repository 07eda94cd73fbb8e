import { CONTROLLER } from "../core/controller";
import { state } from "../core/state";
import { OBJECT_TEST_COLLECTION } from "../edition/words";
import type { Numeric } from "../host/contract";

/** What holds a quiz: the page, or the dialog of a video's break. Both have a content and a footer of the same ids. */
function frame(): string {
  return state.BREAK_MODE === "true" ? "#quiz_breaks_outer_wrapper " : "";
}

/** Selector of the element that questions and the report are drawn into. */
export function quizArea(): string {
  const area = `${frame()}#quiz_wrapper`;
  return state.BREAK_MODE === "true" ? `${area} #break_quiz_wrapper_${CONTROLLER.getVariable("breakquizid")}` : area;
}

/** Selector of the quiz's own footer. */
export function quizFooter(): string {
  return `${frame()}#footer_wrapper`;
}

/** "true" while the quiz runs inside a workout or a video, whose header stays above it. */
export function embedding(): "true" | undefined {
  return state.QUIZ_EMBED ? "true" : undefined;
}

/** Where the quiz was opened: in the workout that holds it, else where the student was. */
export function openedIn(level: "courseid" | "catid" | "chapterid"): string {
  const workout = state.QUIZ_RESOURCE_PARAMS;
  return (workout ? workout[level] : CONTROLLER.getVariable(`active${level}`)) ?? "";
}

/** The test belongs to a series, which needs the network all along and reports on all its tests together. */
export function isOfSeries(): boolean {
  return CONTROLLER.getVariable("previousView") === "TestSeries";
}

/** The report stands in the list of a sub-skill's results. */
export function isInDashboard(): boolean {
  return CONTROLLER.getVariable("activeParentView") === "DashBoardQuiz";
}

/**
 * The number of this attempt and of those allowed. In a collection of tests they count over all of its tests. Behind the
 * last attempt there is no other: that one is shown again.
 */
export function attemptNumbers(quiz: { attempts?: number; takes?: Numeric }): { current: number; allowed?: Numeric } {
  const [made, allowed] =
    CONTROLLER.getVariable("content_type") === OBJECT_TEST_COLLECTION
      ? [state.TEST_COLLECTION_USER_ATTEMPTS, state.TEST_COLLECTION_MAX_ATTEMPTS]
      : [quiz.attempts ?? 0, quiz.takes];
  return { current: Math.min(made + 1, Number(allowed) || Infinity), allowed };
}
