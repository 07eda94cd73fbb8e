import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { NO_LEARNING_PATH } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { MAX_UNATTEMPTED_ENABLED_SUBSKILL, OBJECT_COURSE } from "../../edition/words";
import type { LearningPathRecord } from "../../host/contract";
import { displayName } from "../../services/catalog/display-names";
import { hasFeature } from "../../services/catalog/features";
import { lp_subskill_completion } from "../../services/catalog/programme";
import { getBatchStartDate } from "../../services/catalog/schedule";
import { getSubskillStatus } from "../../services/user/levels";
import { getSubscribedCoursesForUser } from "../../services/user/subscriptions";
import { allowQuizReAttempt } from "../../shell/assessment";
import { openHomeOrClose } from "../../shell/plain-view";

/** A sub-skill of the learning path as the weekly programme shows it. */
export interface WeekCard {
  /** Its place among the path's cards, from 1. */
  week: number;
  courseid: string;
  coursename: string;
  /** Subscribed or free; any other is locked. */
  subskillaccess: boolean;
  /** "1": the student may begin or go on now. */
  status: "0" | "1";
  /** At least one workout is completed. */
  subskill_attempt_status: boolean;
  /** Its workouts, and those completed; absent where there are none to see. */
  subskill_content_count?: number;
  subskill_attempted_workout_count?: number;
  /** Whole per cent, once something is completed. */
  subskill_completion?: number;
  show_download_icon: boolean;
  /** What a teacher may do: open and close it, ask for another level, take its results back. */
  enable_disable: boolean;
  allow_level_change: boolean;
  allow_subskill_reset: boolean;
}

/** The cards of a path in its order. A sub-skill that isn't stored or belongs to no skill has none. */
export function weekCards(path: LearningPathRecord): WeekCard[] {
  const accessible = accessibleSubskills(path);
  const isOpen = openedByTeacher(path);
  const counts = lp_subskill_completion(path.chapter_nid);
  const cards: WeekCard[] = [];
  let waiting = 0;

  for (const courseid of path.chapter_nid) {
    const subskill = storedRecord(OBJECT_COURSE, courseid);
    if (!subskill?.skill?.[0]) continue;
    const card: WeekCard = {
      week: cards.length + 1,
      courseid,
      coursename: displayName(subskill.title),
      subskillaccess: accessible.includes(courseid),
      status: "0",
      subskill_attempt_status: false,
      show_download_icon: switches.ALLOW_SUBSKILL_DOWNLOAD === "true",
      enable_disable: isOpen !== undefined,
      allow_level_change: false,
      allow_subskill_reset: false,
    };
    cards.push(card);
    if (!card.subskillaccess) continue;

    card.allow_level_change = hasFeature("Sub-Skill Level Change") && card.coursename === subskill.title;
    if (!isOpen || isOpen(courseid)) card.status = "1";
    const { resourcecount = 0, resourcecompletedcount = 0 } = counts[courseid] ?? {};
    if (resourcecount === 0) continue;
    card.subskill_content_count = resourcecount;
    card.subskill_attempted_workout_count = resourcecompletedcount;
    if (resourcecompletedcount > 0) {
      card.subskill_completion = Math.floor((resourcecompletedcount * 100) / resourcecount);
      card.subskill_attempt_status = true;
      card.allow_subskill_reset = hasFeature("Sub-Skill Reset") && allowQuizReAttempt(subskill.title);
      card.status = "1";
    } else if (card.status === "1" && isOpen && ++waiting > MAX_UNATTEMPTED_ENABLED_SUBSKILL) {
      card.status = "0";
    }
  }
  return cards;
}

/** A locked card stays closed, whatever a teacher has switched. */
export function cardLook({ status, subskillaccess, subskill_completion, subskill_attempt_status }: WeekCard) {
  const isEnabled = status === "1" && subskillaccess;
  return { isEnabled, isCompleted: subskill_completion === 100, isNew: isEnabled && !subskill_attempt_status };
}

/** The path's sub-skills that are subscribed or free. */
export function accessibleSubskills({ chapter_nid }: LearningPathRecord): string[] {
  const subscribed = getSubscribedCoursesForUser(state.OBJECT_USER_ID) || [];
  return chapter_nid.filter(
    (courseid) => subscribed.includes(courseid) || storedRecord(OBJECT_COURSE, courseid)?.price === "free",
  );
}

/**
 * Tells which sub-skills the teacher has opened; undefined where the programme leaves all of them open. A test at the
 * path's beginning opens by itself on the day that the batch starts.
 */
function openedByTeacher(path: LearningPathRecord): ((courseid: string) => boolean) | undefined {
  if (!hasFeature("Sub-Skill Enable/Disable")) return undefined;
  const entries = getSubskillStatus(state.OBJECT_USER_ID) ?? [];
  const firstTest = beginsWithTest(path) ? path.chapter_nid[0] : undefined;
  return (courseid) =>
    courseid === firstTest
      ? isweekactive(getBatchStartDate(path)[0])
      : entries.find(({ nid }) => nid === courseid)?.status === "1";
}

/** Such a path opens on the day that its batch starts. */
export function beginsWithTest({ chapter_nid }: LearningPathRecord): boolean {
  return Boolean(storedRecord(OBJECT_COURSE, chapter_nid[0])?.title.includes("Pre-Assessment"));
}

/** The active learning path; nothing after telling why it can't be shown, and leaving. */
export function pathToShow(): LearningPathRecord | undefined {
  const path = CONTROLLER.getVariable("activeLearningPath");
  if (!path?.chapter_nid.length) {
    alert(NO_LEARNING_PATH);
    CONTROLLER.loadView("HomePage");
    return undefined;
  }
  if (!beginsWithTest(path) || getBatchStartDate(path).length > 0) return path;
  alert("No schedule");
  openHomeOrClose();
  return undefined;
}

/** Whether a start has come: Unix seconds, and what may follow after a comma. */
function isweekactive(start = ""): boolean {
  return Date.now() >= Number.parseInt(start, 10) * 1000;
}
