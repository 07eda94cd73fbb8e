import "./templates/createtask.hbs";
import { CONTROLLER } from "../../core/controller";
import { sameId } from "../../core/ids";
import type { SkillRecord } from "../../core/records";
import { state } from "../../core/state";
import type { Id } from "../../host/contract";
import { PANEL } from "../../shell/panel-view";
import { TaskView } from "./task-view";

const FIELDS = ["Course:", "Topic:", "Content: ", "Start Date: ", "End Date:", "Start Time:", "End Time: "];

/** The form of a new task. The portal takes no tasks from the app, so it saves nothing. */
export class CreateTaskView extends TaskView {
  override renderContent(): void {
    const { skill } = getUserProductCategories(CONTROLLER.getVariable("activegroupid") ?? "");
    this.renderTemplate("createtask", { skill, fields: FIELDS }, PANEL, true);
  }

  override onBack(): void {
    CONTROLLER.loadView("AllSubjects");
  }
}

/** The skills of a group that the user's products cover; all of them without a product. */
function getUserProductCategories(groupid: Id): { skill: SkillRecord[] } {
  const skills = CONTROLLER.getService("Category").getCategoriesForGroup(groupid)?.skill ?? [];
  const products = CONTROLLER.getService("Settings").getUserProducts(state.OBJECT_USER_ID);
  if (!products) return { skill: skills };
  const counting = products[0]?.type.includes("course") ? products.slice(0, 1) : products;
  const covered = counting.flatMap(({ skill = [] }) => skill);
  return { skill: skills.filter(({ nid }) => covered.some((id) => sameId(id, nid))) };
}
