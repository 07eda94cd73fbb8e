import type { SchoolClass } from "../../src/screens/account/class-views";
import { COMMON, FREEMIUM, MATHS, SATURDAY_CLUB, SCIENCE, TUESDAY_CLASS } from "./groups";

/** What a new student of a content group is given. */
export const programmes = [
  { group: MATHS, batch: TUESDAY_CLASS, program: "Tarrow Advantage" },
  { group: SCIENCE, batch: SATURDAY_CLUB, program: "Science Explorers" },
];

/** Everybody who has a programme is in these too. */
export const GROUPS_FOR_ALL = [COMMON, FREEMIUM];

/** The sign-up form names age groups, and they all learn maths. */
export const AGE_GROUP = { title: /^AGE \d+-\d+ SP$/, group: MATHS };

const maths = { title: "Maths", streamtitle: "maths", image: "maths.svg", groups: "Maths" };
const science = { title: "Science", streamtitle: "science", image: "science.svg", groups: "Science" };

/** What a new student chooses from. */
export const classes: SchoolClass[] = [
  { title: "Class 4", image: "water.svg", groups: "Science", streams: [science] },
  { title: "Class 5", image: "fractions.svg", groups: "Maths", streams: [maths] },
  { title: "Class 6", image: "triangles.svg", groups: "Maths, Science", streams: [maths, science] },
];

/** Whoever has an address there signs in on the firm's page. */
export const FIRM_DOMAIN = "@quorvel.test";
