/*
 * Lists the practice quizzes of the user's common group and starts the one that is tapped. A tap
 * finds its quiz by the index in the row's markup and hands it to startTest, which asks the local
 * gate before going on. When the gate refuses, a general message follows its own reason, so the
 * student reads both in turn.
 */
import "./templates/vurnpractice.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert, whenGone } from "../../core/dialogs";
import { byId, whenTapped } from "../../core/dom";
import { QUIZ_ERROR_MESSAGE, WORKOUT_TITLE } from "../../edition/messages";
import { PRACTICE } from "../../edition/words";
import { getQuizByGroup } from "../../services/quiz/lists";
import type { QuizRecord } from "../../services/quiz/records";
import { PlainView } from "../../shell/plain-view";
import { isQuizOpen } from "../../shell/quiz-gate";
import { commonGroup, startTest } from "./common-tests";

/** The practice quizzes that the whole school shares. */
export class VurnPracticeView extends PlainView {
  override getTitle(): string {
    return WORKOUT_TITLE;
  }

  override renderContent(): void {
    CONTROLLER.setVariables({ previousView: "VurnPractice", activeParentView: "VurnPractice" });
    const groupid = commonGroup();
    // No group, or no list for it, gives an empty list, so the screen is still drawn.
    const content = (groupid && getQuizByGroup(groupid)?.activity.filter(({ type }) => type === PRACTICE)) || [];
    this.renderTemplate("vurnpractice", { content }, "#content_wrapper", true);
    bindWorkoutClick(content);
  }

  override onBack(): void {
    CONTROLLER.loadView("Weeks");
  }
}

function bindWorkoutClick(quizzes: QuizRecord[]): void {
  whenTapped(".practice_quiz", ({ dataset }) => {
    const quiz = quizzes[Number(dataset.index)];
    startTest(quiz, () => isOpen(quiz));
  });
}

/** The gate's own message is read first. */
function isOpen(quiz: QuizRecord): boolean {
  if (isQuizOpen(quiz)) return true;
  const reason = byId("alert_dialog");
  const tell = () => alert(QUIZ_ERROR_MESSAGE);
  // A second alert at once would compete with the open dialog. It waits until that one is gone,
  // and the microtask lets the running removal code finish first.
  if (reason) whenGone(reason, () => queueMicrotask(tell));
  else tell();
  // Returned at once, without waiting for the messages, so startTest stops before it fetches or
  // begins the quiz.
  return false;
}
