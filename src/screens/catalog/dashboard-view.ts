/*
 * Measures each skill of the settled group and passes the results to showRings, which adds the
 * scores and draws the rows. It also leaves the active batch and the number of skills behind for
 * other screens. A tap leads on to DashBoardChapter.
 */
import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { DASHBOARD_TITLE } from "../../edition/messages";
import { percentDone, uncounted } from "../../services/catalog/completion";
import { getCompletedVideosOfSubjectCount, getResourcesCount } from "../../services/catalog/counts";
import { getCoursesForCategory } from "../../services/catalog/skills";
import { activeBatches } from "../../services/user/groups";
import { openHome, PlainView } from "../../shell/plain-view";
import { getUserProductCategories } from "../../shell/subscriptions";
import { showRings } from "./rings";
import { settledGroup } from "./skill-list";

/** How far the student has come with each skill of his group, and how well. */
export class DashboardView extends PlainView {
  override getTitle(): string {
    return DASHBOARD_TITLE;
  }

  override renderContent(): void {
    const groupid = settledGroup();
    // A batch that is already chosen stays; otherwise the first active one is taken, or undefined
    // if there is none.
    const activebatchid = CONTROLLER.getVariable("activebatchid") || activeBatches()[0]?.nid;
    CONTROLLER.setVariables({ activebatchid, activecatid: "" });
    const skills = getUserProductCategories(groupid).skill.map((skill) => {
      const done = getCompletedVideosOfSubjectCount(groupid, skill.nid, ...uncounted());
      // The empty sub-skill id asks for the total of the whole skill.
      const seen = percentDone(done, getResourcesCount(skill.nid, "", groupid, ...uncounted()));
      return { ...skill, seen, scoredIn: getCoursesForCategory(skill.nid, groupid)?.subskill ?? [] };
    });
    // isOnlySkill and the title of the skill's screen go by this count.
    state.CATEGORY_COUNT = skills.length;
    showRings(skills, (catid) => CONTROLLER.loadView("DashBoardChapter", catid));
  }

  override onBack(): void {
    openHome();
  }
}
