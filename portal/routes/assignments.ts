/*
 * Serves the signed-in student's assignments, the page where one is answered, and a joint list of
 * tasks and assignments. The handlers start from the assignments of the account's own groups and
 * look up the student's submission for each. Status is worked out on each request from that
 * submission and the assignment's times, not stored with the assignment. A posted answer goes into
 * the account's `submissions`, where the two list routes find it on their next call.
 */
import type { PortalReply } from "../../src/host/exchange";
import type { AssignmentRecord } from "../../src/services/catalog/assignments";
import type { MyActivityRecord } from "../../src/services/task/task-service";
import { json, type Routes, type SignedInCall, secondsNow, signedAddress, status } from "../route";
import type { Assignment, Submission } from "../school/assignments";
import { escaped, page } from "./pages";
import { doneAt, EXPIRED, PENDING, statusBetween, taskStatus, tasksOf, UPCOMING } from "./tasks";

/** Written work, and the list of all that a student has to do. */
export const assignmentRoutes: Routes = {
  "/api/getalluserassignment": getAssignments,
  "/assignment/user/attempt": attemptPage,
  "/api/getactivitiesofuser": getActivities,
};

function assignmentsOf({ portal, account }: SignedInCall): Assignment[] {
  return portal.school.assignments.filter(({ group }) => account.groups.includes(group));
}

/**
 * An answer given in the portal comes before one that the school's data brings along for this
 * `uid`. Undefined means that nothing was handed in.
 */
function submissionOf({ account }: SignedInCall, { nid, submitted }: Assignment): Submission | undefined {
  return account.submissions[nid] ?? submitted?.[account.uid];
}

function statusOf(call: SignedInCall, assignment: Assignment): number {
  return statusBetween(call, assignment, submissionOf(call, assignment) !== undefined);
}

/** Those of a sub-skill, or the one that is named. `status`: "0" not submitted, "1" submitted. */
function getAssignments(call: SignedInCall): PortalReply {
  const { query } = call;
  const records = assignmentsOf(call)
    .filter(({ nid, subskill }) => nid === query("assignment_nid") || subskill === query("course_id"))
    .map((assignment): AssignmentRecord & Record<string, unknown> => {
      const { nid, title, body, start: start_date, due: due_date } = assignment;
      // 0 stands for no submission, and the next line turns it into "0"; a real time such as
      // 1700000000 gives "1".
      const submitted_date = submissionOf(call, assignment)?.time ?? 0;
      const attempt_status = submitted_date ? "1" : "0";
      return {
        nid,
        title: escaped(title),
        body,
        type: "assignment",
        attempt_status,
        start_date,
        due_date,
        submitted_date,
      };
    });
  // This filter has to come after the mapping, because `attempt_status` exists only on the
  // finished records. Without `status` in the query both kinds stay.
  return json(records.filter(({ attempt_status }) => !query("status") || attempt_status === query("status")));
}

/** Shows the assignment, and takes the answer that its form posts. */
function attemptPage(call: SignedInCall): PortalReply {
  // The search covers the student's own groups only, so the `nid` of another group's assignment
  // ends in 404.
  const assignment = assignmentsOf(call).find(({ nid }) => nid === call.query("nid"));
  if (!assignment) return status(404);
  const answer = String(call.body.answer ?? "").trim();
  // A blank answer, or one posted in a state other than PENDING, is not stored; the reply is then
  // the ordinary page, not an error.
  if (answer && statusOf(call, assignment) === PENDING) {
    // Stored before the page is built, so that `answerPart` finds it and this same reply already
    // shows the answer as submitted.
    call.account.submissions[assignment.nid] = { answer, time: secondsNow(call.portal) };
  }
  const { title, body, due } = assignment;
  return page(
    title,
    `<span class="label">Due on ${dayText(due)}</span><h1>${escaped(title)}</h1><p>${escaped(body)}</p>
<div class="card">${answerPart(call, assignment)}</div>`,
  );
}

/**
 * The submission is checked first, so a student still sees the answer after the time is over. The
 * form is what remains when the state is neither UPCOMING nor EXPIRED.
 */
function answerPart(call: SignedInCall, assignment: Assignment): string {
  const submission = submissionOf(call, assignment);
  // What is written stays on the phone until it is handed in.
  const draft = `localStorage["assignment ${assignment.nid} ${call.account.uid}"]`;
  if (submission) {
    // Escaping has to come before the line breaks are put in, or the `<br>` tags would be escaped
    // too.
    const answer = escaped(submission.answer).replaceAll("\n", "<br>");
    return `<h2>Submitted on ${dayText(submission.time)}</h2><p>${answer}</p><script>delete ${draft}</script>`;
  }
  const state = statusOf(call, assignment);
  if (state === UPCOMING) return `You can answer from ${dayText(assignment.start)} on.`;
  if (state === EXPIRED) return "The time for this assignment is over.";
  // `attemptPage` reads `nid` from the query on a post as well, so the form's address must carry
  // it.
  const action = signedAddress(call, `${call.path}?nid=${assignment.nid}`, "POST");
  // `draft` contains double quotes, so the `oninput` attribute is wrapped in single ones. A key
  // that `localStorage` lacks reads as undefined, which `??` turns into an empty field.
  return `<form method="post" action="${escaped(action)}">
<label>Your answer<textarea name="answer" rows="3" required oninput='${draft} = value'></textarea></label>
<button>Submit</button></form><script>document.querySelector("textarea").value = ${draft} ?? ""</script>`;
}

/**
 * Takes seconds, while `Date` wants milliseconds. The text has no year and follows the server's
 * time zone: 2678400 is "1 February" in UTC.
 */
function dayText(seconds: number): string {
  return new Date(seconds * 1000).toLocaleDateString("en-GB", { day: "numeric", month: "long" });
}

/** Tasks and assignments of the given groups, or of all; what ends next comes first, what is over last. */
function getActivities(call: SignedInCall): PortalReply {
  const { catalog } = call.portal;
  const groups = call.query("groups");
  // Whole entries are compared: "12,15" asks for groups 12 and 15, but not for 1.
  const isAsked = ({ group }: { group: string }) => !groups || groups.split(",").includes(group);
  // The fields that tasks and assignments share; `course_title` is empty when the catalog has no
  // such sub-skill.
  const common = ({ nid, title, subskill, start, end }: Omit<Assignment, "body" | "due">) => ({
    task_nid: nid,
    title,
    course_id: subskill,
    course_title: String(catalog.record("subskill", subskill)?.title ?? ""),
    start_timestamp: start,
    end_timestamp: end,
  });
  const moduleWith = (workout = "") => call.portal.school.modules.find((module) => module.workout.includes(workout));
  const tasks = tasksOf(call)
    .filter(isAsked)
    .map(
      (task): MyActivityRecord => ({
        ...common(task),
        task_type: task.workout ? "watch video" : "take assessment",
        status: taskStatus(call, task),
        submitted_date: doneAt(call, task),
        topic_id: moduleWith(task.workout)?.nid,
        video_nid: task.workout,
        quiz_nid: task.activity,
      }),
    );
  const written = assignmentsOf(call)
    .filter(isAsked)
    .map(
      (assignment): MyActivityRecord => ({
        ...common(assignment),
        task_type: "assignment",
        status: statusOf(call, assignment),
        due_timestamp: assignment.due,
        submitted_date: submissionOf(call, assignment)?.time,
        assg_nid: assignment.nid,
      }),
    );
  // Gives 1 or 0 rather than a boolean, so that `order` can subtract. `now()` counts milliseconds,
  // the timestamps seconds.
  const isOver = ({ end_timestamp }: MyActivityRecord) => Number(Number(end_timestamp) < call.portal.now() / 1000);
  // With now at 100, ends of 90, 150 and 120 are sorted as 120, 150, 90.
  const order = (a: MyActivityRecord, b: MyActivityRecord) =>
    isOver(a) - isOver(b) || Number(a.end_timestamp) - Number(b.end_timestamp);
  return json([...tasks, ...written].sort(order));
}
