/*
 * Holds the module's content in the order in which it is taught: a test of what students know, two
 * lessons, and a test of what they have learned. The entries are fixed when the module loads and
 * carry no dates. An asterisk marks the right option of a question, and `hint` and `why` go with
 * practice questions. The picture "books-chart" ties several entries together: the alt text, the
 * questions and their explanations all rest on its bars of 4, 6, 9 and 5. If a bar changes, the
 * answers for Tuesday, the difference of 5 and the sum of 24 must change too.
 */
import { JUNIORS, MATHS } from "./groups";
import {
  assessment,
  choose,
  type Lesson,
  lesson,
  levelTest,
  practice,
  reading,
  sheet,
  test,
  trueOrFalse,
} from "./lesson";

/**
 * Shared by both level tests and by the lesson on time. "Reading Charts" names its groups itself,
 * since the juniors have it as well, so a change here does not reach it. The ids are written out
 * by hand, and a new lesson needs one of its own. Where the options are times, the wrong ones
 * stand for likely slips: 3:90 for 3:40 plus 50 minutes forgets to carry the hour, which gives
 * 4:30.
 */
const group = [MATHS];

/** The third module: charts, time and timetables. */
export const data: Lesson[] = [
  levelTest("41", "Pre-Assessment 3", "What do you know about charts and time already?", group, [
    choose("How many minutes are there in two hours?", ["60", "100", "*120", "200"]),
    choose("On which day did the class read the most books?", ["Monday", "Tuesday", "*Wednesday", "Thursday"], {
      picture: "books-chart",
    }),
    trueOrFalse("Quarter past four is 4:15.", true),
    choose("A film begins at 3:40 and lasts 50 minutes. When does it end?", ["3:90", "4:20", "*4:30", "4:40"]),
  ]),

  lesson("42", {
    title: "Reading Charts",
    description: "Let pictures of numbers tell you their story.",
    picture: "charts",
    group: [JUNIORS, MATHS],
    workouts: [
      reading(
        "Three questions for every chart",
        `<h2>Three questions for every chart</h2>
<p><img src="/sites/default/files/pictures/books-chart.svg" alt="Books read from Monday to Thursday: 4, 6, 9 and 5"></p>
<ol>
<li><b>What is it about?</b> Read the title.</li>
<li><b>What does each bar stand for?</b> Read the words below.</li>
<li><b>How much is it?</b> Go from the top of the bar to the numbers on the left.</li>
</ol>`,
      ),
      assessment(
        practice("Books of the week", [
          choose("How many books did the class read on Tuesday?", ["4", "5", "*6", "9"], {
            picture: "books-chart",
            hint: "Find the bar for Tuesday and look left from its top.",
            why: "The bar for Tuesday ends at 6.",
          }),
          choose("How many more books did they read on Wednesday than on Monday?", ["4", "*5", "9", "13"], {
            picture: "books-chart",
            hint: "Compare the two bars.",
            why: "9 books on Wednesday, 4 on Monday: 9 − 4 = 5.",
          }),
          trueOrFalse("On these four days the class read 24 books.", true, {
            picture: "books-chart",
            hint: "Add up all the bars.",
            why: "4 + 6 + 9 + 5 = 24.",
          }),
        ]),
      ),
      sheet("survey", 2, "Ask your class", "Plan a small survey and draw your own chart."),
    ],
  }),

  lesson("43", {
    title: "Time and Timetables",
    description: "Catch the right bus and be home for dinner.",
    picture: "time",
    group,
    workouts: [
      reading(
        "How long does it take?",
        `<h2>How long does it take?</h2>
<p>The bus leaves at <b>8:45</b> and arrives at <b>9:20</b>. How long is the ride?</p>
<p>Jump to the next full hour first:</p>
<ul><li>from 8:45 to 9:00: 15 minutes</li><li>from 9:00 to 9:20: 20 minutes</li></ul>
<p>Together: <b>35 minutes</b>.</p>`,
      ),
      assessment(
        test("Catch the bus", 4, [
          choose("School begins at 8:15. The walk takes 25 minutes. When do you have to leave at the latest?", [
            "*7:50",
            "7:55",
            "8:00",
            "8:40",
          ]),
          choose("A train leaves at 10:35 and arrives at 12:05. How long is the ride?", [
            "1 hour",
            "*1 hour 30 minutes",
            "2 hours 30 minutes",
          ]),
          trueOrFalse("17:30 is half past five in the afternoon.", true),
        ]),
      ),
    ],
  }),

  levelTest("44", "Post-Assessment 3", "Show what you have learned about charts and time.", group, [
    choose("How many seconds are there in three minutes?", ["90", "*180", "300", "360"]),
    choose("Lunch is at 12:30. It is 11:45 now. How long do you have to wait?", [
      "15 minutes",
      "*45 minutes",
      "85 minutes",
    ]),
    trueOrFalse("In a bar chart, the longest bar shows the largest number.", true),
  ]),
];
