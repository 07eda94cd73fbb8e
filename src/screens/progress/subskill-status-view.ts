import "./templates/subskillstatus.hbs";
import "./progress.css";
import { CONTROLLER } from "../../core/controller";
import { whenTapped } from "../../core/dom";
import { sameId } from "../../core/ids";
import { state } from "../../core/state";
import type { LearningPathRecord } from "../../host/contract";
import { hasFeature } from "../../services/catalog/features";
import { programSchedule } from "../../services/catalog/schedule";
import { getCourseById } from "../../services/catalog/subskills";
import { isAttempted, workoutsByModule } from "../../services/quiz/subskill-quizzes";
import { getSubskillStatus } from "../../services/user/levels";
import { renderFooter } from "../../shell/footer";
import { openHome, PlainView } from "../../shell/plain-view";
import { scoreBars } from "../../widgets/score-bars";
import { accessibleSubskills, beginsWithTest } from "../programme/cards";
import { showSubSkillDescription } from "./dashboard-weeks-view";

/** "Program Status": the programme in three numbers, and the scores of the sub-skill that was completed last. */
export class SubSkillStatusView extends PlainView {
  override getTitle(): string {
    return "Program Status";
  }

  override renderFooter(): void {
    renderFooter();
  }

  override renderContent(): void {
    this.drawWithProgress("Loading", () => {
      const last = state.LAST_COMPLETED_SS ? getCourseById(state.LAST_COMPLETED_SS) : undefined;
      const context = {
        subskill_data: getSubSkillsData(CONTROLLER.getVariable("activeLearningPath")),
        completed_subskill_data: last && { subskill_name: last.title, ...scoreBars(last.nid) },
        skill_info: Boolean(last?.description),
      };
      this.renderTemplate("subskillstatus", context, "#content_wrapper", true);
      whenTapped(".subskill_info", () => showSubSkillDescription(last?.nid ?? ""));
    });
  }

  override onBack(): void {
    openHome();
  }
}

function getSubSkillsData(path: LearningPathRecord | undefined) {
  const schedule = path && programSchedule(path.program);
  const modules = path?.chapter_nid.flatMap((courseid) => workoutsByModule(courseid)) ?? [];
  return {
    number_of_subskills: Array.isArray(schedule) ? schedule.length : 0,
    enabled_subskill_count: path ? enabledCount(path) : 0,
    completed_subskill_count: modules.filter((workouts) => workouts.every(isAttempted)).length,
  };
}

/** The path's first sub-skill counts only when it is the test that opens by itself. */
function enabledCount(path: LearningPathRecord): number {
  if (!hasFeature("Sub-Skill Enable/Disable")) return accessibleSubskills(path).length;
  const later = path.chapter_nid.slice(1);
  const opened = (getSubskillStatus(state.OBJECT_USER_ID) ?? []).filter(
    ({ nid, status }) => status === "1" && later.some((courseid) => sameId(courseid, nid)),
  );
  return Number(beginsWithTest(path)) + opened.length;
}
