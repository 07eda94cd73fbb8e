import { CONTROLLER } from "../../core/controller";
import { numberformatter } from "../../core/dates";
import { all, rebuildPage, whenTurned } from "../../core/dom";
import { leaveScreen } from "../../core/session";
import { state } from "../../core/state";
import { FACULTY_LOGGED_OUT } from "../../edition/messages";
import { isReviewing } from "../../services/user/reviewer";

declare module "../../core/state" {
  interface State {
    /** The countdown of a teacher's review, while it runs. */
    REVIEWTIMERID?: ReturnType<typeof setInterval>;
  }
}

/** The menu's switch: a teacher signs in for a review, or ends it. */
export function renderTeacherLoginView(): void {
  const mode = Platform.getPreference("teacherreview");
  if (mode === "off" || mode === "") CONTROLLER.loadView("Tchrlogin");
  if (mode !== "on") return;
  labelReviewRow("Off");
  endReview();
  CONTROLLER.loadView("HomePage");
}

export function labelReviewRow(mode: "On" | "Off"): void {
  for (const label of all("#review .homemenu_li_text")) label.textContent = `Teacher Review Mode: ${mode}`;
}

/** Counts so many milliseconds down in whichever header stands, and then ends the review from any screen. */
export function reviewerTimer(countdown: number): void {
  let left = countdown / 1000;
  state.REVIEWTIMERID = setInterval(() => {
    left -= 1;
    // A sign-out has ended the review: home must not open over the sign-in.
    if (!isReviewing()) stopTimer();
    else if (left > 0) showTimeLeft(left);
    else timeIsUp();
  }, 1000);
}

function showTimeLeft(seconds: number): void {
  const time = [Math.floor(seconds / 60), seconds % 60].map(numberformatter).join(" : ");
  for (const area of all("#reviewer_timer, .reviewer_timer")) area.textContent = time;
}

function timeIsUp(): void {
  endReview();
  Platform.showMessage(FACULTY_LOGGED_OUT);
  leaveScreen();
  rebuildPage();
  whenTurned("portrait", () => CONTROLLER.loadView("HomePage"));
}

function endReview(): void {
  stopTimer();
  Platform.setPreference("teacherreview", "off");
}

function stopTimer(): void {
  clearInterval(state.REVIEWTIMERID);
  state.REVIEWTIMERID = undefined;
}
