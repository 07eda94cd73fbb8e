import { switches } from "../../edition/switches";
import { OBJECT_SUPPORT_DOCS, RESOURCE_TYPE_ASSESSMENT } from "../../edition/words";
import { getSupportDocsForChapter } from "../../services/catalog/modules";
import { viewedItems } from "../../services/files/history";
import { isTemporary, storedAttempts } from "../../services/quiz/attempt-calls";
import type { SeenItem } from "../../widgets/workout-row";
import { type CourseModule, withSeenState } from "./workouts";

/** One step of the path. */
interface PathNode extends SeenItem {
  /** Module that it belongs to. */
  chapterid: string;
  /** "W1" for the first one, at the bottom. */
  name: string;
  side: "left" | "right";
  /** The ring around it, in per cent. */
  done: number;
  /** The first that isn't completed. */
  isNext: boolean;
  /** Set on documents that accompany the workouts. */
  supportdocs?: typeof OBJECT_SUPPORT_DOCS;
  /** Of a test that was taken: "attempted" until the portal has the last attempt. */
  quiz_result?: "attempted" | "submitted";
  /** Of a submitted test: three, true for each that was earned. */
  stars?: boolean[];
}

type Step = SeenItem & Pick<PathNode, "chapterid" | "supportdocs">;

/** The path through all workouts of a sub-skill, from one side to the other and upwards, and then its documents. */
export function workoutPosition(module: CourseModule[]): PathNode[] {
  const workouts: Step[] = module.flatMap(({ nid, workout }) => workout.map((item) => ({ ...item, chapterid: nid })));
  const steps = [...workouts, ...(switches.SHOW_BONUS_WORKOUTS === "true" ? getBonusWorkouts(module) : [])];
  const next = steps.findIndex(({ seen }) => seen !== "completed");
  return steps.map((step, index) => ({
    ...step,
    isNext: index === next,
    name: `W${index + 1}`,
    side: index % 2 === 0 ? "left" : "right",
    done: { false: 0, inprogress: 50, completed: 100 }[step.seen],
    ...(step.type === RESOURCE_TYPE_ASSESSMENT && resultOf(step.url ?? "")),
  }));
}

function getBonusWorkouts(module: CourseModule[]): Step[] {
  return module.flatMap(({ nid: chapterid }) => {
    const history = viewedItems(chapterid, "chapter", OBJECT_SUPPORT_DOCS);
    const documents = withSeenState(getSupportDocsForChapter(chapterid).supportdocs, history);
    return documents.map((item) => ({ ...item, chapterid, supportdocs: OBJECT_SUPPORT_DOCS }));
  });
}

/** Whether a test is with the portal shows its last attempt; the stars are those of the first. */
function resultOf(activity: string): Pick<PathNode, "quiz_result" | "stars"> {
  const attempts = storedAttempts(activity);
  const [first, last] = [attempts[0], attempts.at(-1)];
  if (!first || !last) return {};
  if (isTemporary(last.result_id)) return { quiz_result: "attempted" };
  return { quiz_result: "submitted", stars: starsFor(Number(first.score) || 0) };
}

/** `score` in per cent. Any score above 0 earns a star. */
function starsFor(score: number): boolean[] {
  return [score > 0, score > 59, score > 79];
}
