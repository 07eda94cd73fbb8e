import type { WorkoutRecord } from "../../core/records";
import { OBJECT_SUPPORT_DOCS } from "../../edition/words";
import type { Id, Numeric } from "../../host/contract";
import { isStreamed } from "../../services/files/kinds";
import type { PlaybackSource } from "../../services/files/playback";

/** What the "Resource" screen is opened with: an item and where it was chosen. */
export interface ResourceOpenParams {
  resourceid: Id;
  /** Store type of the item; "workout" when absent. "Flash" marks an activity behind an address. */
  type?: string;
  /** Skill, group and module; where the item stands for the student when absent. */
  catid?: Id;
  groupid?: Id;
  chapterid?: Id;
  courseid?: Id;
  /** Where the item is shown from, when that is known already. */
  respath?: PlaybackSource;

  /** The item shows a question's solution above the quiz, from this second or page on. */
  solution_embed?: boolean;
  solutionDuration?: number | string;

  /** "true": opened from a note, at the `duration` that the note shows ("05:30m"). */
  notes?: string;
  /** Start at `duration` seconds. */
  bookmark?: boolean;
  duration?: number | string;
  /** "false": this opening isn't recorded. */
  updateVideoViewHistory?: string;

  /** "task": opened from a list of tasks; the task is done by opening it while its status is 0. */
  mode?: "notes" | "task";
  taskid?: Id;
  task_status?: Numeric;
  /** Of a collection of tests: the activity to take. */
  quizid?: Id;
}

/** What a neighbour opens with. A source, a place to begin at, a task and a test belong to the item that is left. */
export function paramsOfNeighbour(item: WorkoutRecord, params: ResourceOpenParams): ResourceOpenParams {
  const left = { respath: undefined, notes: undefined, bookmark: undefined, taskid: undefined, quizid: undefined };
  // As when it is chosen in the list of documents.
  const isUncounted = params.type === OBJECT_SUPPORT_DOCS && isStreamed(item);
  return { ...params, ...left, resourceid: item.nid, updateVideoViewHistory: isUncounted ? "false" : undefined };
}

declare module "../../core/state" {
  interface State {
    /** What the resource screen was opened with. */
    RESOURCE_PARAMS?: ResourceOpenParams;
  }
}

declare module "../../core/blackboard" {
  interface Blackboard {
    /** An item that was downloaded by itself: it is shown without its module and its menu. */
    downloadTaggedContent: object | string;
  }
}
