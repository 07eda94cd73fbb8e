/*
 * Prepares activity records for a list: which groups to ask the service for, which records a
 * chosen status keeps, and what texts and flags a row shows. MyActivitiesView runs the exported
 * functions in that order, each working on what the step before it brought in. The formatting
 * functions leave the records as they are and return copies. Only the choice of a group reaches
 * outside, since it can store the group it settled on in CONTROLLER.
 */
import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { OBJECT_COURSE } from "../../edition/words";
import { type MyActivityRecord, PENDING, UPCOMING } from "../../services/task/task-service";
import { contentGroupsToBeShown, getUserActiveGroupsofGroup } from "../../shell/groups";
import { dayText } from "./status-filter";

const KINDS: Record<string, { text?: string; icon: string; tone?: string } | undefined> = {
  "watch video": { text: "Watch Content", icon: "watch", tone: "teal" },
  "take assessment": { text: "Take assessment", icon: "assessment" },
  assignment: { text: "Take Assignment", icon: "assignment", tone: "orange" },
};

/** The groups whose activities are listed; "" for all of the user's. */
export function groupsToAskFor(): string {
  const active = CONTROLLER.getVariable("activegroupid");
  // This switch goes first: its groups are returned without storing anything and without a look at
  // the second switch.
  if (switches.GET_ACTIVE_GROUPS_OF_GROUP === "true") return getUserActiveGroupsofGroup(active ?? "");
  if (switches.GROUP_SPECIFIC_DATA !== "true") return "";
  const shown = contentGroupsToBeShown(state.OBJECT_USER_GROUPS);
  // An empty stored id counts as none. Then the first group to be shown is taken, then the user's
  // first group, then "". The result is stored, so the next call starts from the same group.
  const group = active || (shown[0]?.nid ?? state.OBJECT_USER_GROUPS[0] ?? "");
  CONTROLLER.setVariable("activegroupid", group);
  return group;
}

/** What hasn't begun yet counts as not submitted. */
export function getDataBasedOnFilter(activities: MyActivityRecord[], value: string): MyActivityRecord[] {
  if (!value) return activities;
  // The value "0" is a non-empty string, so it gets past the test above and does filter.
  const wanted = Number(value) === PENDING ? [PENDING, UPCOMING] : [Number(value)];
  return activities.filter(({ status }) => wanted.includes(Number(status)));
}

/** The records with what their rows show. */
export function formatActivitiesDetails(list: MyActivityRecord[]) {
  // The record is spread first, so the new title replaces its own, while the raw timestamps stay
  // for whoever opens the activity. A task type that KINDS doesn't know gets the flag icon and no
  // text, and MyActivitiesView binds no tap to such a row.
  return list.map((activity) => ({
    ...activity,
    title: addCourseTitle(activity),
    kind: KINDS[activity.task_type] ?? { icon: "flag" },
    start_date: dayText(activity.start_timestamp),
    end_date: dayText(activity.end_timestamp),
    due_date: dayText(activity.due_timestamp),
    status_text: statusText(activity),
    isPending: Number(activity.status) === PENDING,
    isUpcoming: Number(activity.status) === UPCOMING,
  }));
}

function addCourseTitle({ title, course_id }: MyActivityRecord): string {
  // A course that isn't in the store adds nothing: the title then stands alone.
  const subskill = course_id ? storedRecord(OBJECT_COURSE, course_id) : undefined;
  return subskill ? `${title} from ${OBJECT_COURSE} ${subskill.title}` : title;
}

function statusText({ task_type, status }: MyActivityRecord): string | undefined {
  const [pending, expired] = edition.PROJECT_TITLE === "tavrosk" ? ["Due", "Past Due"] : ["Pending", "Expired"];
  const [open, done] = task_type === "assignment" ? ["Not Submitted", "Submitted"] : [pending, "Completed"];
  // The status is the index, so the order of these texts matters. An assignment with status "0"
  // reads "Not Submitted", another type with "0" reads "Pending" or "Due", and "2" reads as
  // expired for both. A status outside 0 to 3 gives undefined.
  return [open, done, expired, "Upcoming"][Number(status)];
}
