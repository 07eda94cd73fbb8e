import "./templates/feedbackdialog.hbs";
import "./feedback.css";
import { openDialog, removeDialog } from "../../../core/dialogs";
import { all, scrollToTop, show, showLine, whenTapped } from "../../../core/dom";
import { parsed } from "../../../core/portal";
import { state } from "../../../core/state";
import { storedRecord } from "../../../core/store";
import { renderMarkup } from "../../../core/templates";
import {
  ERROR_MESSAGE,
  PROVIDE_FEEDBACK_POINTS,
  PROVIDE_FEEDBACK_RATING,
  PROVIDE_FEEDBACK_RATING_N_POINTS,
} from "../../../edition/messages";
import { OBJECT_COURSE, PARENT_RATING } from "../../../edition/words";
import { addStoredPoints } from "../../../services/user/profile";
import { getLastCompletedSubSkill, getParentFeedback, submitParentFeedback } from "../../../services/user/reviewer";
import { scoreBars } from "../../../widgets/score-bars";

declare module "../../../core/state" {
  interface State {
    /** With any value a parent isn't asked again: true after closing, false after answering. */
    FEEDBACK_DIALOG_CLOSED?: boolean | "";
  }
}

const FACES = ["delighted", "happy", "not_happy"];

/** Asks a parent about the sub-skill that the child has completed last. */
export function askForFeedback(program: string): void {
  if (state.FEEDBACK_DIALOG_CLOSED !== undefined) {
    state.LAST_COMPLETED_SS = "";
    return;
  }
  const reply = getLastCompletedSubSkill(program);
  const nid = typeof reply === "object" && parsed<{ nid?: string }>(reply.data)?.nid;
  if (!nid) return;
  state.LAST_COMPLETED_SS = nid;
  showFeedBackDialog(nid, program);
}

function showFeedBackDialog(subskillId: string, program: string): void {
  if (getParentFeedback(subskillId) !== 204) return;
  const { title, description } = storedRecord(OBJECT_COURSE, subskillId) ?? {};
  const rating = FACES.map((id, index) => ({ id, value: index + 1, caption: PARENT_RATING[index] }));
  const context = { title, description, rating, points: [100, 50, 10], ...scoreBars(subskillId) };
  const dialog = openDialog({
    id: "feedback_dialog",
    className: "full",
    content: renderMarkup("feedbackdialog", context),
  });
  const close = (isUnanswered: boolean): void => {
    state.FEEDBACK_DIALOG_CLOSED = isUnanswered;
    removeDialog(dialog);
  };

  dialog.addEventListener("change", () => tell(""));
  whenTapped("#feedback_close", () => close(true));
  whenTapped("#description_info", () => showDescription(true));
  whenTapped("#close_description_wrapper", () => showDescription(false));
  whenTapped("#submit_feedback", () => {
    const fault = submit(subskillId, program);
    if (fault) tell(fault);
    else close(false);
  });
}

/** Gives what is missing or went wrong, else "". */
function submit(subskillId: string, program: string): string {
  const [rating, points] = ["rating", "points"].map(
    (name) => all<HTMLInputElement>(`[name=${name}]:checked`)[0]?.value,
  );
  if (!rating) return points ? PROVIDE_FEEDBACK_RATING : PROVIDE_FEEDBACK_RATING_N_POINTS;
  if (!points) return PROVIDE_FEEDBACK_POINTS;
  if (submitParentFeedback(rating, points, subskillId, program) !== 200) return ERROR_MESSAGE;
  // The header has kept a profile if one can be had. The portal's would hold these points already.
  addStoredPoints(Number(points));
  return "";
}

function tell(text: string): void {
  showLine("#feedback_error", text);
}

function showDescription(isShown: boolean): void {
  show("#feedback_appbar, #feedback_wrapper", !isShown);
  show("#description_text_wrapper", isShown);
  scrollToTop("#feedback_dialog .dialog_content");
}
