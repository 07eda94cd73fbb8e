/*
 * Defines a lesson of four quizzes and the record of a pupil who has taken them. The quizzes are
 * wrapped by assessment and passed to lesson, whose result holds them as activities with generated
 * ids. rosasMarketDays then matches those activities by position with ANSWERS and turns question
 * numbers into ids, so the order of quizzes and questions is part of the data.
 */
import { essay, grid, pairs, sequence, short } from "./asking";
import type { Day } from "./contests";
import { MATHS } from "./groups";
import { assessment, choose, lesson, practice, trueOrFalse } from "./lesson";
import type { User } from "./types";

/**
 * A star in front of an answer marks it as right, and a question may have two, as 10 + 5 + 5 and 4
 * × 5 do. ANSWERS points at these questions by number: its 2, 4 and 7 are the sums to 20, the
 * pears and the cake.
 */
const warmUp = practice("Market warm-up", [
  choose("An apple costs 3 coins. What do four apples cost?", ["7 coins", "* 12 coins", "16 coins"]),
  choose("Which of these make exactly 20 coins?", ["10 + 5 + 2", "* 10 + 5 + 5", "* 4 × 5"], {
    hint: "Two of them do.",
    why: "10 + 5 + 5 and 4 × 5 are 20; the first is only 17.",
  }),
  trueOrFalse("Half of 30 coins is 15 coins.", true),
  trueOrFalse("Three pears for 9 coins are cheaper than two pears for 4.", false, {
    why: "One pear costs 3 coins at the first stall and 2 at the second.",
  }),
  choose("You pay 13 coins with a note of 20. What do you get back?", ["* 7 coins", "8 coins", "17 coins"]),
  choose("Six friends share 24 plums. How many does each get?", ["3", "* 4", "6"]),
  choose("A cake is cut into four equal slices. What angle is at the tip of each?", ["45°", "* 90°", "180°"], {
    why: "A full turn has 360°, and a quarter of it 90°.",
    see: ["Video", "22101", 12],
  }),
]);

/**
 * The fruits are listed in their right order, and the grid names for each number what is true of
 * it: twelve is even but not below ten.
 */
const weighing = practice("Weigh and sort", [
  trueOrFalse("A kilogram has 1000 grams.", true),
  pairs("Match each weight with its grams.", {
    "Half a kilo": "500 g",
    "A quarter kilo": "250 g",
    "Two kilos": "2000 g",
  }),
  choose("Which is heaviest?", ["900 g", "* 1 kg", "Half a kilo"]),
  sequence("Put the fruit in order, the lightest at the top.", ["A cherry", "An apple", "A melon"]),
  grid("matrix", "Tick all that is true of each number.", { Six: ["Even", "Below ten"], Twelve: ["Even"] }),
]);

/**
 * Fifteen lists only "5" because twos cannot add up to an odd price. In the last question the
 * script's 2 matches the two gaps, and the starred answers follow their order: 16, then 4.
 */
const till = practice("At the till", [
  short("keypad", "Bread costs 2.5 coins. What do three loaves cost?", "7.5", { why: "3 × 2.5 = 7.5." }),
  short("anyCase", "What do we call twelve eggs? Write one word.", "dozen"),
  grid("multimatching", "With which coins alone can you pay these prices?", { Ten: ["2", "5"], Fifteen: ["5"] }),
  choose("Twice 8 is … and half of 8 is … <script>multichoiceStack('Gap ', 2)</script>", ["10", "* 16", "* 4", "6"]),
]);

const stall = practice("Your own stall", [
  choose("You buy a melon for 6 coins and sell it for 9. What do you earn?", ["* 3 coins", "9 coins", "15 coins"]),
  essay("How would you find out which of two offers is the better one?", 20),
]);

/** Four quizzes that Rosa has finished: a teacher finds wrong answers of every kind here. */
export const market = lesson("12010", {
  title: "Market Day",
  description: "Prices, weights and change: the maths of a morning at the market.",
  picture: "money",
  group: [MATHS],
  free: true,
  workouts: [warmUp, weighing, till, stall].map(assessment),
});

/**
 * Counted in days from the day function's zero, which puts these attempts before the others that
 * people.ts gives her.
 */
const FIRST_DAY = -12;

/** By quiz: the numbers of the questions that she got wrong, left out and has contested. */
const ANSWERS = [
  { wrong: [2, 4, 7], contested: [2] },
  { wrong: [2, 5], skipped: [4] },
  { wrong: [1, 3, 4], skipped: [2] },
  {},
];

/** Her attempts, one a day. */
export function rosasMarketDays(day: Day): User["attempts"] {
  return market.activities.map(({ nid, questions }, at) => {
    // Numbers count from 1, so 2 becomes questions[1].nid. A list left out gives an empty array; a
    // number beyond the last question throws.
    const ids = (numbers: number[] = []) => numbers.map((number) => questions[number - 1].nid);
    // ANSWERS needs an entry for each activity, even an empty one, or this destructuring fails.
    const { wrong, skipped, contested } = ANSWERS[at];
    // The four quizzes fall on days -12, -11, -10 and -9. Times are in seconds, so the 300 added
    // below makes each attempt five minutes long.
    const time_start = day(at + FIRST_DAY);
    return {
      nid,
      time_start,
      time_end: time_start + 300,
      wrong: ids(wrong),
      skipped: ids(skipped),
      contested: ids(contested),
    };
  });
}

/**
 * Takes the title from the lesson itself, so that renaming the lesson keeps the remark attached.
 * The reviewer is the teacher's uid in people.ts.
 */
export const marketRemark = {
  subskill: market.subskill.title,
  remark: "A good start, Rosa. Let's look at the weights together.",
  reviewer_uid: "9003",
};
