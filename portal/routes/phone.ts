import type { VideoViewHistoryRecord } from "../../src/host/contract";
import type { DeliveredLink, DeliveredRecord, PhoneReceipt, PhoneReport, UserContent } from "../../src/host/exchange";
import { type Account, award } from "../accounts";
import { isFinished, POINTS_FOR_ATTEMPT, pastAttempt, type QuizAttempt, takeBack } from "../attempts";
import { isResetSince } from "../changes";
import { contentOf } from "../delivery";
import { isOvertaken } from "../once";
import { recallReviews, takeReviews } from "../reviews";
import { json, type Portal, type Routes, type SignedInCall, status } from "../route";
import type { Opened } from "../school/types";

/** What the phone asks for itself: a user's whole content, and the sync of what happened on the phone. */
export const phoneRoutes: Routes = {
  "/api/phone/content": (call) => json(contentFor(call)),
  "/api/phone/sync": (call) => (isOvertaken(call) ? status(409) : json(sync(call))),
};

function contentFor({ portal: { school, catalog }, account, device }: SignedInCall): UserContent {
  const records: DeliveredRecord[] = [];
  const links: DeliveredLink[] = [];
  const keep = (type: string, id: string, content: unknown): void => void records.push({ type, id, content });

  for (const group of school.groups) if (account.groups.includes(group.nid)) keep("group", group.nid, group);
  for (const language of school.languages) keep("lang", language.tid, language);
  for (const schedule of school.batchSchedules) {
    if (!account.groups.includes(schedule.groups)) continue;
    keep("batch_schedule", schedule.groups, schedule);
    links.push(["group", schedule.groups, "batch_schedule", schedule.groups]);
  }
  keep("learning_path_settings", "learning_path_settings", school.learningPathSettings);
  keep("program_list", "program_list", school.programs);
  keep("userproducts", account.uid, account.products);

  const content = contentOf(catalog, account.groups);
  return {
    records: [...records, ...content.records],
    links: [...links, ...content.links],
    learningPaths: account.learningPaths.map((path) => ({ ...path, uid: account.uid })),
    subscriptions: account.subscriptions,
    subskillStatus: account.subskillStatus,
    quizResults: account.results,
    contests: Object.values(account.contests),
    reviews: Object.values(account.reviews),
    viewHistory: account.viewHistory,
    notes: account.notesTaken.map((note) => ({ ...note, nid: nameOn(device, note.nid) })),
  };
}

/** Takes over what the phone reports. What was reported before gets the same id again, and is not stored twice. */
function sync({ portal, account, body, device }: SignedInCall): PhoneReceipt {
  const report = body as Partial<PhoneReport>;
  const attempts = (report.quizResults ?? []) as QuizAttempt[];
  const quizResults = Object.fromEntries(
    attempts.map((attempt) => [attempt.result_id, takeAttempt(portal, account, attempt)]),
  );
  const withdrawn = (report.withdrawnAttempts ?? []).flatMap((own) => account.uploads[own] ?? []);
  takeBack(account, withdrawn);
  const views = (report.viewHistory ?? []).filter(
    ({ courseid, starttime }) => !isResetSince(portal, account.uid, String(courseid), Number(starttime)),
  );
  account.viewHistory = merged(account.viewHistory, views, ["resourceid", "starttime"]);
  const known = new Set(account.notesTaken.map(({ nid }) => nid));
  const notes = (report.notes ?? []).map((note) =>
    known.has(note.nid) ? note : { ...note, nid: `${note.nid}@${device}` },
  );
  account.notesTaken = merged(account.notesTaken, notes, ["nid"]);
  if (report.subskillStatus) account.subskillStatus = merged(account.subskillStatus, report.subskillStatus, ["nid"]);
  return { quizResults, ...takeReviews(portal, account, report) };
}

/** Keeps an attempt that was begun on the phone, or ends one that was begun here, once each. Gives its id. */
function takeAttempt({ accounts }: Portal, account: Account, attempt: QuizAttempt): string {
  const { result_id } = attempt;
  if (!result_id.startsWith("temp_")) {
    const begun = account.results.find((known) => known.result_id === result_id);
    if (begun && !isFinished(begun) && isFinished(attempt)) {
      Object.assign(begun, attempt, { uid: account.uid });
      award(account, POINTS_FOR_ATTEMPT);
    }
    return result_id;
  }
  const known = account.uploads[result_id];
  if (known) return known;
  const id = accounts.newId();
  account.uploads[result_id] = id;
  account.results.push({ ...attempt, result_id: id, uid: account.uid });
  if (isFinished(attempt)) award(account, POINTS_FOR_ATTEMPT);
  return id;
}

/**
 * Two phones may give notes one name, since it tells only the place. So here a note's name ends with the address of the
 * phone that it was taken on, and only that phone gets it without.
 */
function nameOn(device: string, nid: string): string {
  const end = `@${device}`;
  return nid.endsWith(end) ? nid.slice(0, -end.length) : nid;
}

/** The entries with news put in: an entry with the same key is replaced in its place. */
function merged<T>(entries: readonly T[], news: readonly T[], key: (keyof T)[]): T[] {
  const keyOf = (entry: T): string => key.map((field) => String(entry[field])).join(" ");
  const all = new Map([...entries, ...news].map((entry) => [keyOf(entry), entry]));
  return [...all.values()];
}

/** Fills the accounts with what the school says has happened so far. */
export function recallPast(portal: Portal): void {
  for (const account of portal.accounts.all) {
    // Phones remember the attempts by their ids, so these are the same in every run of the portal.
    account.results = account.attempts.flatMap(
      (past, at) => pastAttempt(portal.catalog, account.uid, past, `${account.uid}${past.nid}${at}`) ?? [],
    );
    recallReviews(account);
    account.viewHistory = account.history.map((opened) => viewOf(portal, account, opened));
    account.notesTaken = account.notes.map(({ workout, duration, note }) => ({
      nid: `notes_${workout}_${duration}`,
      uid: account.uid,
      resourceid: workout,
      duration,
      note,
    }));
  }
}

function viewOf(
  { catalog }: Portal,
  { uid, groups }: Account,
  { workout, time, reached }: Opened,
): VideoViewHistoryRecord {
  const record = catalog.record("workout", workout);
  const item = catalog.workout(workout);
  const isVideo = item?.type === "Video";
  const isQuiz = item?.type === "Assessment";
  const groupid = groups.find((own) => record?.group.includes(own)) ?? "";
  const length = isVideo ? Number(item.duration) : isQuiz ? 2 : 1;
  return {
    totalduration: isVideo ? item.duration : length,
    duration: reached ?? length,
    count: "1",
    timestamp: "",
    updatedtime: "",
    createdtime: "",
    uid,
    resourceid: workout,
    starttime: String(time),
    endtime: String(time + (isVideo ? (reached ?? length) : 60)),
    agent: "mobile",
    courseid: record?.subskill?.[0] ?? "",
    groupid,
    categoryid: catalog.skillsOf(groupid).find((nid) => record?.skill?.includes(nid)) ?? "",
    chapterid: record?.module?.[0] ?? "",
    session: `${uid}-${time}`,
    ...(isQuiz ? { type: "activity" } : {}),
    status: reached === undefined ? "completed" : "viewed",
    viewmode: 1,
  };
}
