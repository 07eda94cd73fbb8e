/*
 * Puts a contest to the teacher as a message with two buttons and carries out the choice. Both
 * buttons run the same steps: the page's button is redrawn, the record changed and handed to the
 * platform. Accepting also adds points and starts the background job.
 */
import { openMessage } from "../core/dialogs";
import { byId } from "../core/dom";
import { cleanMarkup } from "../core/markup";
import { CONTEST_POINTS, OBJECT_CONTEST } from "../edition/words";
import type { Id } from "../host/contract";
import type { ContestRecord } from "../services/quiz/records";
import { addStoredPoints } from "../services/user/profile";
import { getreviewerID } from "../services/user/reviewer";

/** How a contest's button looks, by the contest's status. */
export const CONTEST_BUTTONS: Record<ContestRecord["status"], { className: string; caption: string }> = {
  "0": { className: "contested_btn", caption: "Contested" },
  "1": { className: "accepted_btn", caption: "Accepted" },
  "2": { className: "rejected_btn", caption: "Rejected" },
};

/** The teacher accepts or rejects a contest; its button on the page shows the decision. */
export function corvath_contest_dialog_show(
  alert_text: string,
  question_id: Id,
  contest_ID: string,
  contest: ContestRecord,
  buttonOK: string,
  buttonCancel: string,
): void {
  const decide = (status: "1" | "2"): void => {
    showDecision(question_id, status);
    // This changes the caller's own record. It has to come before the record is turned into JSON
    // below, or the old status would be stored.
    Object.assign(contest, { trainer_uid: getreviewerID() ?? "", status });
    const raised = `temp_contest_${question_id}`;
    Platform.updateContest(OBJECT_CONTEST, raised, "content", JSON.stringify(contest), contest_ID);
    Platform.updateContestRelation(raised, contest_ID);
  };
  const accept = (): void => {
    decide("1");
    addStoredPoints(CONTEST_POINTS);
    Platform.startBackGroundJOB(true);
  };
  openMessage(cleanMarkup(alert_text), {
    buttons: [
      { text: buttonOK, run: accept },
      { text: buttonCancel, quiet: true, run: () => decide("2") },
    ],
  });
}

function showDecision(question: Id, status: "1" | "2"): void {
  // A button without a question number in its id is preferred. If neither is on the page, the
  // decision is still stored.
  const button = byId<HTMLButtonElement>("contest_button") ?? byId<HTMLButtonElement>(`contest_button_${question}`);
  if (!button) return;
  const { className, caption } = CONTEST_BUTTONS[status];
  // Only a button that still has the class of status "0" changes its class.
  button.classList.replace(CONTEST_BUTTONS["0"].className, className);
  button.setAttribute("status", status);
  button.textContent = caption;
  button.disabled = true;
}
