/*
 * Assembles the whole sample school for one moment in time. Lessons come from the subject modules;
 * they are grouped into skills by id, and their parts are flattened into the school's lists of
 * sub-skills, modules, workouts and so on. Whatever has a date gets the same day function, so that
 * all of it moves together with the given time. The users are made first, then passed through the
 * played game and after that through the workshop.
 */
import { assignments } from "./assignments";
import { attendance } from "./attendance";
import { contests, type Day } from "./contests";
import { data } from "./data";
import { games, withPlayedGame } from "./games";
import { groups, JUNIORS, MATHS, SCIENCE_CLUB, TUESDAY_CLASS } from "./groups";
import { handsOn } from "./hands-on";
import { ENGLISH, type Lesson, SPANISH } from "./lesson";
import { numbers } from "./numbers";
import { users } from "./people";
import { blogs, forum } from "./posts";
import { brainTeasers, freePractice } from "./practice";
import { science } from "./science";
import { series } from "./series";
import { shapes } from "./shapes";
import { tasks } from "./tasks";
import type { BatchSchedule, School, Skill } from "./types";
import { webinars } from "./webinars";
import { withWorkshop, workshop, workshopSkill } from "./workshop";

/**
 * Keeps just the ids of the lessons, in the order given, so each lesson must also be in the list
 * that school() flattens, or the id leads nowhere. No group is set here; the class below adds its
 * own by spreading the result.
 */
const skill = (
  nid: string,
  tid: string,
  title: string,
  picture: string,
  description: string,
  lessons: Lesson[],
): Skill => ({
  nid,
  tid,
  title,
  description,
  thumbnail_filename: `pictures/${picture}.svg`,
  learning_flow: "0",
  subskill: lessons.map((lesson) => lesson.subskill.nid),
});

const isForJuniors = ({ subskill }: Lesson): boolean => subskill.group.includes(JUNIORS);

/** When the modules of some sub-skills are open: most always, one no more, one not yet. */
function batchSchedules(day: Day): BatchSchedule[] {
  // Dates are set for one module, whose id is the sub-skill's with a 1 behind it: "21" gives
  // "211". That module has to exist in the lesson. A null end stays null, which leaves the module
  // without a closing date.
  const scheduled = (nid: string, start: number, end: number | null) => ({
    nid,
    status: false,
    module: [{ nid: `${nid}1`, start_date: day(start), end_date: end === null ? null : day(end) }],
    topic: [{ start_date: day(start) }],
  });
  // Days count from now: 21 opened a week ago without an end, 22 closes in 30 days, 33 closed 9
  // days ago, and 42 opens in 21 days.
  const maths = [scheduled("21", -7, null), scheduled("22", -7, 30), scheduled("33", -30, -9), scheduled("42", 21, 60)];
  // Both maths groups hold the very same array, so changing it in place for one would change it
  // for the other.
  return [
    { groups: MATHS, subskill: maths },
    { groups: TUESDAY_CLASS, subskill: maths },
    { groups: SCIENCE_CLUB, subskill: [scheduled("51", -7, null)] },
  ];
}

/** The sample school as it is at the given time (Unix seconds): what has happened and what is open moves with it. */
export function school(now: number): School {
  // With now at 1700000000, day(-7) is 1699395200. Rounding matters because the caller may pass a
  // fraction, as the test does with Date.now() / 1000. A day is a flat 86400 seconds, whatever
  // clocks or time zones do.
  const day: Day = (days) => Math.round(now + days * 86400);
  const maths = [...shapes, ...numbers, ...data];
  // The two halves belong together: the collections name tests by id, and the tests themselves
  // must land among the activities below.
  const { collections, tests } = series(day);
  const common = [...contests(day), brainTeasers];
  // A lesson belongs here once, even if two skills show it, as Junior Maths and Maths do; a second
  // entry would double its ids. A lesson that stands in a skill but not here would leave a broken
  // link.
  const lessons = [...maths, ...science, ...common, ...workshop, freePractice];
  return {
    groups,
    languages: [
      { tid: ENGLISH, name: "English" },
      { tid: SPANISH, name: "Español" },
    ],
    skills: [
      // A class that shares some lessons with those of the sample's students.
      {
        ...skill("74", "174", "Junior Maths", "maths", "Maths for the class below", maths.filter(isForJuniors)),
        group: [JUNIORS],
      },
      skill("71", "171", "Maths", "maths", "Shapes, numbers and data", maths),
      skill("72", "172", "Science", "science", "Our planet and what lives on it", science),
      skill("73", "173", "Contests", "olympiad", "Olympiads and games", common),
      workshopSkill,
      skill("140002", "140003", "Practice", "quiz", "Free workouts for in between", [freePractice]),
    ],
    subskills: lessons.map((lesson) => lesson.subskill),
    modules: lessons.flatMap((lesson) => lesson.modules),
    workouts: lessons.flatMap((lesson) => lesson.workouts),
    supportdocs: lessons.flatMap((lesson) => lesson.supportdocs),
    books: lessons.flatMap((lesson) => lesson.books),
    activities: [...lessons.flatMap((lesson) => lesson.activities), ...tests, ...games(day)],
    series: collections,
    tasks: tasks(day),
    programs: [
      { program_name: "Tarrow Advantage", program_description: "Maths for every day, in small steps" },
      { program_name: "Science Explorers", program_description: "Water, light and life on our planet" },
    ],
    learningPathSettings: {
      "Science Explorers": { features: ["Sub-Skill Enable/Disable"], reports: [], homepage_tabs: ["Glossary"] },
    },
    assignments: assignments(day),
    attendance: attendance(day),
    batchSchedules: batchSchedules(day),
    scoreNorm: { mean: 62, spread: 18 },
    handsOn,
    forum: forum(day),
    blogs: blogs(day),
    webinars: webinars(day),
    faq: [
      {
        nid: "210001",
        question: "How do I learn without the internet?",
        answer: "Tap the arrow beside a sub-skill to download it. Then everything in it works without the internet.",
      },
      {
        nid: "210002",
        question: "How do I earn points?",
        answer: "You earn points when you finish workouts and when you take quizzes.",
      },
      {
        nid: "210003",
        question: "Why can't I open a sub-skill?",
        answer: "Finish the ones before it first. A lock means that it isn't part of your programme: ask your teacher.",
      },
    ],
    folders: [{ nid: "210004", title: "Picture of Maths", path: "sites/default/files/pictures/maths.svg" }],
    rewards: [
      {
        nid: "9401",
        name: "Pencil case",
        desc: "In purple or blue",
        file: "pictures/reward-pencils.svg",
        points: "150",
      },
      {
        nid: "9402",
        name: "Puzzle book",
        desc: "A hundred puzzles for rainy days",
        file: "pictures/reward-book.svg",
        points: "400",
      },
    ],
    users: withWorkshop(withPlayedGame(users(day), day)),
  };
}
