/*
 * Supplies the written assignments of the school, with dates that move along with the present day.
 * `assignments` turns offsets in days into Unix seconds through the `day` that it is given, so the
 * same entries stay open, closed or yet to begin whenever it is called. Most entries share the
 * group and sub-skill in `angles`.
 */
import type { Day } from "./contests";
import { MATHS, SCIENCE } from "./groups";

/** Written work that a teacher has set for a group in one sub-skill. Times are Unix seconds. */
export interface Assignment {
  nid: string;
  title: string;
  body: string;
  group: string;
  subskill: string;
  start: number;
  due: number;
  /** Until then it is still taken, though late. */
  end: number;
  /** What students have handed in, by their ids. */
  submitted?: Record<string, Submission>;
}

export interface Submission {
  answer: string;
  /**
   * Unix seconds. The sample is handed in at day(-4), one day before its work is due.
   */
  time: number;
}

export function assignments(day: Day): Assignment[] {
  const angles = { group: MATHS, subskill: "22" };
  // Late work is taken for two days after it is due: days(-9, -3) is due three days ago and ended
  // yesterday, while days(-2, 5) still runs until day(7).
  const days = (start: number, due: number) => ({ start: day(start), due: day(due), end: day(due + 2) });
  // The entries cover the states that work can be in: 170003 is closed and handed in, 170004 is
  // closed without an answer, 170005 starts in six days, and the others are open.
  return [
    {
      nid: "170001",
      title: "Mirrors at home",
      body: "Find three things at home whose halves mirror each other. Say where the mirror line runs in each.",
      group: MATHS,
      subskill: "1301",
      ...days(-3, 20),
    },
    {
      nid: "170002",
      title: "Angles in your room",
      body: "Find an acute, a right and an obtuse angle in your room. Tell where each one is, and guess its size.",
      ...angles,
      ...days(-2, 5),
    },
    {
      nid: "170003",
      title: "The hands of a clock",
      body: "At which full hours do the hands of a clock make a right angle? Explain why.",
      ...angles,
      ...days(-9, -3),
      submitted: { "9001": { answer: "At three and at nine, because three hours are a quarter turn.", time: day(-4) } },
    },
    {
      nid: "170004",
      title: "Turns on your way to school",
      body: "Describe your way to school with quarter turns and half turns.",
      ...angles,
      ...days(-20, -12),
    },
    {
      nid: "170005",
      title: "Design a ramp",
      body: "Plan a ramp for a toy car. Which angle do you choose, and why?",
      ...angles,
      ...days(6, 13),
    },
    {
      nid: "170006",
      title: "A puddle’s diary",
      body: "Watch a puddle, or a saucer of water, for three days. Write down what happens to the water.",
      group: SCIENCE,
      subskill: "51",
      ...days(-1, 7),
    },
  ];
}
