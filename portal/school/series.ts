/*
 * Makes the tests that stand outside the lessons, and sample results for two of them. Questions
 * wait in three pools as functions; a test is made from a pool and then given its id. The series
 * function returns the tests together with collections that name them by id. The sittings are
 * written as short strings whose entries follow the order of a pool, six for the Spring Test and
 * five for the Autumn Test, so a pool and its strings must change together.
 */
import type { Day } from "./contests";
import { MATHS, SCIENCE } from "./groups";
import { choose, practice, test, trueOrFalse } from "./lesson";
import type { Activity, Question, User } from "./types";

/** Tests that students take side by side, outside the lessons, and that are reported on together. */
export interface Series {
  nid: string;
  title: string;
  /** The key by which links name it. */
  ranking: string;
  /** The product that it comes with; without one it is a sample. */
  product?: string;
  groups: string[];
  /** Ids of activities. */
  tests: string[];
}

/**
 * A question that still lacks its id. This lets one pool serve several tests without two questions
 * sharing an id, which a ready-made question would cause.
 */
type Asked = (nid: string) => Question;

/** Files a question under a skill's id, a topic and a level. */
const about =
  (subject: string, topic: string, level: 1 | 2 | 3, asked: Asked): Asked =>
  (nid) => ({ ...asked(nid), filed: { subject, topic, level } });

/**
 * These must equal the ids that school() gives to the Maths and Science skills.
 */
const [MATHS_SKILL, SCIENCE_SKILL] = ["71", "72"];
/**
 * Spread into the questions of level 3 in the two longer pools, so that they stay worth the same.
 */
const hard = { marks: 3, penalty: 1 };

/**
 * Six questions worth 2, 2, 3, 2, 2 and 3 marks, 14 in all. Their order matters, because the
 * Spring sittings refer to them by position.
 */
const mixed: Asked[] = [
  about(
    MATHS_SKILL,
    "angles",
    1,
    choose("How many degrees has a right angle?", ["45", "*90", "180"], {
      marks: 2,
      why: "A right angle is a quarter of a full turn: 360 ÷ 4 = 90.",
      spanish: { body: "¿Cuántos grados tiene un ángulo recto?", answers: ["45", "90", "180"] },
    }),
  ),
  about(
    MATHS_SKILL,
    "angles",
    2,
    choose(
      "Mia draws a triangle on the school yard with chalk. She measures two of its corners and finds 50 degrees and 60 degrees. Then it starts to rain. How large is the third corner?",
      ["60", "*70", "80"],
      { marks: 2, penalty: 1, why: "The corners of a triangle add up to 180 degrees: 180 − 50 − 60 = 70." },
    ),
  ),
  about(
    MATHS_SKILL,
    "fractions",
    3,
    choose("What is three quarters of 48?", ["12", "32", "*36"], {
      ...hard,
      why: "A quarter is 12, and three of them are 36.",
    }),
  ),
  about(
    SCIENCE_SKILL,
    "water",
    1,
    trueOrFalse("Clouds are made of tiny drops of water.", true, {
      marks: 2,
      why: "Vapour cools down high up and turns into drops.",
    }),
  ),
  about(
    SCIENCE_SKILL,
    "plants",
    2,
    choose("Which gas do leaves take in to make food?", ["Oxygen", "*Carbon dioxide", "Helium"], {
      marks: 2,
      penalty: 1,
      why: "With sunlight and water they turn it into sugar.",
    }),
  ),
  about(
    SCIENCE_SKILL,
    "plants",
    3,
    choose("Through what does water leave a plant?", ["Its roots", "*Pores in its leaves", "Its seeds"], {
      ...hard,
      why: "Leaves breathe out vapour through tiny pores.",
    }),
  ),
];

/**
 * Five questions worth 2, 2, 3, 2 and 2 marks, 11 in all. The Autumn sittings refer to them by
 * position.
 */
const earlier: Asked[] = [
  about(
    MATHS_SKILL,
    "numbers",
    1,
    choose("9 × 7 = ?", ["56", "*63", "72"], { marks: 2, why: "Ten sevens are 70, and one seven less is 63." }),
  ),
  about(
    MATHS_SKILL,
    "numbers",
    2,
    choose("Which of these is a prime number?", ["21", "*23", "27"], {
      marks: 2,
      penalty: 1,
      why: "21 and 27 can both be divided by 3.",
    }),
  ),
  about(
    MATHS_SKILL,
    "shapes",
    3,
    choose("A square has an area of 49 cm². How long is the way around it?", ["14 cm", "*28 cm", "49 cm"], {
      ...hard,
      why: "Each side is 7 cm long, and there are four.",
    }),
  ),
  about(
    SCIENCE_SKILL,
    "the Earth",
    1,
    trueOrFalse("The Earth turns once in about 24 hours.", true, {
      marks: 2,
      why: "That is what gives us day and night.",
    }),
  ),
  about(
    SCIENCE_SKILL,
    "water",
    2,
    choose("What happens to a puddle in the sun?", ["It condenses", "*It evaporates", "It melts"], {
      marks: 2,
      penalty: 1,
      why: "Warm water rises into the air as vapour.",
    }),
  ),
];

const quick: Asked[] = [
  about(MATHS_SKILL, "numbers", 1, choose("What is double 35?", ["60", "*70", "75"])),
  about(SCIENCE_SKILL, "water", 1, trueOrFalse("Ice is frozen water.", true)),
];

/**
 * Named because the sittings below need the same ids as the tests, both for the attempt and for
 * its questions.
 */
const [SPRING, AUTUMN] = ["190210", "190220"];

export function series(day: Day): { collections: Series[]; tests: Activity[] } {
  // Takes days from now, negative for the past: open(-2, 12) began two days ago and closes in
  // twelve. The record holds times and numbers as strings, hence String().
  const open = (from: number, to: number): Partial<Activity> => ({
    quiz_always: "0",
    quiz_open: String(day(from)),
    quiz_close: String(day(to)),
    takes: "1",
    pass_result_template: "<p>Well done!</p><p>You got @score of @max_score marks.</p>",
    fail_result_template: "<p>Good try!</p><p>The question list shows how each answer is found.</p>",
  });
  // Closes in four days but shows results in six, so there are two days in which the test is over
  // and its results are not yet out.
  const unpublished = { ...open(-1, 4), show_results: String(day(6)) };
  // Covers the states a test can be in today: Spring, the Cup and the Final are open, Summer opens
  // in 30 days, and Autumn, Catch-up and Welcome have closed. Moving a window can put a sitting
  // below outside it.
  const term = [
    test("Spring Test", 20, mixed, open(-2, 12))(SPRING),
    test("Autumn Test", 15, earlier, open(-30, -9))(AUTUMN),
    test("Class Cup", 5, quick, { ...unpublished, show_basic_user_stats: "1" })("190230"),
    test("School Final", 5, quick, unpublished)("190240"),
    test("Summer Test", 90, mixed, open(30, 44))("190250"),
    test("Catch-up Test", 10, quick, { ...open(-20, -6), attempt_expired_quiz: "1" })("190260"),
    test("Welcome Test", 10, quick, open(-60, -50))("190270"),
  ];
  // These get no window from open(), so neither dates nor the single take are set on them here.
  const samples = [practice("Warm-up", quick)("190280"), test("Try a Timed Test", 5, earlier)("190290")];
  const ids = (tests: Activity[]) => tests.map(({ nid }) => nid);
  return {
    collections: [
      {
        nid: "190201",
        title: "Term Tests",
        ranking: "1",
        product: "Tarrow Advantage",
        groups: [MATHS, SCIENCE],
        tests: ids(term),
      },
      { nid: "190202", title: "Get Ready", ranking: "2", groups: [MATHS], tests: ids(samples) },
    ],
    tests: [...term, ...samples],
  };
}

/** One letter and the seconds for each question: r is right, w is wrong, s is skipped. */
function sitting(nid: string, time_start: number, answers: string): User["attempts"][number] {
  // Entries must be parted by exactly one space; a second one would add an empty entry and shift
  // the positions after it.
  const given = answers.split(" ");
  const seconds = given.map((answer) => Number(answer.slice(1)));
  // Builds question ids from the test's id, a zero and the position counted from 1: the third
  // question of 190220 is 19022003. They have to match the ids that the test gives its questions.
  const marked = (letter: string) =>
    given.flatMap((answer, at) => (answer.startsWith(letter) ? `${nid}0${at + 1}` : []));
  // The end is the start plus the time spent on all questions, without pauses between them.
  const time_end = seconds.reduce((time, more) => time + more, time_start);
  // Right answers are not listed; a question is right when it is in neither the wrong nor the
  // skipped list.
  return { nid, time_start, time_end, wrong: marked("w"), skipped: marked("s"), seconds };
}

export function rosasSitting(day: Day): User["attempts"][number] {
  // Ten days ago lies inside the Autumn window, which ran from 30 to 9 days ago. The sitting lasts
  // 14 + 38 + 72 + 11 + 25 = 160 seconds, with question 3 wrong and question 5 skipped.
  return sitting(AUTUMN, day(-10), "r14 r38 w72 r11 s25");
}

/** Those whom a result is compared with. */
export function classmates(day: Day): { uid: string; name: string[]; attempts: User["attempts"] }[] {
  // Each row holds a name, the six Spring answers and the five Autumn answers, in that order.
  const sittings = [
    ["Lena Fischer", "r12 r41 r55 r9 w30 r47", "r9 r25 r61 r8 w20"],
    ["Omar Haddad", "r18 w66 r49 r14 r22 s8", "r16 w44 r80 r12 r27"],
    ["Yuki Mori", "r10 r35 w70 r12 w41 w38", "r11 r31 s15 r9 r33"],
    ["Pablo Ortega", "w25 r58 s12 r20 r36 w52", "w28 w52 w64 r19 r40"],
    ["Nia Okafor", "r15 r47 r62 w17 s6 s5", "r13 r29 r58 r10 r24"],
  ];
  // Ids run from 190001 to 190005 by row, so reordering the rows gives the classmates other ids.
  // The attempts go from old to new, Autumn before Spring, although the rows have them the other
  // way round. Eleven days ago and one day ago both fall inside the windows of their tests.
  return sittings.map(([name = "", spring = "", autumn = ""], at) => ({
    uid: String(190001 + at),
    name: name.split(" "),
    attempts: [sitting(AUTUMN, day(-11), autumn), sitting(SPRING, day(-1), spring)],
  }));
}
