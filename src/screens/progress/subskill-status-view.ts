import "./templates/subskillstatus.hbs";
import "./progress.css";
import { CONTROLLER } from "../../core/controller";
import type { WorkoutRecord } from "../../core/records";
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
import { bindInfoClick } from "./dashboard-weeks-view";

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
      const context = {
        subskill_data: getSubSkillsData(CONTROLLER.getVariable("activeLearningPath")),
        completed_subskill_data: getCompletedSubSkillDetails(),
      };
      this.renderTemplate("subskillstatus", context, "#content_wrapper", true);
      bindInfoClick();
    });
  }

  override onBack(): void {
    openHome();
  }
}

function getSubSkillsData(path: LearningPathRecord | undefined) {
  const schedule = path ? programSchedule(path.program) : [];
  return {
    // Only the portal knows the schedule.
    number_of_subskills: Array.isArray(schedule) ? schedule.length : "–",
    enabled_subskill_count: path ? enabledCount(path) : 0,
    completed_subskill_count: path?.chapter_nid.reduce((sum, nid) => sum + completedSubSkillCount(nid), 0) ?? 0,
  };
}

/** A sub-skill counts once for each of its completed modules. */
function completedSubSkillCount(courseid: string): number {
  return workoutsByModule(courseid).filter(checkSubskillCompletion).length;
}

/** Only assessments can be attempted, so a module with any other workout never counts. */
function checkSubskillCompletion(workouts: WorkoutRecord[]): boolean {
  return workouts.every(isAttempted);
}

function getCompletedSubSkillDetails() {
  const last = state.LAST_COMPLETED_SS && getCourseById(state.LAST_COMPLETED_SS);
  if (!last) return undefined;
  return { nid: last.nid, subskill_name: last.title, skill_info: Boolean(last.description), ...scoreBars(last.nid) };
}

/** The path's first sub-skill counts only when it is the test that opens by itself. */
function enabledCount(path: LearningPathRecord): number {
  if (!hasFeature("Sub-Skill Enable/Disable")) return accessibleSubskills(path).length;
  const later = path.chapter_nid.slice(1);
  const opened = (getSubskillStatus(state.OBJECT_USER_ID) ?? []).filter(
    ({ nid, status }) => status === "1" && later.includes(nid),
  );
  return Number(beginsWithTest(path)) + opened.length;
}
