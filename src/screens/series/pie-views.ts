import "./templates/series_breakup.hbs";
import { convertSecondsToHHMMSS } from "../../core/dates";
import { all, whenTapped } from "../../core/dom";
import type { AccuracyReport, Breakup, Figures, TimeReport } from "../../services/quiz/series-records";
import { corvathPieChart } from "../../widgets/chart/chart";
import { ResultView } from "./result-view";

type AnyBreakup = Breakup<Figures | string>;

/** How many questions were answered right, wrong and not at all. */
export class AccuracyView extends ResultView<{ quiz: AccuracyReport }> {
  protected override readonly subtitle = "Accuracy";

  protected override renderResult({ quiz }: { quiz: AccuracyReport }): void {
    const head = { label: "Total Questions:", total: quiz.questions_count, chart: "accracychart_div" };
    this.draw("series_breakup", { ...head, subjects: quiz.skill });
    drawPies(head.chart, quiz);
  }
}

/** How much time went into right, wrong and missing answers. */
export class TimeManagementView extends ResultView<{ quiz: TimeReport }> {
  protected override readonly subtitle = "Time Management";

  protected override renderResult({ quiz }: { quiz: TimeReport }): void {
    const total = convertSecondsToHHMMSS(Number(quiz.total_timetaken) || 0);
    const head = { label: "Time Taken:", total, chart: "timemanagement_div" };
    this.draw("series_breakup", { ...head, subjects: quiz.skill });
    drawPies(head.chart, quiz);
  }
}

const COLOURS = [["#3cb148"], ["#c41212"], ["#8a8a8a"]];

/** The pie of the whole test, and that of a subject while its row is open. */
function drawPies(chart: string, data: AnyBreakup): void {
  corvathPieChart(`#${chart}`, slicesOf([data]), true, COLOURS);
  whenTapped(".ts_ac_row", (row) => {
    const at = Number(row.dataset.at);
    const opens = row.getAttribute("aria-expanded") !== "true";
    row.setAttribute("aria-expanded", String(opens));
    for (const name of ["plus_class_img", "minus_class_img", "icon-plus", "icon-minus"])
      row.querySelector(".icon")?.classList.toggle(name);
    const area = all(".subject_chart")[at];
    area.replaceChildren();
    if (opens) corvathPieChart([area], renderSubjectChart(data, data.skill?.[at].name ?? ""), true, COLOURS);
  });
}

function renderSubjectChart({ skill = [] }: AnyBreakup, subject: string): Figures {
  return slicesOf(skill.filter(({ name }) => name.toLowerCase() === subject.toLowerCase()));
}

/** Always the same three slices, each with the last value that is given for it. */
function slicesOf(sources: Pick<AnyBreakup, "chart_data">[]): Figures {
  const figures: Figures = sources.flatMap(({ chart_data = [] }) =>
    typeof chart_data === "string" ? JSON.parse(chart_data) : chart_data,
  );
  return ["Correct", "Incorrect", "Unattempted"].map((label) => ({
    label,
    value: figures.findLast((figure) => figure.label === label)?.value ?? 0,
  }));
}
