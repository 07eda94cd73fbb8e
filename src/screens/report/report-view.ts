import "./report.css";
import { View } from "../../core/view";
import { renderCertificateReport } from "./certificate-report";
import { onBack } from "./leave";
import type { ReportViewParams } from "./params";
import { renderContent } from "./quiz-report";

/** The result of an attempt. Each operation lives in the module of its subject. */
export class ReportView extends View<ReportViewParams> {
  /** Marks and percentage stay away: the quiz's own text tells them, or its answers were put right on the way. */
  hide_score_widget = false;

  override render(params: ReportViewParams): void {
    renderContent(this, params);
  }

  renderCertificateReport(params: ReportViewParams): void {
    renderCertificateReport(this, params);
  }

  override onBack(): void {
    onBack(this);
  }
}
