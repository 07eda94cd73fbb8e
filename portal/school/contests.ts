/*
 * Builds two lessons for the common group, one of olympiads and one of games, whose opening days
 * move along with the present day. Each activity is made from questions and rules, and
 * `assessment` makes it a workout of its lesson. The time window is spread into the rules of each
 * one, so dates are changed there and not on the lesson. In the lists of options, an asterisk
 * marks the right answer.
 */
import { game } from "./games";
import { COMMON } from "./groups";
import { assessment, choose, type Lesson, lesson, test, trueOrFalse } from "./lesson";

/** Moves a time by days from now: Unix seconds. */
export type Day = (days: number) => number;

/** Olympiads and games for the whole school, each open in its own days. */
export function contests(day: Day): Lesson[] {
  // `quiz_always` is "0" so that the two dates count. They are Unix seconds written as text:
  // open(-3, 11) began three days ago and closes in eleven. Fractions work too, as in open(2.5,
  // 9), which begins in two and a half days.
  const open = (from: number, to: number) => ({
    quiz_always: "0" as const,
    quiz_open: String(day(from)),
    quiz_close: String(day(to)),
  });
  // Set on both lessons. The games inside clear their own groups through `ofLesson`, because
  // `game` would otherwise limit them to the science group.
  const group = [COMMON];
  // A workout can be opened at any time, and its game is for whoever has the lesson.
  const ofLesson = { type: "practice_game", groups: undefined } as const;
  // The windows keep one olympiad open, one past and one to come, and one game open and one to
  // come; moving a date can lose one of these cases. `test` returns a function that waits for its
  // id, while `game` wants the id first, so the games are wrapped in arrows. `ofLesson` has to be
  // among the rules, which win over the defaults of `game`.
  return [
    lesson("61", {
      title: "Olympiads",
      description: "Hard nuts for quick heads.",
      picture: "olympiad",
      group,
      workouts: [
        assessment(
          test(
            "Spring Olympiad",
            10,
            [
              choose(
                "A snail climbs 3 m up a wall each day and slides back 2 m each night. The wall is 5 m high. On which day does it reach the top?",
                ["*Day 3", "Day 4", "Day 5"],
                { penalty: 1, marks: 3 },
              ),
              choose("How many squares of any size are there on a board of 2 by 2 squares?", ["4", "*5", "8"], {
                penalty: 1,
                marks: 3,
              }),
              trueOrFalse("Among 13 people, at least two have their birthday in the same month.", true, { marks: 2 }),
            ],
            {
              ...open(-3, 11),
              takes: "1",
              all_questions_mandatory: "1",
              description: "Three puzzles, one attempt. Wrong answers cost a mark.",
            },
          ),
        ),
        assessment(
          test(
            "Winter Olympiad",
            10,
            [choose("What comes next? 1, 4, 9, 16, …", ["20", "24", "*25", "32"], { marks: 3 })],
            { ...open(-90, -76), takes: "1", description: "The puzzles of last winter." },
          ),
        ),
        assessment(
          test(
            "Summer Olympiad",
            10,
            [
              choose("Half of a number is 3 more than a third of it. What is the number?", ["12", "*18", "24"], {
                marks: 3,
              }),
            ],
            { ...open(40, 54), takes: "1", description: "Opens when the holidays are near." },
          ),
        ),
      ],
    }),

    lesson("62", {
      title: "Games",
      description: "Play against your friends.",
      picture: "games",
      group,
      workouts: [
        assessment((nid) =>
          game(
            nid,
            "Lightning Maths",
            [
              choose("7 × 8 = ?", ["54", "*56", "63"]),
              choose("100 − 37 = ?", ["*63", "67", "73"]),
              choose("Half of 90 is …", ["40", "*45", "50"]),
              trueOrFalse("6 × 6 is more than 5 × 7.", true),
            ],
            { ...open(-1, 6), ...ofLesson, description: "Who is the fastest with numbers?" },
          ),
        ),
        assessment((nid) =>
          game(
            nid,
            "World Quiz",
            [
              choose("Which is the largest ocean?", ["The Atlantic", "The Indian Ocean", "*The Pacific"]),
              choose("How many continents are there?", ["5", "*7", "9"]),
              trueOrFalse("The Sahara is a desert.", true),
            ],
            { ...open(2.5, 9), ...ofLesson, quiz_template: "1", description: "Oceans, deserts and continents." },
          ),
        ),
      ],
    }),
  ];
}
