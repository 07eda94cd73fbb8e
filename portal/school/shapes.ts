/*
 * Builds the maths course on shapes when the module loads: a level test, four lessons and a
 * closing level test, in the order of the array. Each lesson gets only its own id, and its
 * workouts are numbered by their place: in "22" the video comes first and is "22101", the
 * protractor sheet second and "22102". The `see` entries here and the tasks in tasks.ts name
 * workouts by these numbers, so a workout put in or moved shifts the ones behind it and sends
 * those references elsewhere. A star in front of an option marks a right answer, and a question
 * that asks for all of them has several.
 */
import { MATHS } from "./groups";
import {
  assessment,
  at,
  atEnd,
  choose,
  type Lesson,
  lesson,
  levelTest,
  note,
  practice,
  quickQuestion,
  quizBreak,
  reading,
  sheet,
  test,
  trueOrFalse,
  video,
  webPage,
} from "./lesson";

/**
 * Both level tests and all four lessons take this one array, so the whole course changes its group
 * here. It has to agree with tasks.ts, which sets work for sub-skill "22" under the same MATHS.
 * The entries share the array itself, so build a new one for a lesson that needs other groups
 * rather than pushing into this one. The third value of a `see` entry further down is a second or
 * a page: ["Video", "22101", 11] leads to second 11 of the angle video, where its index has "The
 * right angle", and ["Document", "23104", 1] to page 1 of the fourth workout of "23".
 */
const group = [MATHS];

/** The first module: angles, triangles and what shapes measure. */
export const shapes: Lesson[] = [
  levelTest("21", "Pre-Assessment 1", "What do you know about shapes already?", group, [
    choose("Which of these shapes has exactly three sides?", ["A square", "*A triangle", "A circle", "A pentagon"]),
    choose("What do we call the corner of a square?", ["An acute angle", "*A right angle", "An obtuse angle"], {
      picture: "square",
    }),
    choose("How many degrees are there in a full turn?", ["90", "180", "*360", "100"]),
    trueOrFalse("A rectangle has four right angles.", true),
    choose("A garden is 6 m long and 4 m wide. How long is the fence around it?", ["10 m", "*20 m", "24 m", "12 m"]),
    choose("Which of these capital letters have a line of symmetry? Choose all of them.", ["*A", "F", "*M", "G"]),
  ]),

  lesson("22", {
    title: "Angles and Turns",
    description: "Find out what an angle is, name it and measure it.",
    picture: "angles",
    group,
    books: [sheet("words", 4, "Maths words", "A little book to look things up.")],
    workouts: [
      video({
        title: "What is an angle?",
        description: "Turn by turn: right, acute, obtuse and straight angles.",
        name: "angles",
        seconds: 43,
        index: [
          [0, "What is an angle?"],
          [5, "Degrees"],
          [11, "The right angle"],
          [19, "Acute angles"],
          [26, "Obtuse angles"],
          [31, "The straight angle"],
          [37, "Look around"],
        ],
      }),
      sheet("protractor", 1, "How to use a protractor", "Measure any angle in three steps."),
      assessment(
        practice("Name the angle", [
          choose(
            "The hands of a clock show three o'clock. What kind of angle do they make?",
            ["An acute angle", "*A right angle", "An obtuse angle"],
            {
              picture: "clock-three",
              hint: "Think of the corner of a book.",
              why: "From 12 to 3 is a quarter of the clock face, and a quarter turn is a right angle.",
            },
          ),
          choose("An angle measures 35 degrees. What kind of angle is it?", ["*Acute", "Right", "Obtuse", "Straight"], {
            hint: "Is it smaller or larger than 90 degrees?",
            why: "Every angle smaller than 90 degrees is acute.",
          }),
          choose("Which of these angles are obtuse? Choose all of them.", ["45°", "*120°", "90°", "*175°"], {
            hint: "Obtuse angles lie between a right angle and a straight line.",
            why: "120° and 175° are both larger than 90° and smaller than 180°.",
            marks: 2,
          }),
          trueOrFalse("Half a turn measures 180 degrees.", true, {
            hint: "A full turn measures 360 degrees.",
            why: "Half of 360 is 180. Half a turn makes a straight line.",
          }),
          choose(
            "You look north and make a quarter turn to the right. Where do you look now?",
            ["South", "West", "*East"],
            {
              hint: "Stand up and try it. The sun rises there.",
              see: ["Video", "22101", 11],
            },
          ),
        ]),
      ),
      sheet("turner", 1, "Turn it yourself", "Build an angle that you can open and close."),
      sheet("angles", 2, "Angles at home", "Find and measure angles in your own room."),
      assessment(
        test(
          "Angles test",
          5,
          [
            choose("How many degrees does a right angle measure?", ["45", "*90", "180", "60"]),
            trueOrFalse("An acute angle is larger than a right angle.", false),
            choose("Two angles lie side by side on a straight line. One measures 110°. How large is the other?", [
              "*70°",
              "80°",
              "110°",
              "250°",
            ]),
            choose("What time makes a straight angle between the hands of a clock?", [
              "3:00",
              "*6:00",
              "9:00",
              "12:00",
            ]),
            choose("A door opens from closed to fully open against the wall. About how far does it turn?", [
              "20°",
              "*180°",
              "360°",
            ]),
          ],
          { takes: "3" },
        ),
      ),
    ],
  }),

  lesson("23", {
    title: "Triangles",
    description: "Three sides, three corners and one surprising rule.",
    picture: "triangles",
    group,
    worksheets: [sheet("angles", 2, "Angles at home", "Find and measure angles in your own room.")],
    workouts: [
      video({
        title: "The three corners of a triangle",
        description: "Tear off the corners and see what they make together.",
        name: "triangle",
        seconds: 42,
        breaks: [
          quizBreak(
            at(25),
            quickQuestion([
              trueOrFalse("A triangle can have two right angles.", false, {
                hint: "Try to draw one.",
                why: "The two sides would run side by side and never meet.",
              }),
            ]),
          ),
          note(
            atEnd,
            "<h2>Try it with paper</h2><p>Cut out a triangle, tear off its corners and lay them side by side. Does it work for every triangle?</p>",
          ),
        ],
      }),
      assessment(
        practice("Find the missing angle", [
          choose(
            "Two angles of a triangle measure 50° and 60°. How large is the third?",
            ["60°", "*70°", "80°", "110°"],
            {
              hint: "All three together make 180°.",
              why: "50 + 60 = 110, and 180 − 110 = 70.",
            },
          ),
          choose("All three sides of a triangle are equally long. How large is each angle?", ["45°", "*60°", "90°"], {
            hint: "Share 180° fairly between three corners.",
            why: "180 ÷ 3 = 60.",
          }),
          trueOrFalse("A triangle with sides of 3 cm, 4 cm and 20 cm can be drawn.", false, {
            hint: "Lay three sticks of these lengths on the table in your mind.",
            why: "The two short sides together are only 7 cm long. They can't reach both ends of the long side.",
          }),
        ]),
      ),
      sheet("string", 1, "Pull a triangle", "Make one of string with two friends and watch its corners."),
      sheet("names", 1, "What triangles are called", "Every triangle has a name, and some have two."),
      assessment(
        practice(
          "Which triangle is it?",
          [
            choose(
              "A triangle has sides of 5 cm, 5 cm and 8 cm. What is it called?",
              ["Equilateral", "*Isosceles", "Scalene"],
              {
                hint: "How many sides are equally long?",
                why: "Two equal sides make a triangle isosceles.",
              },
            ),
            choose(
              "The angles of a triangle are 90°, 45° and 45°. Which names fit? Choose all of them.",
              ["*Right", "Obtuse", "*Isosceles", "Equilateral"],
              {
                hint: "Equal angles mean equal sides.",
                why: "It has a right angle, and two equal angles with two equal sides.",
                see: ["Video", "23101", 14],
                marks: 2,
              },
            ),
            trueOrFalse("Every equilateral triangle is acute.", true, {
              hint: "How large are its angles?",
              why: "All its angles measure 60°, and that is less than a right angle.",
              see: ["Document", "23104", 1],
            }),
          ],
          { repeat_until_correct: "1" },
        ),
      ),
      sheet("triangles", 2, "Triangles to cut out", "Build triangles from paper strips and sort them."),
      sheet("bridges", 1, "Why bridges love triangles", "Sticks, corners and a secret of strong things."),
      assessment(
        test("Triangles test", 5, [
          choose("What do the three angles of a triangle make together?", ["90°", "*180°", "360°"]),
          choose("Two angles measure 35° and 45°. How large is the third?", ["80°", "90°", "*100°", "180°"]),
          trueOrFalse("A triangle can have two obtuse angles.", false),
          choose("Which three sticks can make a triangle?", [
            "2 cm, 3 cm, 9 cm",
            "*5 cm, 6 cm, 9 cm",
            "1 cm, 4 cm, 6 cm",
          ]),
        ]),
      ),
    ],
  }),

  lesson("24", {
    title: "Area and Perimeter",
    description: "Measure around a shape, and measure what is inside.",
    picture: "area",
    group,
    workouts: [
      sheet("garden", 1, "Around and inside", "Two ways to measure a garden."),
      assessment(
        practice("Fences and gardens", [
          choose("A square has sides of 4 cm. What is its perimeter?", ["8 cm", "*16 cm", "12 cm", "20 cm"], {
            hint: "Walk around it: how many sides do you pass?",
            why: "Four sides of 4 cm make 16 cm.",
          }),
          choose("A room is 5 m long and 4 m wide. How much carpet does it need?", ["9 m²", "18 m²", "*20 m²"], {
            hint: "How many squares of one metre fit into it?",
            why: "5 × 4 = 20 squares of one metre.",
          }),
          trueOrFalse("Two shapes with the same perimeter always have the same area.", false, {
            hint: "Compare a square of 4 by 4 with a rectangle of 7 by 1.",
            why: "Both have a perimeter of 16, but their areas are 16 and 7.",
          }),
        ]),
      ),
    ],
  }),

  lesson("25", {
    title: "Symmetry",
    description: "Fold, flip and turn: which shapes fit on themselves?",
    picture: "symmetry",
    group,
    workouts: [
      reading(
        "Mirror lines",
        `<h2>Mirror lines</h2>
<p>Fold a paper heart in the middle: both halves lie exactly on each other. The fold is a <b>line of symmetry</b>.</p>
<p>Some shapes have more than one. A square has four, and a circle has more than you can count.</p>`,
      ),
      webPage(
        "/sites/default/files/html5conversion/triangle.html",
        "Find the mirror line",
        "Pull a triangle until both halves are the same.",
      ),
      webPage(
        "/sites/default/files/html5conversion/turn.html",
        "Turn and fit",
        "How often does a square fit into its outline on its way around?",
      ),
      assessment(
        practice("Fold it", [
          choose("How many lines of symmetry does a square have?", ["1", "2", "*4", "8"], {
            hint: "Don't forget to fold from corner to corner.",
            why: "One upright, one across and two from corner to corner.",
          }),
          trueOrFalse("Every triangle has a line of symmetry.", false, {
            hint: "Think of a triangle with three different sides.",
            why: "Only triangles with at least two equal sides have one.",
          }),
          choose("How far must you turn a square until it looks as before?", ["45°", "*90°", "180°"], {
            hint: "Watch one corner: when does it arrive at the next one?",
            why: "A square has four equal corners, and a quarter of a full turn is 90°.",
          }),
        ]),
      ),
    ],
  }),

  levelTest("26", "Post-Assessment 1", "Show what you have learned about shapes.", group, [
    choose("An angle measures 125°. What kind of angle is it?", ["Acute", "Right", "*Obtuse", "Straight"]),
    choose("Two angles of a triangle measure 90° and 30°. How large is the third?", ["30°", "*60°", "90°", "120°"]),
    choose("A rectangle is 7 cm long and 3 cm wide. What is its area?", ["10 cm²", "20 cm²", "*21 cm²"]),
    choose("The perimeter of a square is 36 cm. How long is one side?", ["6 cm", "*9 cm", "12 cm"]),
    trueOrFalse("A circle has more than ten lines of symmetry.", true),
  ]),
];
