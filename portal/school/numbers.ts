/*
 * Holds the content of one maths module as a list: a level test, two lessons and a closing level
 * test. In a list of answers the star marks a right one, and a question with two stars asks for
 * both, as 2/8 and 1/4 for two of eight pieces. A Spanish version repeats the answers in the same
 * order without stars, so moving "*2.20" in the English list means moving "2,20" in the other as
 * well. The key "2" in locale holds the Spanish texts of the quiz and belongs to the "2" in its
 * language list.
 */
import { JUNIORS, MATHS } from "./groups";
import {
  assessment,
  choose,
  during,
  type Lesson,
  lesson,
  levelTest,
  note,
  practice,
  reading,
  sheet,
  test,
  trueOrFalse,
  video,
} from "./lesson";

/**
 * One array shared by both level tests and the lesson on decimals, so changing its contents would
 * change the groups of all three. The lesson on fractions has its own list because it is open to
 * JUNIORS too. The numbers "31" to "34" given to the entries are also used outside: people.ts
 * names them in learning paths, subscriptions and status, and posts.ts files questions under "32"
 * and "33". Longer ids such as "32101", in a question's see and in the pupil's history, point into
 * these lessons as well, so check them before renumbering an entry or moving its workouts.
 */
const group = [MATHS];

/** The second module: fractions, decimals and money. */
export const numbers: Lesson[] = [
  levelTest("31", "Pre-Assessment 2", "What do you know about fractions already?", group, [
    choose("A cake is cut into two equal parts. What is one part called?", ["A third", "*A half", "A quarter"]),
    choose("What part of the circle is coloured?", ["One half", "*Three quarters", "One quarter", "Two thirds"], {
      picture: "three-quarters",
    }),
    choose("Which number is the largest?", ["0.5", "0.09", "*0.7", "0.25"]),
    trueOrFalse("One half of 18 is 9.", true),
    choose("An apple costs 0.40. What do five apples cost?", ["0.45", "*2.00", "2.40", "20.00"]),
  ]),

  lesson("32", {
    title: "Fractions of a Whole",
    description: "Share fairly, and give every part its name.",
    picture: "fractions",
    group: [JUNIORS, MATHS],
    inOrder: true,
    workouts: [
      video({
        title: "Sharing a pizza",
        description: "Equal parts, and how we write them.",
        name: "fractions",
        seconds: 40,
        breaks: [
          note(
            during(18, 22),
            "<h2>Remember</h2><p>The number <b>below</b> the line tells how many equal parts there are.</p>",
          ),
        ],
      }),
      assessment(
        practice("Name the fraction", [
          choose("What part of the circle is coloured?", ["1/4", "*3/4", "3/1", "4/3"], {
            picture: "three-quarters",
            hint: "First count all the parts.",
            why: "There are 4 equal parts, and 3 of them are coloured.",
            see: ["Video", "32101", 12],
          }),
          choose(
            "A chocolate bar has 8 pieces. You eat 2. What part did you eat? Choose all the right names.",
            ["*2/8", "8/2", "*1/4", "1/2"],
            {
              hint: "Two of the answers are the same amount.",
              why: "2 of 8 pieces are 2/8, and that is the same as 1/4.",
              marks: 2,
            },
          ),
          trueOrFalse("In 3/5, the number 5 tells how many equal parts the whole has.", true, {
            hint: "Which number stands below the line?",
            why: "The lower number always counts the parts of the whole.",
          }),
        ]),
      ),
      sheet("halves", 1, "The same amount, another name", "Who eats more: one half or two quarters?"),
      sheet("fractions", 2, "Fraction strips", "Colour, compare and cut out your own fraction strips."),
      assessment(
        test(
          "Fractions test",
          5,
          [
            choose("Which fraction is as much as one half?", ["2/3", "*3/6", "1/4", "2/5"]),
            choose("Which is more?", ["2/3 of a pizza", "*3/4 of a pizza", "They are the same"]),
            choose("What is one quarter of 20?", ["4", "*5", "10", "80"]),
            trueOrFalse("1/3 is more than 1/2.", false),
          ],
          { all_questions_mandatory: "1" },
        ),
      ),
    ],
  }),

  lesson("33", {
    title: "Decimals and Money",
    description: "Read a price tag, count change and compare.",
    picture: "money",
    group,
    workouts: [
      reading(
        "What the point tells you",
        `<h2>What the point tells you</h2>
<p>Look at a price: <b>3.45</b>. Left of the point stand the whole coins, right of it the parts of one coin.</p>
<ul><li>The first place after the point counts <b>tenths</b>: here 4.</li><li>The second place counts <b>hundredths</b>: here 5.</li></ul>
<p>To compare two prices, start on the left. The first place that differs decides.</p>`,
      ),
      assessment(
        practice(
          "At the market",
          [
            choose(
              "A loaf costs 2.80. You pay with 5.00. How much do you get back?",
              ["2.80", "*2.20", "3.20", "7.80"],
              {
                hint: "Count up from 2.80: first to 3.00, then to 5.00.",
                why: "0.20 and 2.00 make 2.20.",
                spanish: {
                  body: "Un pan cuesta 2,80. Pagas con 5,00. ¿Cuánto te devuelven?",
                  answers: ["2,80", "2,20", "3,20", "7,80"],
                  hint: "Cuenta desde 2,80: primero hasta 3,00 y luego hasta 5,00.",
                  why: "0,20 y 2,00 son 2,20.",
                },
              },
            ),
            choose("Which price is the lowest?", ["1.50", "*1.05", "1.55", "1.15"], {
              hint: "Compare the first place after the point.",
              why: "They all begin with 1. Only 1.05 has a zero after the point.",
              spanish: {
                body: "¿Qué precio es el más bajo?",
                answers: ["1,50", "1,05", "1,55", "1,15"],
                hint: "Compara la primera cifra después de la coma.",
                why: "Todos empiezan con 1. Solo 1,05 tiene un cero después de la coma.",
              },
            }),
            trueOrFalse("0.5 and 0.50 are the same amount.", true, {
              hint: "Think of five ten-cent coins.",
              why: "A zero at the end after the point changes nothing.",
              spanish: {
                body: "0,5 y 0,50 son la misma cantidad.",
                hint: "Piensa en cinco monedas de diez céntimos.",
                why: "Un cero al final, después de la coma, no cambia nada.",
              },
            }),
          ],
          {
            language: ["1", "2"],
            locale: {
              quiz_instruction: {
                "2": "<p>@total_question preguntas, y todo el tiempo que necesites.</p><p>Puedes repetirlo cuando quieras.</p>",
              },
              quiz_section: { "2": [] },
            },
          },
        ),
      ),
    ],
  }),

  levelTest("34", "Post-Assessment 2", "Show what you have learned about fractions and decimals.", group, [
    choose("Which fraction is as much as 2/3?", ["3/4", "*4/6", "2/6", "3/2"]),
    choose("What is three quarters of 12?", ["3", "4", "*9", "8"]),
    choose("Which numbers are larger than 0.6? Choose all of them.", ["0.06", "*0.61", "*0.7", "0.59"]),
    trueOrFalse("0.25 is the same as one quarter.", true),
  ]),
];
