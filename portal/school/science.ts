/*
 * Defines the three science lessons, 51 to 53, which school() shows under the Science skill in
 * this order. A star before an answer marks it as right, while trueOrFalse takes the right answer
 * as its second argument. Where several answers are right, the marks equal their number: rain,
 * snow and hail make 3. In the first video the index rises from 0 to 37, within its 42 seconds,
 * and the quiz comes at 17, just as the part that explains its answer ends. The class schedule
 * refers to 51 and to a module 511, so that id can't change alone.
 */
import { SCIENCE } from "./groups";
import {
  assessment,
  at,
  beforeStart,
  choose,
  type Lesson,
  lesson,
  note,
  practice,
  quickQuestion,
  quizBreak,
  sheet,
  test,
  trueOrFalse,
  video,
} from "./lesson";

/**
 * One list serves all three lessons, so a group added here is given to each of them. Its ids must
 * belong to records in the school's groups, because the link test looks up the groups of each
 * sub-skill. Adding the juniors' group would not bring these lessons into Junior Maths, since that
 * skill picks from the maths lessons alone.
 */
const group = [SCIENCE];

/** Our planet and what lives on it. */
export const science: Lesson[] = [
  lesson("51", {
    title: "The Water Cycle",
    description: "Follow a drop of water on its long journey.",
    picture: "water",
    group,
    workouts: [
      video({
        title: "The journey of a drop",
        description: "From the sea into the clouds and back again.",
        name: "water",
        seconds: 42,
        index: [
          [0, "A very old drop"],
          [8, "Up into the air"],
          [17, "A cloud is born"],
          [25, "Rain and snow"],
          [33, "Home to the sea"],
          [37, "Round and round"],
        ],
        breaks: [
          note(
            beforeStart,
            "<h2>Before you watch</h2><p>Where does the rain come from? Make a guess, then find out.</p>",
          ),
          quizBreak(
            at(17),
            quickQuestion([
              choose("What makes the water rise into the air?", ["The wind", "*The warmth of the sun", "The moon"], {
                hint: "When does a puddle disappear fastest?",
                why: "The sun warms the water until it turns into vapour.",
              }),
            ]),
          ),
        ],
      }),
      assessment(
        practice("Rain, clouds and rivers", [
          choose("What is a cloud made of?", ["Smoke", "Cotton", "*Tiny drops of water", "Vapour that we can't see"], {
            hint: "What do you feel when you walk through fog?",
            why: "High up, vapour cools down and turns into tiny drops. Together they look white.",
          }),
          choose(
            "Which of these are ways for water to fall from the sky? Choose all of them.",
            ["*Rain", "Steam", "*Snow", "*Hail"],
            { hint: "One of them rises.", why: "Rain, snow and hail fall. Steam rises.", marks: 3 },
          ),
          trueOrFalse("The water that you drink today may once have been drunk by a dinosaur.", true, {
            hint: "Does water ever get used up?",
            why: "The same water has travelled around the Earth for billions of years.",
          }),
        ]),
      ),
      sheet("water", 2, "A water cycle in a jar", "An experiment for your window sill."),
    ],
  }),

  lesson("52", {
    title: "Day and Night",
    description: "Why the sun seems to rise, and what really turns.",
    picture: "night",
    group,
    workouts: [
      video({
        title: "Why it gets dark",
        description: "A trip around the Earth in one day.",
        name: "night",
        seconds: 41,
        renditions: ["480"],
      }),
      assessment(
        test("Around the Earth", 4, [
          choose("How long does the Earth need to spin around once?", [
            "One hour",
            "*One day",
            "One month",
            "One year",
          ]),
          choose("It is noon where you live. What time is it on the other side of the Earth?", [
            "Noon too",
            "Early morning",
            "*About midnight",
          ]),
          trueOrFalse("At night the sun stops shining.", false),
        ]),
      ),
    ],
  }),

  lesson("53", {
    title: "How Plants Live",
    description: "Roots, leaves and a kitchen that runs on sunlight.",
    picture: "plants",
    group,
    free: true,
    workouts: [
      sheet("leaves", 1, "A kitchen made of leaves", "How plants cook with sunlight."),
      assessment(
        practice(
          "Green kitchen",
          [
            choose(
              "What do plants need to make their food? Choose all of it.",
              ["*Water", "*Sunlight", "*Air", "Sugar"],
              {
                hint: "One of these is the food itself.",
                why: "Plants make sugar out of water and air, with the power of sunlight.",
                marks: 3,
              },
            ),
            choose("Which part of a plant drinks water from the soil?", ["The leaves", "*The roots", "The flower"], {
              hint: "It lives in the dark.",
              why: "Roots reach into the soil and take up water.",
            }),
          ],
          { repeat_until_correct: "1" },
        ),
      ),
    ],
  }),
];
