/*
 * Builds three workouts from one pool of questions: a practice, a test with the number 15 and a
 * video with breaks. The pool is handed whole to both the practice and the test, so a question
 * added to it appears in both. The video takes just the angles question from it and asks four of
 * its own. Its breaks run in rising order from at(6) to at(39), inside its 42 seconds. The
 * finished list is spread into the free practice lesson, between that lesson's own workouts and
 * the item kinds.
 */
import { essay, fromList, grid, pairs, sequence, short } from "./asking";
import { assessment, at, choose, ENGLISH, practice, questionBreak, SPANISH, test, trueOrFalse, video } from "./lesson";

/**
 * Kept outside the pool because the third video break asks it too, so a change of wording shows in
 * three places. Each key stands beside its right partner, and the sizes double from line to line:
 * 90, 180, 360.
 */
const angles = pairs(
  "Match each angle with its size.",
  { "Right angle": "90°", "Straight angle": "180°", "Full turn": "360°" },
  {
    hint: "A right angle is a quarter of a full turn.",
    why: "Two right angles make a straight one, and four a full turn.",
  },
);

/**
 * The list is written in the right order, as the instruction asks for the smallest on top: 0.125,
 * 0.25, 0.5, 0.75. Reordering the lines here would change what counts as correct.
 */
const fractions = sequence(
  "Put the fractions in order, the smallest at the top.",
  ["One eighth", "One quarter", "One half", "Three quarters"],
  { hint: "Think of slices of the same pizza.", why: "In eighths they are 1, 2, 4 and 6." },
);

/** One of each kind, and each way to give a short answer. */
const everyKind = [
  angles,
  fractions,
  grid(
    "matrix",
    "Tick all that is true of each shape.",
    { Square: ["Equal sides", "Right angles"], Rhombus: ["Equal sides"], Circle: ["No corners"] },
    { hint: "One shape needs two ticks.", why: "A square is a rhombus whose angles are all right angles." },
  ),
  grid(
    "multimatching",
    "Which numbers divide these without a remainder?",
    { Six: ["2", "3"], Ten: ["2", "5"], Fifteen: ["3", "5"] },
    { hint: "Each line needs two ticks.", why: "6 = 2 × 3, 10 = 2 × 5 and 15 = 3 × 5." },
  ),
  short("exact", "Write nine in Roman numerals, with capital letters.", "IX", { hint: "It is one before ten, X." }),
  short("anyCase", "What is a shape with six sides called? Write one word.", "hexagon", {
    hint: "Bees build them. It begins with h.",
  }),
  short(
    "range",
    "How many days has a week?",
    "07",
    { hint: "Count from Monday to Sunday." },
    { answer_range_start: "5", answer_range_end: "15" },
  ),
  fromList("Which shape has three corners?", "Triangle", ["Circle", "Triangle", "Square"], {
    hint: "Its name begins like tricycle.",
    spanish: {
      body: "¿Qué figura tiene tres esquinas?",
      answers: ["Círculo", "Triángulo", "Cuadrado"],
      hint: "Su nombre empieza como triciclo.",
    },
  }),
  short("digits", "What is 100 − 53?", "47", { hint: "Take away 50, then 3." }, { answer_range_end: "99" }),
  short("keypad", "It is 2 °C, and it gets 7.5 degrees colder. How many °C is it now?", "-5.5", {
    hint: "The first 2 degrees bring you to zero.",
    why: "2 − 7.5 = −5.5.",
  }),
  short("byHand", "Name something at home that has a right angle.", "", {}, { max_characters: "40" }),
  essay("Explain to a friend why a triangle can't have two right angles.", 20, {
    marks: 2,
    why: "Two right angles make 180° already, so nothing is left for the third.",
  }),
];

/**
 * Shared by the practice and the test; the video gets no such list. The ids are those that the
 * school lists as its languages. In the pool, the question about three corners is the one with a
 * Spanish text, and its Spanish answers stand in the same order as the English ones, so that the
 * second is the triangle in both.
 */
const language = [ENGLISH, SPANISH];

/** Workouts in which a student meets every kind of question. */
export const questionKinds = [
  assessment(
    practice("Match, sort and write", everyKind, {
      language,
      repeat_until_correct: "1",
      description: "Questions of every kind, with a hint when you need one.",
    }),
  ),
  assessment(
    test("Mixed bag test", 15, everyKind, { language, description: "Every kind of question, against the clock." }),
  ),
  video({
    title: "Triangles: watch and think",
    description: "Tear off the corners of a triangle, and see what they make.",
    name: "triangle",
    seconds: 42,
    breaks: [
      questionBreak(
        at(6),
        choose("Which of these does every triangle have?", ["*Three sides", "A right angle", "*Three corners"]),
      ),
      questionBreak(at(17), short("byHand", "What do you think the three corners will make?", "")),
      questionBreak(at(24), angles),
      questionBreak(at(33), trueOrFalse("The angles of a larger triangle add up to more.", false)),
      questionBreak(
        at(39),
        sequence("Put the steps in order.", ["Draw a triangle", "Tear off its corners", "Lay them side by side"]),
      ),
    ],
  }),
];
