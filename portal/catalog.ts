import type { Activity, Break, Question, School, Workout } from "./school/types";

/** Where the school's files lie on the portal. Replies get the portal's address put before it. */
export const FILES = "/sites/default/files/";

export type RecordType = "skill" | "subskill" | "module" | "workout" | "supportdocs" | "book" | "activity";

/** A record as the app reads it. */
export interface Delivered {
  nid: string;
  group: string[];
  skill?: string[];
  subskill?: string[];
  module?: string[];
  captions?: { nid: string }[];
  [field: string]: unknown;
}

/** The school's content as the app reads it: records with their links upwards, and lists in display order. */
export interface Catalog {
  record(type: RecordType, nid: string): Delivered | undefined;
  /** Records of the ids, in their order; unknown ids are left out. */
  records(type: RecordType, nids: readonly string[]): Delivered[];
  /** Ids of a group's skills, and of the sub-skills that one of them has in that group. */
  skillsOf(group: string): string[];
  subskillsOf(skill: string, groups: readonly string[]): string[];
  /** Ids below a node, as the school lists them. */
  children(parent: "subskill" | "module", nid: string): Children;
  /** Ids of the sub-skills that hold an item; of a sub-skill, itself. */
  subskillsWith(nid: string): readonly string[];
  workout(nid: string): Workout | undefined;
  activity(nid: string): Activity | undefined;
  question(nid: string): Question | undefined;
  /** Takes an activity that a user has made. */
  add(activity: Activity): void;
}

interface Children {
  module: string[];
  book: string[];
  activity: string[];
  workout: string[];
  supportdocs: string[];
}

export function createCatalog(school: School): Catalog {
  const subskills = new Map(school.subskills.map((subskill) => [subskill.nid, subskill]));
  const modules = new Map(school.modules.map((module) => [module.nid, module]));
  const items = new Map(
    [...school.workouts, ...school.supportdocs, ...school.books].map((item) => [item.nid, item] as const),
  );
  const activities = new Map(school.activities.map((activity) => [activity.nid, activity]));
  const asked = [
    ...school.activities.flatMap((activity) => activity.questions),
    ...school.workouts.flatMap(({ breaks = [] }) => breaks.flatMap((pause) => pause.question ?? [])),
  ];
  const questions = new Map(asked.map((question) => [question.nid, question]));

  const parents = upwards(school);
  const up = (nid: string, type: "module" | "subskill" | "skill"): string[] => [...(parents.get(nid)?.[type] ?? [])];
  const groupsOf = (holders: string[]): string[] => [
    ...new Set(holders.flatMap((subskill) => subskills.get(subskill)?.group ?? [])),
  ];
  const groupsOfQuiz = (nid: string): string[] =>
    school.series.find(({ tests }) => tests.includes(nid))?.groups ?? groupsOf(up(nid, "subskill"));

  const records: Record<RecordType, Map<string, Delivered>> = {
    skill: index(
      school.skills.map(({ subskill, ...skill }, at) => ({
        ...skill,
        ...picture(skill.nid, skill.thumbnail_filename),
        rank: rank(at),
        group: skill.group ?? groupsOf(subskill),
      })),
    ),
    subskill: index(
      school.subskills.map(({ book: _books, activity: _activities, ...subskill }, at) => ({
        ...subskill,
        ...picture(subskill.nid, subskill.thumbnail_filename),
        rank: rank(at),
        skill: up(subskill.nid, "skill"),
      })),
    ),
    module: index(
      school.modules.map(({ supportdocs: _documents, ...module }, at) => ({
        ...module,
        rank: rank(at),
        skill: up(module.nid, "skill"),
        subskill: up(module.nid, "subskill"),
        group: groupsOf(up(module.nid, "subskill")),
      })),
    ),
    workout: index(school.workouts.map(deliverItem)),
    supportdocs: index(school.supportdocs.map(deliverItem)),
    book: index(school.books.map(deliverItem)),
    activity: index(school.activities.map(deliverActivity)),
  };

  function deliverActivity({ questions, ...activity }: Activity): Delivered {
    const groups = activity.groups ?? groupsOfQuiz(activity.nid);
    return {
      ...activity,
      question_count: questions.length,
      max_score: marksOf(questions),
      courses: up(activity.nid, "subskill"),
      // Unlike all other records an activity names its skills by their term ids.
      skill: up(activity.nid, "skill").flatMap((id) => school.skills.find(({ nid }) => nid === id)?.tid ?? []),
      group: groups,
      groups,
    };
  }

  function deliverItem(item: Workout, at: number): Delivered {
    const { captions, breaks, index: _sections, renditions: _renditions, series: _series, ...record } = item;
    const holders = up(item.nid, "subskill");
    return {
      ...record,
      ...address(item),
      thumbnail_id: item.nid,
      thumbnail_filename: item.thumbnail_filename.split("/").at(-1),
      rank: rank(at),
      captions: (captions ?? []).map(({ file, ...caption }) => ({ ...caption, filepath: FILES + file })),
      breaks: breaks?.length ? schedule(breaks) : "",
      module: up(item.nid, "module"),
      subskill: holders,
      skill: up(item.nid, "skill"),
      group: groupsOf(holders),
    };
  }

  const catalog: Catalog = {
    record: (type, nid) => records[type].get(nid),
    records: (type, nids) => nids.flatMap((nid) => records[type].get(nid) ?? []),
    skillsOf: (group) =>
      school.skills.filter((skill) => catalog.subskillsOf(skill.nid, [group]).length > 0).map((skill) => skill.nid),
    subskillsOf(skill, groups) {
      const { subskill = [], group = groups } = school.skills.find(({ nid }) => nid === skill) ?? {};
      const isTheirs = (own: readonly string[] = []) => own.some((nid) => groups.includes(nid));
      return isTheirs(group) ? subskill.filter((nid) => isTheirs(subskills.get(nid)?.group)) : [];
    },
    children(parent, nid) {
      const subskill = parent === "subskill" ? subskills.get(nid) : undefined;
      const module = parent === "module" ? modules.get(nid) : undefined;
      return {
        module: subskill?.module ?? [],
        book: subskill?.book ?? [],
        activity: subskill?.activity ?? [],
        workout: module?.workout ?? [],
        supportdocs: module?.supportdocs ?? [],
      };
    },
    subskillsWith: (nid) => (subskills.has(nid) ? [nid] : up(nid, "subskill")),
    workout: (nid) => items.get(nid),
    activity: (nid) => activities.get(nid),
    question: (nid) => questions.get(nid),
    add(activity) {
      activities.set(activity.nid, activity);
      records.activity.set(activity.nid, deliverActivity(activity));
    },
  };
  return catalog;
}

/** The marks that the questions can bring. */
export function marksOf(questions: readonly Question[]): number {
  return questions.reduce((sum, question) => sum + Number(question.max_score), 0);
}

/** The address of a user's picture that lies among the school's files; nothing for none, or for an upload. */
export function schoolPicture(image: string): string | undefined {
  return image && !image.startsWith("data:") ? FILES + image : undefined;
}

function index(records: Delivered[]): Map<string, Delivered> {
  return new Map(records.map((record) => [record.nid, record]));
}

function rank(at: number): string {
  return String(at + 1);
}

/** The query is part of the address: the app cuts it off to find its local copy. */
function picture(nid: string, path: string): Record<string, string> {
  return { thumbnail_id: nid, thumbnail_filename: `${FILES}${path}?nid=${nid}` };
}

/** `url` is the file's path without the portal, `resourceurl` its full address; the app makes local paths from both. */
function address(item: Workout): Record<string, string> {
  if (item.source === "Link" || item.type === "Assessment" || item.series || !item.url) return { url: item.url };
  // A phone unpacks it into a folder named by its id.
  if (item.converted) return { url: `${FILES.slice(1)}${item.nid}/document` };
  const file = filePath(item);
  return { url: (FILES + file).slice(1), resourceurl: `${FILES}${file}?nid=${item.nid}` };
}

/** The item's file below the school's files. */
export function filePath(item: Workout): string {
  return item.type === "Video" ? `${item.url}/${item.url.split("/").at(-1)}_480.mp4` : item.url;
}

/** Start to break to end, both in milliseconds. */
function schedule(breaks: Break[]): Record<string, Record<string, string | null>> {
  const starts: Record<string, Record<string, string | null>> = {};
  for (const { duration, breakId, timeout } of breaks) {
    starts[duration] ??= {};
    starts[duration][breakId] = timeout ? String(Number(timeout) * 1000) : null;
  }
  return starts;
}

type Parents = Record<"module" | "subskill" | "skill", Set<string>>;

/** Where each node hangs, on every level above it. An activity also hangs where a workout opens it. */
function upwards(school: School): Map<string, Parents> {
  const parents = new Map<string, Parents>();
  const hang = (nid: string, path: { module?: string; subskill?: string; skill: string }): void => {
    const own = parents.get(nid) ?? { module: new Set(), subskill: new Set(), skill: new Set() };
    parents.set(nid, own);
    own.skill.add(path.skill);
    if (path.subskill) own.subskill.add(path.subskill);
    if (path.module) own.module.add(path.module);
  };
  const modules = new Map(school.modules.map((module) => [module.nid, module]));
  const subskills = new Map(school.subskills.map((subskill) => [subskill.nid, subskill]));
  const assessments = new Map(
    school.workouts.map(({ nid, type, url, series = [] }) => [nid, type === "Assessment" ? [url] : series]),
  );
  for (const skill of school.skills) {
    for (const subskillId of skill.subskill) {
      const subskill = subskills.get(subskillId);
      if (!subskill) continue;
      hang(subskillId, { skill: skill.nid });
      const path = { skill: skill.nid, subskill: subskillId };
      for (const nid of [...subskill.module, ...subskill.book, ...subskill.activity]) hang(nid, path);
      for (const moduleId of subskill.module) {
        const module = modules.get(moduleId);
        for (const nid of [...(module?.workout ?? []), ...(module?.supportdocs ?? [])]) {
          hang(nid, { ...path, module: moduleId });
          for (const activity of assessments.get(nid) ?? []) hang(activity, { ...path, module: moduleId });
        }
      }
    }
  }
  return parents;
}

/** The sections of a video as a record of their own. */
export function videoIndex(workout: Workout | undefined): { nid: string; [field: string]: unknown } | undefined {
  if (!workout?.index?.length) return undefined;
  return { nid: `${workout.nid}-index`, clipping_nid: workout.nid, title: workout.title, items: workout.index };
}
