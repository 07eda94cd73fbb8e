import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { CHAMP_QUIZ_SUBMIT_MSG, FILL_IT } from "../../edition/messages";
import { ANSWER } from "../../services/quiz/answers";
import { questionResultSave } from "./attempt";
import { updateVideoViewHistroy } from "./history";
import { isLastQuestion, move, mustStay } from "./navigation";
import { QuizView } from "./quiz-view";
import { mayEnd, quizResultSave, showReport } from "./submit";

/** A quiz for practice: without a clock, with help, and as often as the student likes. */
export class PracticequizView extends QuizView {
  override quizNext(): void {
    const answer = this.handedInAnswer();
    if (answer.is_skipped === ANSWER.missing) {
      alert(FILL_IT);
      return;
    }
    if (mustStay(this, answer)) return;
    questionResultSave(this, answer);
    if (isLastQuestion(this)) this.reportRender(false);
    else move(this, 1);
  }

  override async reportRender(action?: boolean): Promise<void> {
    if (!mayEnd(this, action)) return;
    const handOver = quizResultSave(this);
    // The student may leave before the portal has answered.
    updateVideoViewHistroy();
    if (!(await handOver)) return;
    if (CONTROLLER.getVariable("previousView") === "Championship") {
      alert(CHAMP_QUIZ_SUBMIT_MSG);
      this.onBack();
    } else {
      showReport(this);
    }
  }
}
