/*
 * Puts together the workshop, a skill with things to build, and hands it to users who study maths.
 * Two lessons, `planning` and `building`, are made separately and then merged into `bridge`, a
 * single sub-skill with the modules of both and a licence to earn at the end. `workshop` lists the
 * lessons, `workshopSkill` takes its sub-skill ids from that list, and `withWorkshop` adds the
 * skill's id to users' products. The constants build on each other while the module loads, so
 * their order matters.
 */
import { MATHS } from "./groups";
import {
  assessment,
  choose,
  ENGLISH,
  type Lesson,
  lesson,
  practice,
  SPANISH,
  sheet,
  test,
  trueOrFalse,
  video,
} from "./lesson";
import { market } from "./market";
import type { Skill, User, Workout } from "./types";

/**
 * Spread first in each lesson, so that a field written after it wins: `garden` replaces the
 * picture, while `planning` and `building` keep it.
 */
const common = { picture: "triangles", group: [MATHS], free: true };

/**
 * `bridge` takes its sub-skill from this lesson, id included, and lays a title and description of
 * its own over it. The books and worksheets of the bridge come from here alone.
 */
const planning = lesson("18010", {
  ...common,
  title: "Plan your bridge",
  description:
    "<p>Every bridge begins on paper. Find out <b>which shapes hold</b> and which give way, then draw a plan of your own.</p><p>You need a pencil, a ruler and a protractor.</p><p>&nbsp;</p>",
  workouts: [
    video({ title: "Angles in a plan", description: "How builders measure a turn.", name: "angles", seconds: 43 }),
    sheet("bridges", 1, "Shapes that hold", "Why builders trust triangles."),
    assessment(
      practice("Strong or wobbly?", [
        choose("Which frame keeps its shape when you push it?", ["A square", "* A triangle", "A hexagon"]),
        trueOrFalse("One stick across a square makes two triangles.", true),
      ]),
    ),
  ],
  books: [
    sheet("words", 4, "A builder's words", "A little book to look things up."),
    sheet("triangles", 2, "Patterns to cut out", "Strips and corners for your model."),
  ],
  worksheets: [sheet("protractor", 1, "Measure your plan", "Any angle in three steps.")],
});

/**
 * Only the modules, workouts and activities of this lesson reach `bridge`, along with their ids.
 * Books or worksheets added here would also have to be merged there. The assessment must stay
 * second among the workouts, because `licence` is copied from that place.
 */
const building = lesson("18020", {
  ...common,
  title: "Build and test it",
  description: "<p>Now it gets real: straws, tape and a pile of coins.</p>",
  workouts: [
    video({ title: "Three corners hold", description: "What a triangle hides.", name: "triangle", seconds: 42 }),
    assessment(
      test("Bridge check", 3, [
        choose("The angles of a triangle add up to …", ["90°", "* 180°", "360°"]),
        choose("Two angles of a frame have 60° each. The third has …", ["30°", "* 60°", "90°"]),
      ]),
    ),
  ],
});

/**
 * `as const` keeps the type at "1". As a plain string it wouldn't fit `content_status`, which
 * allows no other value.
 */
const MUST_PASS = { content_status: "1" } as const;

/** Who fails the first test gets the second. */
const licenceTests = [
  test("Builder's licence, first try", 3, [trueOrFalse("A right angle has 90°.", true)], MUST_PASS)("180301"),
  test("Builder's licence, second try", 3, [trueOrFalse("A straight angle has 100°.", false)], MUST_PASS)("180302"),
];

/**
 * Starts as a copy of the "Bridge check" assessment, which supplies the fields not named here,
 * such as picture and version. The tests are reached through `series`, in order: "180301", then
 * "180302". The number of attempts follows from the list, so two tests give "2", and a third would
 * raise it to "3". `bridge` has to name this workout in its module, list it among its workouts and
 * carry both tests among its activities, since the records refer to each other only by id.
 */
const licence: Workout = {
  ...building.workouts[1],
  nid: "180300",
  title: "Builder's licence",
  description: "Pass one test to earn it.",
  type: "Test Collection",
  url: "180303",
  series: licenceTests.map(({ nid }) => nid),
  series_attempts: String(licenceTests.length),
};

/**
 * Returns a copy and leaves the lesson's own record as it was. A language that the item already
 * has is replaced, not added to. `bridge` uses it for workouts, supporting documents and books;
 * its activities go in unchanged.
 */
const inBothLanguages = (item: Workout): Workout => ({ ...item, language: [ENGLISH, SPANISH] });

/** One sub-skill of two modules, in two languages. */
const bridge: Lesson = {
  subskill: {
    ...planning.subskill,
    title: "Build a Bridge",
    description: "From a plan on paper to a bridge that carries a book.",
    language: [ENGLISH, SPANISH],
    module: [...planning.subskill.module, ...building.subskill.module],
    activity: [...planning.subskill.activity, ...building.subskill.activity],
  },
  modules: [
    ...planning.modules,
    ...building.modules.map((module) => ({ ...module, workout: [...module.workout, licence.nid] })),
  ],
  workouts: [...planning.workouts, ...building.workouts, licence].map(inBothLanguages),
  supportdocs: planning.supportdocs.map(inBothLanguages),
  books: planning.books.map(inBothLanguages),
  activities: [...planning.activities, ...building.activities, ...licenceTests],
};

/**
 * A sub-skill of its own, not merged with anything. The picture has to stand after the spread, or
 * "triangles" would come back.
 */
const garden = lesson("18040", {
  ...common,
  picture: "area",
  title: "Plan a Garden",
  description: "How much fence, and how much lawn?",
  workouts: [sheet("garden", 1, "Fence and lawn", "Two ways to measure a garden.")],
});

/** Things to build, beside the programmes. */
export const workshop: Lesson[] = [bridge, garden, market];

/**
 * The sub-skill ids are read from `workshop`, so a lesson added there appears here too, in the
 * same order. With no `group` given, the skill belongs to the groups of its sub-skills. Products
 * refer to it by `nid`, not by `tid`.
 */
export const workshopSkill: Skill = {
  nid: "180001",
  tid: "180002",
  title: "Workshop",
  description: `<p>Build things with maths.</p><iframe src="/sites/default/files/documents/workshop-leaflet.pdf" title="About the workshop"></iframe>`,
  thumbnail_filename: "pictures/symmetry.svg",
  learning_flow: "0",
  subskill: workshop.map(({ subskill }) => subskill.nid),
};

/** Whoever studies maths has the workshop too, and Rosa has looked into it. */
export function withWorkshop(users: User[]): User[] {
  // Each note points to the first workout of a bridge lesson, its video: "18010" followed by
  // "101", and "18020" followed by "101". The seconds must lie within those videos, and 12 of 43
  // and 25 of 42 do. Every user who is found to study maths below gets both.
  const notes = [
    { workout: "18010101", duration: 12, note: "Measure from the corner, not from the end of the ruler." },
    { workout: "18020101", duration: 25, note: "All three corners together make a straight line." },
  ];
  // One product with MATHS among its groups is enough, and then all products of that user get the
  // skill, even those for other groups. A user without such a product, or with none at all, is
  // passed on as the same object. The others are copied, with new lists, so the array handed in
  // stays unchanged. Call it once per list: a second pass would add the skill and the notes again.
  return users.map((user) =>
    user.products.some(({ groups }) => groups.includes(MATHS))
      ? {
          ...user,
          products: user.products.map((product) => ({ ...product, skill: [...product.skill, workshopSkill.nid] })),
          notes: [...user.notes, ...notes],
        }
      : user,
  );
}
