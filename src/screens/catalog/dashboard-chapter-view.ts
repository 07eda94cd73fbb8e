/*
 * Measures the sub-skills of one skill in the settled group and passes them to showRings, which
 * adds the scores and draws the rows. A tap leads on to DashBoardQuiz, and Back leads to the
 * dashboard.
 */
import { CONTROLLER } from "../../core/controller";
import { escaped } from "../../core/markup";
import type { Id } from "../../host/contract";
import { completedCount, percentDone, uncounted } from "../../services/catalog/completion";
import { getResourcesCountByType } from "../../services/catalog/counts";
import { getCoursesForCategory, getTitle } from "../../services/catalog/skills";
import { PlainView } from "../../shell/plain-view";
import { showRings } from "./rings";
import { settledGroup } from "./skill-list";

/** How far the student has come with each sub-skill of a skill, and how well. */
export class DashBoardChapterView extends PlainView<Id> {
  override getTitle(catid: Id): string {
    return escaped(getTitle(catid));
  }

  override renderContent(catid: Id): void {
    CONTROLLER.setVariables({ activecatid: catid, activecourseid: "" });
    const groupid = settledGroup();
    // No record for the skill in this group means an empty list of rows.
    const subskills = (getCoursesForCategory(catid, groupid)?.subskill ?? []).map((subskill) => {
      const total = getResourcesCountByType(subskill.nid, groupid, ...uncounted());
      // Here a row is a single sub-skill, so its score comes from its own quizzes alone.
      return { ...subskill, seen: percentDone(completedCount(groupid, subskill.nid), total), scoredIn: [subskill] };
    });
    showRings(subskills, (courseid) => CONTROLLER.loadView("DashBoardQuiz", courseid));
  }

  override onBack(): void {
    CONTROLLER.loadView("Dashboard");
  }
}
