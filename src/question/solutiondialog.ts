/*
 * Shows a written solution in a dialog and, where contesting is allowed, adds a button that raises
 * or withdraws the student's contest. Missing or empty content opens nothing.
 */
import { alert, openDialog } from "../core/dialogs";
import { show } from "../core/dom";
import { cleanMarkup } from "../core/markup";
import { CONTEST_RECORDED_MSG } from "../edition/messages";
import { type Contested, contestOf, mayContest, raiseContest, withdrawContest } from "./contest";

/** Shows a solution that is written as markup. With the question's view the student can dispute its mark there. */
export function showSolutionofTypeHtml(content: string | undefined, currentQuestionView?: Contested | null): void {
  if (!content) return;
  const contest = currentQuestionView && mayContest() ? [contestButton(currentQuestionView)] : [];
  openDialog({
    id: "solution_type_html",
    className: "full solution_type_html_wrapper",
    content: `<div class="page"><i class="icon icon-lightbulb"></i><div class="card solution_content_inner_wrapper">${cleanMarkup(content)}</div></div>`,
    buttons: [...contest, { text: "OK" }],
  });
}

function contestButton(view: Contested) {
  // Read once, when the button is built, so that its label and its action agree: a contest found
  // here means "Remove Contest" and a withdrawal on tap.
  const isRaised = contestOf(view) !== undefined;
  const run = () => {
    if (isRaised) {
      withdrawContest(view);
    } else {
      raiseContest(view);
      alert(CONTEST_RECORDED_MSG);
    }
    // Uses the state from before the tap: a new contest shows the wrapper, a withdrawn one hides
    // it.
    show(".contest_wrapper", !isRaised);
  };
  return { text: isRaised ? "Remove Contest" : "I Contest", quiet: true, run };
}
