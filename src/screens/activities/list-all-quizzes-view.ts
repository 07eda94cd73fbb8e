/*
 * Lists quizzes by sub-skill, and lets a tap open one, a button download it and a long press offer
 * to fetch it again. The list entries are only a starting point: before acting, each handler goes
 * through recordOf, which prefers the stored quiz record. Opening then passes several checks in
 * turn before the quiz screen is loaded. The screen needs the network and sends the user home
 * without it.
 */
import "./templates/listallquizzes.hbs";
import "./activities.css";
import "../../widgets/workout-row";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, hide, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import {
  ERROR_MESSAGE,
  INTERNET_ERROR,
  NO_ACTIVITIES_MESSAGE,
  QUIZZES_TITLE,
  TRY_LATER_ERROR,
} from "../../edition/messages";
import { OBJECT_QUIZ } from "../../edition/words";
import { checkDownloadStatus } from "../../services/files/buttons";
import { getAllModuleQuizzes, type ListedQuiz } from "../../services/quiz/lists";
import { getQuiz } from "../../services/quiz/quiz-data";
import { hasQuestions } from "../../shell/assessment";
import { makeRoomForQuiz, quizScreen } from "../../shell/begin-quiz";
import { platformView } from "../../shell/platform-view";
import { isResourcePlayable } from "../../shell/playable";
import { isQuizOpen } from "../../shell/quiz-gate";
import { bindReDownloadQuizClick, onQuizDownloadTap } from "../course/downloads";

/** Milliseconds for which a row is pressed until it offers to fetch its quiz again. */
const LONG_PRESS = 7000;

const KINDS: Record<string, { text: string; tone: string } | undefined> = {
  practice: { text: "Practice Quiz", tone: "teal" },
  certificate: { text: "Certificate Quiz", tone: "orange" },
};

/** Every quiz of the student's sub-skills, with how often he has taken it. */
export class ListAllQuizzesView extends platformView {
  override getTitle(): string {
    return QUIZZES_TITLE;
  }

  override renderContent(): void {
    // This comes before the variable is set, so a visit without a network leaves no trace of the
    // list.
    if (!Platform.getNetworkState()) {
      alert(INTERNET_ERROR);
      CONTROLLER.loadView("HomePage");
      return;
    }
    CONTROLLER.setVariable("listallquizzes", "true");
    this.drawWithProgress("Loading", () => this.showList());
  }

  private showList(): void {
    const reply = getAllModuleQuizzes();
    // A failed reply gives no groups, and only the text for an empty list tells it from a reply
    // without quizzes. The number in a heading is the group's place in the reply: if the second of
    // three groups has no title, the headings are "1. …", "Other Quizzes" and "3. …".
    const groups = (reply ? reply.quiz : []).map(({ course_title, quizes = [] }, place) => ({
      heading: course_title ? `${place + 1}. ${course_title}` : "Other Quizzes",
      quizes: quizes.map((quiz, at) => ({
        ...quiz,
        number: at + 1,
        kind: KINDS[quiz.type],
        attempts: attemptsText(quiz),
      })),
    }));
    const none = reply ? NO_ACTIVITIES_MESSAGE : ERROR_MESSAGE;
    this.renderTemplate("listallquizzes", { groups, none }, "#content_wrapper", true);
    // Flattened in the order of the groups, because rows and quizzes are matched by position. The
    // template must draw one row for each quiz in this same order, or a row would act on another
    // row's quiz.
    const quizzes = groups.flatMap(({ quizes }) => quizes);
    // One quiz may stand under several sub-skills.
    for (const [at, row] of all(".quiz_list_atag_outer").entries()) bindRow(row, quizzes[at]);
    if (state.USER_PRODUCT_TYPE !== "online") checkDownloadStatus(quizzes, OBJECT_QUIZ);
  }

  override setCustomStyles(): void {
    hide("#search_wrapper, #right-menu-icon");
  }

  override onBack(): void {
    CONTROLLER.loadView("HomePage");
  }
}

/**
 * With takes 3 and a count of 1 this reads "Attempted 1 of 3". Takes of 0 means there is no limit
 * to show: a count of 2 gives "Attempted 2 time(s)", an empty count "Attempted 0 times". When
 * takes is missing or isn't a number, the text is empty.
 */
function attemptsText({ takes, attempts_count = "" }: ListedQuiz): string {
  if (Number(takes) > 0) return `Attempted ${attempts_count || 0} of ${takes}`;
  if (String(takes) !== "0") return "";
  return attempts_count === "" ? "Attempted 0 times" : `Attempted ${attempts_count} time(s)`;
}

function bindRow(row: HTMLElement, entry: ListedQuiz): void {
  const place = { courseid: "", catid: CONTROLLER.getVariable("activecatid") };
  // recordOf is called inside the handlers and not while binding, so a quiz that isn't stored is
  // fetched when it is used and not for every row of the list.
  whenTapped(".quiz_list_atag", () => withProgress("Loading...", () => openQuiz(recordOf(entry))), row);
  bindDownloadQuizClick(row, () => onQuizDownloadTap(recordOf(entry), place));
  let pressedAt = 0;
  row.addEventListener("touchstart", () => (pressedAt = Date.now()), { passive: true });
  row.addEventListener("touchend", (event) => {
    // Measured when the finger lifts: 6999 ms does nothing, 7000 ms offers the download. Zero
    // means that no touch has begun on this row.
    if (!pressedAt || Date.now() - pressedAt < LONG_PRESS) return;
    // Keeps the browser from turning the end of the long press into a click, which could open the
    // quiz as well.
    event.preventDefault();
    bindReDownloadQuizClick(recordOf(entry), { ...place, type: OBJECT_QUIZ });
  });
}

/** A quiz that is on the phone answers only to the long press. */
function bindDownloadQuizClick(row: HTMLElement, download: () => void): void {
  whenTapped(".download_button", (button) => button.classList.contains("delete") || download(), row);
}

/** The gates and the download read the stored record, and the list may name a quiz that the phone hasn't got yet. */
function recordOf(entry: ListedQuiz) {
  // The result is ignored, as the call is made for the record it may put in the store. If there is
  // still none, the list's own entry has to do.
  if (!storedRecord(OBJECT_QUIZ, entry.nid)) getQuiz(entry.nid);
  return storedRecord(OBJECT_QUIZ, entry.nid) ?? entry;
}

function openQuiz({ nid }: { nid: string }): void {
  // Only an exact false stops here; any other answer goes on to the checks below.
  if (isResourcePlayable(nid, "", OBJECT_QUIZ) === false) return;
  const quiz = getQuiz(nid);
  // Anything but an object is a failure. The network error is shown as it is, every other one as
  // the general text with a full stop.
  if (typeof quiz !== "object") {
    alert(quiz === INTERNET_ERROR ? quiz : `${TRY_LATER_ERROR}.`);
  } else if (isQuizOpen(quiz) && hasQuestions(quiz)) {
    // Runs only once the quiz has passed the checks, and before its screen is loaded.
    makeRoomForQuiz();
    CONTROLLER.loadView(quizScreen(quiz.type), { nid });
  }
}
