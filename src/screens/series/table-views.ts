/*
 * Lays out reports on a taken test as rows of a `head` and `cells` and hands them to templates
 * through `draw`. The comparison takes its rows from the keys of one object and may add a bar
 * chart; the topic and level reports share a template and the headings in `FIGURES`. In those two
 * only position ties a figure to its heading, so the order of `cells` has to follow that of
 * `columns`.
 */
import "./templates/series_table.hbs";
import "./templates/comparisonchart.hbs";
import { capitalizeFirstLetter } from "../../core/text";
import type { ComparisonReport, LevelRow, TopicRow } from "../../services/quiz/series-records";
import { corvathBarChart } from "../../widgets/chart/chart";
import { ResultView } from "./result-view";

/** The student's figures beside the average and those of the best. */
export class ComparisonChartView extends ResultView<{ quiz: ComparisonReport }> {
  protected override readonly subtitle = "Comparison Chart";

  protected override renderResult({ quiz }: { quiz: ComparisonReport }): void {
    const { user = {}, average = {}, best = {}, chart_data } = quiz;
    // The keys of `average` decide which rows there are and in what order; a figure that only
    // `user` or `best` holds gets no row.
    const rows = Object.keys(average).map((key) => ({
      head: capitalizeFirstLetter(key).replaceAll("_", " "),
      cells: [user, average, best].map(({ [key]: value = "" }) => {
        // Compares with the empty string instead of testing for a falsy value, so that a score of
        // 0 is shown as 0 and only an absent figure becomes "-".
        if (value === "") return "-";
        return key === "accuracy" ? `${value}%` : value;
      }),
    }));
    this.draw("comparisonchart", rows);
    if (chart_data) corvathBarChart("#comparisonchart_div", chart_data, true, [["#00A3E8"], ["#7F7F7F"], ["#21B24D"]]);
  }
}

const FIGURES = [
  "Total Questions",
  "Correct Questions",
  "Incorrect Questions",
  "Skipped Questions",
  "Total Marks",
  "Topper Marks",
];

export class TopicWiseReportView extends ResultView<{ quiz: TopicRow[] }> {
  protected override readonly subtitle = "Topic Wise Report";

  protected override renderResult({ quiz }: { quiz: TopicRow[] }): void {
    const subjects = quiz.map(({ subject }) => capitalizeFirstLetter(subject));
    const rows = quiz.map((row, at) => ({
      head: subjects.indexOf(subjects[at]) < at ? "-" : subjects[at],
      cells: [
        capitalizeFirstLetter(row.chaptertitle),
        row.total_questions,
        row.correct,
        row.incorrect,
        row.left_question,
        row.total_marks,
        row.topper_marks,
      ],
    }));
    this.draw("series_table", { name: this.subtitle, columns: ["Subject Name", "Topic Name", ...FIGURES], rows });
  }
}

export class LevelWiseReportView extends ResultView<{ quiz: Record<string, LevelRow> }> {
  protected override readonly subtitle = "Level Wise Report";

  protected override renderResult({ quiz: { total, ...levels } }: { quiz: Record<string, LevelRow> }): void {
    // `total` is taken out of the record beforehand, so its row comes last wherever the reply held
    // it, and is left out if there is none.
    const rows = [...Object.values(levels), ...(total ? [{ ...total, level: "Total" }] : [])].map((row) => ({
      head: row.level,
      cells: [
        row.total_questions,
        row.correct_questions,
        row.incorrect_questions,
        row.skipped_questions,
        row.total_marks,
        row.topper_marks,
      ],
    }));
    this.draw("series_table", { name: this.subtitle, columns: ["Level", ...FIGURES], rows });
  }
}
