/*
 * Lists the Olympiads of the user's common group as cards, from which a test can be started, its
 * details read or its report opened. Rendering finds the group, keeps the quizzes of type
 * CERTIFICATE, turns them into template data and then binds the taps by position. The gate is
 * asked twice: once to decide what a card shows, and again when Start is tapped. The one piece of
 * state, whether a report has been opened, decides where Back leads.
 */
import "./templates/championship.hbs";
import "./practice.css";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, whenTapped } from "../../core/dom";
import { whenOnline } from "../../core/online";
import { capitalizeFirstLetter } from "../../core/text";
import { CHAMP_QUIZ_END_DATE_ERROR_MESSAGE, CHAMPIONSHIP_NO_ACCESS } from "../../edition/messages";
import { CERTIFICATE } from "../../edition/words";
import { getQuizByGroup } from "../../services/quiz/lists";
import type { QuizRecord } from "../../services/quiz/records";
import { PlainView } from "../../shell/plain-view";
import { attemptsAt, isQuizOpen, isQuizViewable } from "../../shell/quiz-gate";
import { showDescription } from "../../widgets/description";
import { showReportPage } from "../../widgets/report-page";
import { commonGroup, startTest } from "./common-tests";

/** The Olympiads: timed tests for the whole school, each open in its own days. */
export class ChampionshipView extends PlainView {
  /** A test's report stands in the list's place. */
  private reportAssessmentView = false;

  override getTitle(): string {
    return "Olympiad";
  }

  override renderContent(): void {
    const groupid = commonGroup();
    if (!groupid) {
      // This path leaves before drawWithProgress, so a progress bar that is already up has to be
      // closed here.
      Client.closeProgressBar();
      alert(CHAMPIONSHIP_NO_ACCESS);
      CONTROLLER.loadView("HomePage");
      return;
    }
    // The gate and the test's ways back go by it.
    CONTROLLER.setVariable("previousView", "Championship");
    this.drawWithProgress("Loading", () => {
      const tests = getQuizByGroup(groupid, true)?.activity.filter(({ type }) => type === CERTIFICATE) ?? [];
      this.renderTemplate("championship", { activity: tests.map(displayed) }, "#content_wrapper", true);
      // Cards and tests are paired by index, so the template must draw one .olympiad per entry in
      // the given order. Filtering or sorting one side alone would start the wrong test.
      for (const [index, card] of all(".olympiad").entries()) {
        bindAssessmentStartClick(tests[index], card);
        bindViewDetailsClick(tests[index], card);
        this.bindViewReportClick(tests[index], card);
      }
    });
  }

  private bindViewReportClick(test: QuizRecord, card: HTMLElement): void {
    const report = whenOnline(() => this.renderAssessmentReport(test));
    whenTapped(".view_report", report, card);
  }

  private renderAssessmentReport(test: QuizRecord): void {
    this.reportAssessmentView = true;
    showReportPage("pre-assessment", capitalizeFirstLetter(test.title), { quiz_nid: test.nid });
  }

  override onBack(): void {
    CONTROLLER.loadView(this.reportAssessmentView ? "Championship" : "HomePage");
  }
}

function bindAssessmentStartClick(test: QuizRecord, card: HTMLElement): void {
  // The gate runs inside startTest at the tap, so a window that closed after the list was drawn
  // still stops the start.
  const start = whenOnline(() => startTest(test, () => isQuizOpen(test, CHAMP_QUIZ_END_DATE_ERROR_MESSAGE)));
  whenTapped(".start_assessment", start, card);
}

function bindViewDetailsClick(test: QuizRecord, card: HTMLElement): void {
  whenTapped(".view_details", () => viewDetailsDialog(capitalizeFirstLetter(test.title), test.description), card);
}

function viewDetailsDialog(title: string, description = ""): void {
  showDescription(description, title, "DETAILS");
}

function displayed(test: QuizRecord) {
  // The gate's answer can be a message as well as true. A message is truthy too, hence the strict
  // comparisons below.
  const gate = isQuizViewable(test);
  // The portal may send this as "1" or 1; Number accepts both.
  const hasWindow = Number(test.quiz_always) !== 1;
  return {
    nid: test.nid,
    title: capitalizeFirstLetter(test.title),
    description: test.description,
    dates: hasWindow && { quiz_open: formatDate(test.quiz_open), quiz_close: formatDate(test.quiz_close) },
    attempt: gate === true && Boolean(attemptsAt(test.nid)),
    error_msg: gate === CHAMP_QUIZ_END_DATE_ERROR_MESSAGE && gate,
  };
}

const ORDINALS = new Intl.PluralRules("en", { type: "ordinal" });
const SUFFIXES: Partial<Record<Intl.LDMLPluralRule, string>> = { one: "st", two: "nd", few: "rd" };

/**
 * Day 22 selects "two" and gets "nd"; day 12 selects "other", which has no entry, and falls back
 * to "th".
 */
function nth(day: number): string {
  return SUFFIXES[ORDINALS.select(day)] ?? "th";
}

/** Unix seconds as "3rd Mar 2025"; a dash where the window has no such bound. */
export function formatDate(timestamp = ""): string {
  const seconds = Number.parseInt(timestamp, 10);
  // An empty text parses to NaN and "0" to 0; both count as no bound.
  if (!seconds) return "–";
  const date = new Date(seconds * 1000);
  // The text has the fixed form "Mon Mar 03 2025". Its day is padded with a zero, so it is skipped
  // here and taken from getDate, in the same local time zone.
  const [, month, , year] = date.toDateString().split(" ");
  return `${date.getDate()}${nth(date.getDate())} ${month} ${year}`;
}
