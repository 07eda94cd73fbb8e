import "./templates/midtermreports.hbs";
import { CONTROLLER } from "../../core/controller";
import { whenTapped } from "../../core/dom";
import { ifOnline } from "../../core/online";
import { REPORTS_TITLE } from "../../edition/messages";
import { LIST_OF_REPORTS } from "../../edition/words";
import { openPreviousView, PlainView } from "../../shell/plain-view";
import { showReportPage } from "../../widgets/report-page";

/** In the order of `LIST_OF_REPORTS`. The one without a page of the portal is drawn by the app. */
const REPORTS = [
  { icon: "flag", page: "pre-assessment" },
  { icon: "schedule", page: "progress-effort" },
  { icon: "path", page: "subskill-level" },
  { icon: "chart-pie-slice", page: "skill-level" },
  { icon: "more" },
];

/** "Analytics": the reports that the programme allows. */
export class MidTermReportsView extends PlainView {
  /** The report that stands in the list's place. */
  private shown?: string;

  override getTitle(): string {
    return this.shown ?? REPORTS_TITLE;
  }

  override renderContent(): void {
    const disabled = CONTROLLER.getVariable("reportsToDisable") ?? [];
    const reports = LIST_OF_REPORTS.map((title, index) => ({ title, ...REPORTS[index] })).filter(
      ({ title }) => !disabled.includes(title),
    );
    this.renderTemplate("midtermreports", { reports }, "#content_wrapper", true);
    whenTapped(".report_row", ({ dataset }) => ifOnline(() => this.open(reports[Number(dataset.index)])));
  }

  private open({ title, page }: { title: string; page?: string }): void {
    if (!page) {
      CONTROLLER.loadView("ComparisonReport");
      return;
    }
    this.shown = title;
    this.renderHeader();
    showReportPage(page, title);
  }

  override onBack(): void {
    if (this.shown) CONTROLLER.loadView("MidTermReports");
    else openPreviousView();
  }
}
