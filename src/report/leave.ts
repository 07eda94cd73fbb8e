/*
 * Decides which screen follows when a student leaves a report or a quiz. The choice rests on
 * CONTROLLER variables such as previousView and displaytemplate, several of which are emptied once
 * they have served. onBack handles the report as a screen of its own, while the quiz back button
 * turns the phone to portrait first and then goes through the view to gobackToPreviousView. Both
 * fall back on openContent.
 */
import { CONTROLLER } from "../core/controller";
import { rebuildSkeleton, whenTurned } from "../core/dom";
import { closeImage } from "../core/image";
import { state } from "../core/state";
import type { Id } from "../host/contract";
import { follow } from "../quiz/leave";
import { openedIn } from "../quiz/place";
import type { ReportViewParams } from "./params";
import type { ReportView } from "./reportview";

/** Back while the report is a screen of its own. Inside a quiz screen that screen decides. */
export function onBack(view: ReportView): void {
  closeImage();
  const previous = CONTROLLER.getVariable("previousView");
  const params = CONTROLLER.getVariable<ReportViewParams>("ReportParams");
  // The strict comparison treats an empty string and an unset variable alike: no text is on show.
  const hasText = CONTROLLER.getVariable<boolean | "">("displaytemplate") === true;
  if (params && previous === "Summary") {
    if (CONTROLLER.getVariable("activeParentView") === "DashBoardQuiz")
      CONTROLLER.setVariable("attemptsmessage", false);
    CONTROLLER.setVariable("hidetemplatemessage", true);
    if (hasText) view.renderCertificateReport(params);
    else reopen(params, "previousView");
    CONTROLLER.setVariable("displaytemplate", "");
  } else if (params && previous === "Report" && hasText) {
    reopen(params, "displaytemplate");
  } else if (CONTROLLER.getVariable("activeParentView") === "DashBoardQuiz") {
    CONTROLLER.loadView("DashBoardQuiz", openedIn("courseid"));
  } else {
    rebuildSkeleton();
    openContent(openedIn("courseid"));
  }
}

function reopen(params: ReportViewParams, clears: string): void {
  CONTROLLER.loadView("Report", params);
  // Emptied after loadView has returned, so whatever that call reads before returning is still the
  // old value.
  CONTROLLER.setVariable(clears, "");
}

/** The sub-skill, or the practice workouts when the student came from there. */
function openContent(courseid: Id): void {
  // The flag is the string "true", not a boolean. The rows below go from the particular to the
  // general, and the last one holds even without a courseid.
  const isVizi = CONTROLLER.getVariable("viziThing") === "true";
  follow([
    { when: isVizi, view: "Vizi" },
    { when: Boolean(courseid), view: "Course", params: courseid },
    { when: true, view: "HomePage" },
  ]);
}

/** The report's own way back. */
export function onClickOfQuizBackButton(view: ReportView): void {
  // The empty string matters: gobackToPreviousView tests searchtext !== "", and undefined would
  // pass that test and count as a search.
  const searchtext = CONTROLLER.getVariable("activesearchtext") ?? "";
  const courseid = openedIn("courseid");
  state.QUIZ_RESOURCE_PARAMS = "";
  whenTurned("portrait", () => view.gobackToPreviousView(searchtext, courseid));
}

/** Opens the screen from which the student came to the quiz. */
export function gobackToPreviousView(searchtext: string, courseid: Id): void {
  const known = (name: string): string | undefined => CONTROLLER.getVariable(name);
  const previous = known("previousView");
  const isReport = previous === "Report" || previous === "Summary";
  if (!isReport) rebuildSkeleton();
  CONTROLLER.setVariable("quizoftheday", "");
  if (isReport) CONTROLLER.setVariable("displaytemplate", "");
  // All conditions and parameters are worked out before follow is called, so what one row clears
  // can't change another row's test. Rows overlap, hence their order: with previousView "HomePage"
  // and myactivity "true", both MyActivities and HomePage hold, and the narrower one stands first.
  const opened = follow([
    {
      when: known("certified") === "true",
      view: "Category",
      params: known("activecatid"),
      clears: ["certified", "previousView"],
    },
    { when: previous === "HomePage" && known("myactivity") === "true", view: "MyActivities", clears: ["myactivity"] },
    { when: known("listallquizzes") === "true", view: "ListAllQuizzes", clears: ["listallquizzes"] },
    { when: previous === "HomePage", view: "HomePage", clears: ["previousView"] },
    { when: previous === "TestSeries", view: "TestSummary", clears: ["previousView"] },
    { when: searchtext !== "", view: "Search", params: searchtext, clears: ["activesearchtext"] },
    { when: previous === "Category", view: "Category", params: known("activecatid"), clears: ["previousView"] },
    { when: isReport, view: "Report", params: CONTROLLER.getVariable("ReportParams"), clears: ["previousView"] },
    {
      when: previous === "Weeks",
      view: "Weeks",
      params: known("activeModule"),
      clears: ["activecatid", "activegroupid", "activecourseid", "previousView"],
    },
    { when: previous === "Championship", view: "Championship" },
    { when: known("notificationType") === "action", view: "HomePage", clears: ["notificationType"] },
  ]);
  // A courseid of "" with an activecourseid of "42" passes "42" on; when both are empty,
  // openContent is left with Vizi or HomePage.
  if (!opened) openContent(courseid || known("activecourseid") || "");
}
