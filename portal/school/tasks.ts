/*
 * Makes the sample tasks, with all times counted from the `day` function that the caller hands in,
 * so that the same tasks are running, over or still to come whenever the list is built. Small
 * helpers supply the parts that entries share: group and sub-skill, the two bounds, and the mark
 * of a student who has finished. Ids are added last, from the place in the list.
 */
import type { Day } from "./contests";
import { MATHS, SCIENCE } from "./groups";

/** Work that a teacher has set for a group in one sub-skill: a workout to open, or an activity. */
export interface Task {
  /**
   * Given by `tasks` from the place in its list, not written by hand.
   */
  nid: string;
  title: string;
  /**
   * Id of a content group, here always the one that the sub-skill belongs to.
   */
  group: string;
  /**
   * Id of the sub-skill that holds the workout or activity below.
   */
  subskill: string;
  /**
   * Each task in the list has either this or `activity`. The type allows both or neither, so the
   * compiler won't notice a slip.
   */
  workout?: string;
  /**
   * Id of the quiz itself, not of the workout around it: "221030" belongs to the third workout of
   * "22".
   */
  activity?: string;
  /** Unix seconds. */
  start: number;
  /**
   * Unix seconds as well, and later than `start` in each task of the list.
   */
  end: number;
  /** When students have done it, by their ids. */
  done?: Record<string, number>;
}

/**
 * `day` takes a number of days, negative for the past, and gives Unix seconds. The spans cover the
 * cases that a student can meet: running (-1 to 2), over and done (-8 to -2, done at -5), over and
 * not done (-20 to -14), and not yet begun (9 to 12).
 */
export function tasks(day: Day): Task[] {
  // Spread into an entry, this sets group and sub-skill together, so that the two can't drift
  // apart.
  const angles = { group: MATHS, subskill: "22" };
  const water = { group: SCIENCE, subskill: "51" };
  // Turns two offsets into the bounds of a task: days(-1, 2) starts one day back and ends two days
  // ahead.
  const days = (from: number, to: number) => ({ start: day(from), end: day(to) });
  // Here `days` is a plain number that hides the helper above. The key is the student's user id,
  // and each offset used lies between the start and end of its task.
  const byRosa = (days: number) => ({ done: { "9001": day(days) } });
  // Without `nid` in the type, an entry that brings its own id is refused; otherwise it would win
  // over the number given below.
  const list: Omit<Task, "nid">[] = [
    { title: "Watch the angle video once more", ...angles, workout: "22101", ...days(-1, 2) },
    { title: "Read how to use a protractor", ...angles, workout: "22102", ...days(-2, 4) },
    { title: "Name the angles before Tuesday", ...angles, activity: "221030", ...days(-1, 6) },
    { title: "Meet your first angle", ...angles, workout: "22101", ...days(-8, -2), ...byRosa(-5) },
    { title: "Build your own angle", ...angles, workout: "22104", ...days(-7, -1), ...byRosa(-4) },
    { title: "A first try at naming angles", ...angles, activity: "221030", ...days(-7, -3), ...byRosa(-4) },
    { title: "A look ahead at angles", ...angles, workout: "22101", ...days(-20, -14) },
    { title: "Hunt for angles at home", ...angles, workout: "22105", ...days(-12, -6) },
    { title: "Warm up with a quiz", ...angles, activity: "221060", ...days(-12, -6) },
    { title: "Angles again, before the test", ...angles, workout: "22101", ...days(9, 12) },
    { title: "Measure five angles", ...angles, workout: "22105", ...days(5, 10) },
    { title: "Show what you know", ...angles, activity: "221060", ...days(7, 14) },
    { title: "Follow a drop of water", ...water, workout: "51101", ...days(-2, 5) },
    { title: "Answer the questions on rain", ...water, activity: "511020", ...days(-2, 5) },
  ];
  // The first task gets "190101" and the last of the fourteen "190114". Add new tasks at the end:
  // one put in between changes the ids of all that follow.
  return list.map((task, at) => ({ nid: String(190101 + at), ...task }));
}
