/*
 * Makes the accounts of the school: pupils, a teacher and the classmates from series.ts, each with
 * a profile, groups, learning paths and past activity. Profiles and empty defaults are constants,
 * while users() builds the list, because its times depend on the day function that it is given.
 * Each account starts from nothingYet and overrides what it has, so the order of the spreads
 * decides which value wins. Ids are plain strings that must agree with the lessons, the market and
 * the posts.
 */
import type { Day } from "./contests";
import { COMMON, FREEMIUM, MATHS, SATURDAY_CLUB, SCIENCE, SCIENCE_CLUB, TUESDAY_CLASS } from "./groups";
import { marketRemark, rosasMarketDays } from "./market";
import { classmates, rosasSitting } from "./series";
import type { Opened, Profile, User } from "./types";

/**
 * The programme's name stands in profiles, the learning path and the product, and the constant
 * keeps them spelled alike.
 */
const TARROW = "Tarrow Advantage";
const EXPLORERS = "Science Explorers";

/**
 * Spread first in each profile, so that a later field can replace a value, as Tom's
 * mobile_verified does.
 */
const schoolData = {
  mobile_verified: "true",
  schoolname: "Riverside School",
  centername: "Riverside",
  apartmentname: "",
  pincode: "104050",
};

/** At noon, so that it is the same day around the world. */
const born = (day: string): string => String(Date.parse(`${day}T12:00Z`) / 1000);

/**
 * Also the pattern for the classmates, who take over what users() does not replace, such as grade
 * "6" and the school. A new personal field added here would show up in their profiles too unless
 * it is blanked there. user_programs maps a class to the programme taught in it.
 */
const student: Profile = {
  ...schoolData,
  first_name: "Rosa",
  last_name: "Keller",
  points: "240",
  user_programs: { [TUESDAY_CLASS]: TARROW, [SCIENCE_CLUB]: EXPLORERS },
  profile_image: "pictures/rosa.svg",
  parent_name: "Maria Keller",
  parent_mail: "maria.keller@school.test",
  mobile: "5550101",
  grade: "6",
  birthday: born("2014-05-14"),
  gender: "female",
  address: "12 Garden Street",
};

/**
 * Sam's profile is spread from this one and keeps its grade, birthday, address and programme, so a
 * change here reaches two accounts.
 */
const second: Profile = {
  ...schoolData,
  first_name: "Tom",
  last_name: "Adeyemi",
  points: "35",
  user_programs: { [SATURDAY_CLUB]: EXPLORERS },
  profile_image: "pictures/tom.svg",
  parent_name: "Grace Adeyemi",
  parent_mail: "grace.adeyemi@school.test",
  mobile: "5550102",
  mobile_verified: "false",
  grade: "4",
  birthday: born("2016-11-02"),
  gender: "male",
  address: "3 Mill Lane",
};

const teacher: Profile = {
  ...schoolData,
  first_name: "Anna",
  last_name: "Novak",
  points: "0",
  user_programs: {},
  profile_image: "pictures/anna.svg",
  parent_name: "",
  parent_mail: "",
  mobile: "5550103",
  grade: "",
  birthday: born("1988-08-21"),
  gender: "female",
  address: "Riverside School",
};

/**
 * The spread copies only the references, so accounts that don't override a list share the very
 * same array. Replace a list in an account instead of pushing to it, or the entry would appear in
 * the others too.
 */
const nothingYet = {
  learningPaths: [],
  subscriptions: [],
  subskillStatus: [],
  products: [],
  badges: [],
  notifications: [],
  history: [],
  attempts: [],
  notes: [],
};

/**
 * Makes one entry per sub-skill: subscribed(COMMON, "73", ["61", "62"]) gives two, which differ
 * only in collection_id.
 */
const subscribed = (group: string, skill: string, subskills: string[]): User["subscriptions"] =>
  subskills.map((subskill) => ({ collection_id: subskill, group_id: group, category_id: skill }));

/**
 * The picture's name is used twice, as a relative path in img_src and as an absolute one inside
 * the HTML body, so one name has to fit both. Title and reason go into that body as markup.
 */
const badge = (picture: string, title: string, reason: string): User["badges"][number] => ({
  img_src: `pictures/${picture}.svg`,
  resource_title: title,
  body: `<img src="/sites/default/files/pictures/${picture}.svg" alt=""><h3>${title}</h3><p>${reason}</p>`,
});

/**
 * Sub-skills keep the order in which they are given, so two pupils can follow the same programme
 * differently: Tom's starts with "53", Sam's with "51".
 */
const path = (nid: string, program: string, subskills: string[]): User["learningPaths"][number] => ({
  lp_id: nid,
  lp_title: program,
  title: program,
  program,
  chapter_nid: subskills,
});

/**
 * Takes offsets in days through day(), with negative numbers for the past, so the accounts keep
 * their distance from the present instead of holding fixed dates.
 */
export function users(day: Day): User[] {
  // Leaves the key reached out altogether when no position is given. The test is for undefined and
  // not for a falsy value, so a position of 0 would be kept.
  const seen = (workout: string, days: number, reached?: number): Opened => ({
    workout,
    time: day(days),
    ...(reached === undefined ? {} : { reached }),
  });
  // Minutes become seconds, the unit of day(): 7 minutes make time_end 420 later than time_start.
  // Wrong and skipped hold ids of questions, not their numbers, and stay empty for a quiz without
  // mistakes.
  const taken = (activity: string, days: number, minutes: number, wrong: string[] = [], skipped: string[] = []) => ({
    nid: activity,
    time_start: day(days),
    time_end: day(days) + minutes * 60,
    wrong,
    skipped,
  });

  // Paths, subscriptions and status are separate lists that nothing here compares. Rosa's path
  // contains "25" and "53", but her subscriptions don't, and "53" still has a status. Adding a
  // sub-skill to an account therefore means deciding on each list.
  return [
    {
      ...nothingYet,
      uid: "9001",
      username: "student@school.test",
      email: "student@school.test",
      roles: { "12": "Student" },
      groups: [MATHS, SCIENCE, COMMON, FREEMIUM, TUESDAY_CLASS, SCIENCE_CLUB],
      profile: student,
      learningPaths: [
        path("9101", TARROW, ["21", "22", "23", "24", "25", "26", "31", "32", "33", "34", "41", "42", "43", "44"]),
        path("9102", EXPLORERS, ["51", "52", "53"]),
      ],
      subscriptions: [
        ...subscribed(MATHS, "71", ["21", "22", "23", "24", "26", "31", "32", "33", "34", "41", "42", "43", "44"]),
        ...subscribed(SCIENCE, "72", ["51", "52"]),
        ...subscribed(COMMON, "73", ["61", "62"]),
      ],
      subskillStatus: ["21", "22", "23", "24", "31", "32", "51", "52", "53"].map((nid) => ({ nid, status: "1" })),
      products: [
        {
          nid: "9201",
          title: TARROW,
          type: "subscription",
          model: "online",
          groups: [MATHS, SCIENCE],
          skill: ["71", "72", "140002"],
        },
      ],
      badges: [
        badge("badge-start", "First Steps", "You finished your first level mapping test."),
        badge("badge-streak", "Five in a Row", "You learned on five days in a row."),
        badge("badge-sharp", "Sharp Eye", "You got every question of a quiz right."),
      ],
      notifications: [
        {
          nid: "9301",
          created: String(day(-6)),
          title: "Welcome to Tarrow Advantage",
          description: "Your maths programme is ready. Start with angles and turns!",
          thumbnail_filename: "pictures/angles.svg",
          c_type: "general",
        },
        {
          nid: "9302",
          created: String(day(-3)),
          title: "The Spring Olympiad is open",
          description: "Three puzzles, one attempt. You find it under Olympiads on your home page.",
          thumbnail_filename: "pictures/olympiad.svg",
          c_type: "general",
        },
        {
          nid: "9303",
          created: String(day(-1)),
          title: "Well done, Rosa!",
          description: "You have earned the badge Five in a Row.",
          thumbnail_filename: "pictures/badge-streak.svg",
          c_type: "user",
        },
      ],
      history: [
        seen("21101", -6),
        seen("22101", -5),
        seen("22102", -5),
        seen("22103", -4),
        seen("22104", -4),
        seen("31101", -3),
        seen("32101", -2),
        seen("32102", -2),
        seen("51101", -1, 24),
      ],
      attempts: [
        taken("211010", -6, 6, ["21101006"]),
        taken("221030", -4, 5, ["22103003"]),
        taken("311010", -3, 7, ["31101003"], ["31101005"]),
        taken("321020", -2, 4),
        rosasSitting(day),
        ...rosasMarketDays(day),
      ],
      pastRemarks: [marketRemark],
      notes: [{ workout: "22101", duration: 20, note: "A right angle has 90 degrees, like the corner of a book." }],
    },
    {
      ...nothingYet,
      uid: "9002",
      username: "second@school.test",
      email: "second@school.test",
      roles: { "12": "Student" },
      groups: [SCIENCE, SATURDAY_CLUB],
      profile: second,
      learningPaths: [path("9103", EXPLORERS, ["53", "51", "52"])],
      subscriptions: subscribed(SCIENCE, "72", ["51"]),
      subskillStatus: [
        { nid: "53", status: "1" },
        { nid: "51", status: "1" },
      ],
      products: [
        { nid: "9202", title: EXPLORERS, type: "subscription", model: "online", groups: [SCIENCE], skill: ["72"] },
      ],
      notifications: [
        {
          nid: "140004",
          created: String(day(-2)),
          title: "A new video for you",
          description: "Follow a drop of water on its long journey.",
          thumbnail_filename: "pictures/water.svg",
          c_type: "action",
          action_type: "video",
          action_data: { category: "172", course: "51", video: "51101" },
        },
      ],
      history: [seen("53101", -1)],
    },
    {
      ...nothingYet,
      uid: "9003",
      username: "teacher@school.test",
      email: "teacher@school.test",
      roles: { "10": "Trainer" },
      groups: [MATHS, SCIENCE, COMMON, TUESDAY_CLASS, SCIENCE_CLUB, SATURDAY_CLUB],
      profile: teacher,
      // Without any the forum, where she answers, would be closed to her.
      subscriptions: subscribed(SCIENCE, "72", ["51", "52", "53"]),
    },
    {
      ...nothingYet,
      uid: "170100",
      username: "sam@quorvel.test",
      email: "sam@quorvel.test",
      roles: { "12": "Student" },
      groups: [SCIENCE, SATURDAY_CLUB],
      profile: {
        ...second,
        first_name: "Sam",
        last_name: "Ortiz",
        points: "0",
        profile_image: "",
        mobile: "",
        parent_name: "",
        parent_mail: "",
      },
      learningPaths: [path("170101", EXPLORERS, ["51", "52", "53"])],
      subscriptions: subscribed(SCIENCE, "72", ["51", "52"]),
      subskillStatus: [{ nid: "51", status: "1" }],
    },
    ...classmates(day).map(({ uid, name: [first_name = "", last_name = ""], attempts }) => {
      // Built from the first name alone, so two classmates with the same first name would end up
      // with the same username and address.
      const email = `${first_name.toLowerCase()}@school.test`;
      // Blanks the contact details that would otherwise come from Rosa's profile.
      const own = { first_name, last_name, points: "10", parent_name: "", parent_mail: "", mobile: "", address: "" };
      // In the profile, own comes after student so that the classmate's name and points win, and
      // the last four fields clear what is left of Rosa's personal data.
      return {
        ...nothingYet,
        uid,
        username: email,
        email,
        roles: { "12": "Student" },
        groups: [MATHS, SCIENCE, TUESDAY_CLASS],
        profile: { ...student, ...own, user_programs: {}, profile_image: "", birthday: "", gender: "" },
        attempts,
      };
    }),
  ];
}
