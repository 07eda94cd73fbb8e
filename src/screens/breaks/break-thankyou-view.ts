import "./templates/breakthankyou.hbs";
import { CONTROLLER } from "../../core/controller";
import { hide, rebuildSkeleton, whenTapped, whenTurned } from "../../core/dom";
import { state } from "../../core/state";
import { View } from "../../core/view";
import { quizArea, quizFooter } from "../../shell/quiz-place";
import { EndBreak } from "../../shell/video";

/** Thanks at the end of a quiz in a video, under the quiz's title if it is given. */
export class BreakThankyouView extends View<string | undefined> {
  override render(title?: string): void {
    this.renderTemplate("breakthankyou", { title }, quizArea(), true);
    whenTapped(`${quizArea()} #continue_to_video`, EndBreak);
    hide(quizFooter());
  }

  override onBack(): void {
    if (state.BREAK_MODE === "true") {
      EndBreak();
      return;
    }
    rebuildSkeleton();
    whenTurned("portrait", () => CONTROLLER.loadView("Course", CONTROLLER.getVariable("activecourseid") ?? ""));
  }
}
