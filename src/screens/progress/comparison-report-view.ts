import "./templates/comparisonreport.hbs";
import { CONTROLLER } from "../../core/controller";
import { AUTH_ENABLED, portalGet } from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import { PlainView } from "../../shell/plain-view";
import { drawBars } from "./bars";

interface SkillStanine {
  skill: string;
  /** 1 to 9; 5 is the middle of all students. */
  stanine: number;
}

/** Where the student stands among the others, skill by skill. */
export class ComparisonReportView extends PlainView {
  override getTitle(): string {
    return "Skill Stanine Report";
  }

  override renderContent(): void {
    this.drawWithProgress("Loading", () => {
      const reply = getStanines();
      const context = typeof reply === "string" ? { failure: reply } : { skills: reply };
      this.renderTemplate("comparisonreport", context, "#content_wrapper", true);
      if (typeof reply === "string" || reply.length === 0) return;
      const bars = reply.map(({ skill, stanine }) => ({ label: skill, value: stanine }));
      drawBars("#stanine_chart", "Stanine", bars, { max: 9, stepSize: 1 });
    });
  }

  override onBack(): void {
    CONTROLLER.loadView("MidTermReports");
  }
}

/** The skills with results, or the text of what went wrong. */
function getStanines(): SkillStanine[] | string {
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  const query = { uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED };
  const { status, data } = orSignIn(portalGet<SkillStanine[]>("/api/getskillstanines", query));
  return status === 200 && Array.isArray(data) ? data : ERROR_MESSAGE;
}
