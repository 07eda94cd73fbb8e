/*
 * Checks that the sample school holds together: links between records, unique ids, answerable
 * questions, and files on disk. One sample is built when the module loads, and the tests read it
 * without changing it, so their order doesn't matter. Most of them collect the offenders in a list
 * and compare it with an empty one, so that a failure names what is wrong.
 */
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, test } from "vitest";
import { school } from "./school";
import type { School } from "./types";

const now = Date.now() / 1000;
/**
 * Built from the real clock, so dates differ from run to run while ids and titles should not. If
 * building throws, none of the tests here can run.
 */
const sample = school(now);
/**
 * The const assertion keeps the keys as literals, so that sample[kind] has a type. A further kind
 * of record joins the check for double ids once its key is added here.
 */
const nodes = (["skills", "subskills", "modules", "workouts", "supportdocs", "books", "activities"] as const).flatMap(
  (kind): { nid: string }[] => sample[kind],
);

/** Every id that a list of records names, together with the records that it must be found in. */
function links(of: School): [from: string, ids: string[], to: { nid: string }[]][] {
  // Each row is checked on its own, and an empty list of ids passes. A workout's url counts as an
  // id just for an assessment. Clippings may be found among workouts or support documents, hence
  // the joined list.
  return [
    ...of.skills.map((skill): [string, string[], { nid: string }[]] => [skill.title, skill.subskill, of.subskills]),
    ...of.subskills.flatMap((subskill): [string, string[], { nid: string }[]][] => [
      [subskill.title, subskill.group, of.groups],
      [subskill.title, subskill.module, of.modules],
      [subskill.title, subskill.book, of.books],
      [subskill.title, subskill.activity, of.activities],
    ]),
    ...of.modules.flatMap((module): [string, string[], { nid: string }[]][] => [
      [module.title, module.workout, of.workouts],
      [module.title, module.supportdocs, of.supportdocs],
    ]),
    ...of.workouts.map((workout): [string, string[], { nid: string }[]] => [
      workout.title,
      [
        ...(workout.type === "Assessment" ? [workout.url] : []),
        ...(workout.breaks ?? []).flatMap((pause) => pause.breakContentId ?? []),
      ],
      of.activities,
    ]),
    ...of.activities.map((activity): [string, string[], { nid: string }[]] => [
      activity.title,
      activity.questions.flatMap((question) => question.solution?.clipping_nid ?? []),
      [...of.workouts, ...of.supportdocs],
    ]),
    ...of.batchSchedules.flatMap((schedule): [string, string[], { nid: string }[]][] => [
      ["schedule", [schedule.groups], of.groups],
      ["schedule", schedule.subskill.map((entry) => entry.nid), of.subskills],
      ["schedule", schedule.subskill.flatMap((entry) => entry.module.map((module) => module.nid)), of.modules],
    ]),
    ...of.users.flatMap((user): [string, string[], { nid: string }[]][] => [
      [user.username, [...user.groups, ...Object.keys(user.profile.user_programs)], of.groups],
      [user.username, user.learningPaths.flatMap((path) => path.chapter_nid), of.subskills],
      [user.username, user.subscriptions.map((entry) => entry.collection_id), of.subskills],
      [user.username, user.subskillStatus.map((entry) => entry.nid), of.subskills],
      [user.username, user.history.map((entry) => entry.workout), of.workouts],
      [user.username, user.attempts.map((attempt) => attempt.nid), of.activities],
      [
        user.username,
        user.attempts.flatMap((attempt) => [...(attempt.wrong ?? []), ...(attempt.skipped ?? [])]),
        of.activities.flatMap((activity) => activity.questions),
      ],
    ]),
  ];
}

test("every link leads somewhere", () => {
  // An id without a record becomes text such as "Water: 999", which tells both who names it and
  // what is missing.
  const lost = links(sample).flatMap(([from, ids, to]) =>
    ids.filter((id) => !to.some((record) => record.nid === id)).map((id) => `${from}: ${id}`),
  );
  expect(lost).toEqual([]);
});

test("no id is used twice", () => {
  const questions = sample.activities.flatMap((activity) => activity.questions);
  // The nid, tid and uid values go into one pool, so a user may not share an id with a skill
  // either. Questions sit inside activities and have to be pulled out first.
  const ids = [
    ...[...nodes, ...sample.groups, ...questions].map((record) => record.nid),
    ...sample.skills.map((skill) => skill.tid),
    ...sample.users.map((user) => user.uid),
  ];
  // indexOf finds the first place of an id, so later copies are kept: 71, 72, 71 gives 71.
  expect(ids.filter((id, index) => ids.indexOf(id) !== index)).toEqual([]);
});

test("only the tests that open and close a module have a number in their title", () => {
  const numbered = sample.subskills.map((subskill) => subskill.title).filter((title) => /\d/.test(title));
  // The order counts too: Pre 1, Post 1, Pre 2 and so on, which depends on the order of the
  // lessons in school().
  expect(numbered).toEqual(["1", "2", "3"].flatMap((n) => [`Pre-Assessment ${n}`, `Post-Assessment ${n}`]));
});

test("every question can be answered", () => {
  const unanswerable = sample.activities
    .flatMap((activity) => activity.questions)
    .filter((question) => {
      if (question.type !== "multichoice") return false;
      const right = question.alternatives.filter((answer) => answer.score_if_chosen === "1").length;
      const texts = new Set(question.alternatives.map((answer) => answer.answer));
      // A translation without alternatives has no length to compare and so fails; a question with
      // no translations passes.
      const translated = Object.values(question.locale).every(
        (copy) => copy.alternatives?.length === question.alternatives.length,
      );
      // With three different answers, one or two may be right, but not none and not all three. Two
      // answers with the same text fail as well.
      return !right || right === texts.size || texts.size < question.alternatives.length || !translated;
    });
  expect(unanswerable.map((question) => question.title)).toEqual([]);
});

const stored = (path: string): string => join(import.meta.dirname, "files", path);

test("every file is there", () => {
  // The look-behind wants a quote or a slash, so a path is found at the start of a string and also
  // inside a longer one, as in sites/default/files/pictures/maths.svg. A name ends at the first
  // character outside the class, such as a space.
  const named = JSON.stringify(sample).match(/(?<=["/])(pictures|documents|pages|videos)\/[\w./-]+/g) ?? [];
  expect([...new Set(named)].filter((path) => !existsSync(stored(path)))).toEqual([]);
});

test("every video has its renditions, as long as its record says", () => {
  for (const { type, url, duration, renditions = ["240", "480", "720"] } of sample.workouts) {
    if (type !== "Video") continue;
    // A video's url names a folder whose files repeat its last part: videos/water leads to
    // videos/water/water_480.mp4.
    const name = `${url}/${url.split("/").at(-1)}`;
    expect(existsSync(stored(`${name}_480.mp4`)), name).toBe(true);
    for (const rendition of renditions) {
      const list = readFileSync(stored(`${name}_${rendition}.m3u8`), "utf8");
      // Adds up the segment lengths in the playlist: 10, 10 and 2.5 make 22.5 seconds.
      const seconds = [...list.matchAll(/#EXTINF:([\d.]+)/g)].reduce((sum, [, length]) => sum + Number(length), 0);
      // Segments seldom add up to whole seconds. For a duration of 42, a sum of 41.4 passes and
      // 40.9 fails.
      expect(Math.abs(seconds - Number(duration)), `${name}_${rendition}`).toBeLessThan(1);
    }
  }
});
