import "./templates/programschedule.hbs";
import "./schedule.css";
import { CONTROLLER } from "../../core/controller";
import { displayName } from "../../services/catalog/display-names";
import { programSchedule } from "../../services/catalog/schedule";
import { openMore, PlainView } from "../../shell/plain-view";

/** The sub-skills of the active programme, in the order that the portal has planned. */
export class ProgramScheduleView extends PlainView {
  override getTitle(): string {
    return "Program Schedule";
  }

  override renderContent(): void {
    this.drawWithProgress("Loading", () => {
      const program = CONTROLLER.getVariable("activeLearningPath")?.program;
      const reply = program === undefined ? undefined : programSchedule(program);
      const schedule = (Array.isArray(reply) ? reply : []).map(({ subskill }) => {
        const name = displayName(subskill ?? "");
        return { name, isTest: Boolean(subskill) && name !== subskill };
      });
      this.renderTemplate("programschedule", { program, schedule }, "#content_wrapper", true);
    });
  }

  override onBack(): void {
    openMore();
  }
}
