import { COMMON, FREEMIUM } from "./groups";
import { documentKinds, itemKinds } from "./item-kinds";
import { assessment, choose, type Lesson, lesson, practice, sheet, trueOrFalse, video } from "./lesson";
import { questionKinds } from "./question-kinds";

/** Free for everybody who has the group: the app lists its module as "Practice Workouts". */
export const freePractice: Lesson = lesson("1402", {
  title: "Free Practice",
  description: "A little of everything, whenever you like.",
  picture: "fractions",
  group: [FREEMIUM],
  free: true,
  workouts: [
    video({ title: "Fair shares", description: "Cut a pizza into equal parts.", name: "fractions", seconds: 40 }),
    assessment(
      practice("Halves and quarters", [
        choose("What is one half of 24?", ["6", "*12", "48"], { why: "12 + 12 = 24." }),
        trueOrFalse("Two quarters are as much as one half.", true, { why: "Half of a half is a quarter." }),
      ]),
    ),
    sheet("halves", 1, "Who eats more?", "One half or two quarters: find out."),
    ...questionKinds,
    ...itemKinds,
  ],
  worksheets: documentKinds,
});

/** Practice for the whole school, without a clock. */
export const brainTeasers: Lesson = lesson("1403", {
  title: "Brain Teasers",
  description: "Warm up for the next Olympiad.",
  picture: "quiz",
  group: [COMMON],
  free: true,
  workouts: [
    assessment(
      practice("Number riddles", [
        choose("I am odd. Double me and you get 14. Who am I?", ["5", "*7", "9"], { why: "7 + 7 = 14." }),
        choose("What comes next? 2, 4, 8, 16, …", ["18", "24", "*32"], { why: "Each is twice the one before." }),
      ]),
    ),
  ],
});
