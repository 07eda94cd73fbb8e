import { CONTROLLER } from "../../core/controller";
import { alert, confirm } from "../../core/dialogs";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { DO_NOT_ALLOW_ENABLING_SUBKILL, ERROR_MESSAGE, LEVEL_CHANGE_REQUEST_REGISTERED } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { MAX_UNATTEMPTED_ENABLED_SUBSKILL } from "../../edition/words";
import { downgradeUserLevel, updateSubskillStatus, upgradeUserLevel } from "../../services/user/levels";
import { getreviewerID } from "../../services/user/reviewer";
import type { WeekCard } from "./cards";

// What a teacher does on the student's cards, each time after his passcode.

/** The id of the teacher who gets controls on the cards; "" while the student is alone. */
export function facultyId(): string {
  return (switches.OBJECT_ACTIVITY_REVIEW_ENABLE === "true" && getreviewerID()) || "";
}

/** Turns the switch of one of a module's cards, there and on the phone. Only so many may wait for the student. */
export function changeSubskillStatus(card: WeekCard, module: readonly WeekCard[]): void {
  if (!state.TEACHER_PASSCODE_VERIFIED) return;
  const waiting = module.filter(({ status, subskill_attempt_status }) => status === "1" && !subskill_attempt_status);
  if (card.status === "0" && waiting.length >= MAX_UNATTEMPTED_ENABLED_SUBSKILL) {
    alert(DO_NOT_ALLOW_ENABLING_SUBKILL);
    return;
  }
  updateSubskillStatus(card.courseid, card.status, state.OBJECT_USER_ID, facultyId());
  card.status = card.status === "1" ? "0" : "1";
}

export function upgradeUserToHigherLevel(subskillid: string, lp_id: string): void {
  askForLevel("Upgrade Student to next level", () =>
    upgradeUserLevel(subskillid, state.OBJECT_USER_ID, facultyId(), lp_id),
  );
}

export function downgradeUserToLowerLevel(subskillid: string, lp_id: string): void {
  askForLevel("Downgrade Student to lower level", () =>
    downgradeUserLevel(subskillid, state.OBJECT_USER_ID, facultyId(), lp_id),
  );
}

function askForLevel(question: string, request: () => string | undefined): void {
  const send = () => {
    const result = request();
    alert(result === "true" ? LEVEL_CHANGE_REQUEST_REGISTERED : (result ?? ERROR_MESSAGE));
    if (result === "true") CONTROLLER.loadView("Weeks");
  };
  ifOnline(() => confirm(question, () => withProgress("Loading", send), "Yes", "No"));
}
