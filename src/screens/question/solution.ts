import { CONTROLLER } from "../../core/controller";
import { alert, type DialogButton, openDialog } from "../../core/dialogs";
import { show } from "../../core/dom";
import { cleanMarkup } from "../../core/markup";
import { CONTEST_RECORDED_MSG } from "../../edition/messages";
import { OBJECT_BOOK, OBJECT_VIDEO } from "../../edition/words";
import type { QuestionRecord, Solution } from "../../services/quiz/records";
import { openedIn } from "../../shell/quiz-place";
import { type Contested, contestOf, mayContest, raiseContest, withdrawContest } from "./contest";

/**
 * Markup opens as a dialog, in which the student can dispute the mark of the question `contested`. A video or document
 * opens above the quiz, which stays the active screen: Back closes the solution.
 */
export function openSolution(solution: Solution, contested?: Contested): void {
  if (solution.type === "HTML5") {
    showSolutionofTypeHtml(solution.content, contested);
    return;
  }
  showSolutionItem(solution, solution.type === "Document" ? OBJECT_BOOK : OBJECT_VIDEO);
}

/** A review's link opens the item as what the phone holds it, and nothing when the phone lacks it. */
export function displaySolutionContent(solution: QuestionRecord["solution"]): void {
  const type = solution?.clipping_nid && Platform.getObjectType(solution.clipping_nid);
  if (solution && type) showSolutionItem(solution, type);
}

function showSolutionItem(solution: Solution, type: string): void {
  // A solution may name an item that the student's classes don't have.
  if (!Platform.getObjectType(solution.clipping_nid ?? "")) return;
  const params = {
    catid: openedIn("catid"),
    groupid: CONTROLLER.getVariable("activegroupid"),
    chapterid: openedIn("chapterid"),
    courseid: openedIn("courseid"),
    resourceid: solution.clipping_nid ?? "",
    solution_embed: true,
    solutionDuration: solution.duration,
    type,
    // What counts as seen is the workout that holds the quiz.
    updateVideoViewHistory: "false",
  };
  CONTROLLER.loadChildView("Resource", (screen) => screen.render(params));
}

function showSolutionofTypeHtml(content: string | undefined, contested?: Contested): void {
  if (!content) return;
  openDialog({
    id: "solution_type_html",
    className: "full solution_type_html_wrapper",
    content: `<div class="page"><i class="icon icon-lightbulb"></i><div class="card solution_content_inner_wrapper">${cleanMarkup(content)}</div></div>`,
    buttons: [...(contested && mayContest() ? [bindContestClick(contested)] : []), { text: "OK" }],
  });
}

/** The dialog's button, which raises the contest or takes it back. */
function bindContestClick(contested: Contested): DialogButton {
  const isRaised = contestOf(contested) !== undefined;
  const run = (): void => {
    if (isRaised) {
      withdrawContest(contested);
    } else {
      raiseContest(contested);
      alert(CONTEST_RECORDED_MSG);
    }
    show(".contest_wrapper", !isRaised);
  };
  return { ...(isRaised ? { text: "Remove Contest" } : { text: "I Contest", icon: "hand-palm" }), quiet: true, run };
}
