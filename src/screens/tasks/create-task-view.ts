import "./templates/createtask.hbs";
import { CONTROLLER } from "../../core/controller";
import { activeGroup } from "../../services/catalog/groups";
import { PANEL } from "../../shell/panel-view";
import { getUserProductCategories } from "../../shell/subscriptions";
import { TaskView } from "./task-view";

const FIELDS = ["Course:", "Topic:", "Content: ", "Start Date: ", "End Date:", "Start Time:", "End Time: "];

/** The form of a new task. The portal takes no tasks from the app, so it saves nothing. */
export class CreateTaskView extends TaskView {
  override renderContent(): void {
    const { skill } = getUserProductCategories(activeGroup());
    this.renderTemplate("createtask", { skill, fields: FIELDS }, PANEL, true);
  }

  override onBack(): void {
    CONTROLLER.loadView("AllSubjects");
  }
}
