/*
 * Lists the test collections open to a user's groups, and sorts the tests of one collection into
 * active, upcoming, attempted and missed. The count route and the four list routes share one path:
 * find the collection, check membership, then classify its tests against the user's results and
 * the portal's clock. The lists are cut to a page before the entries are built.
 */
import type { PortalReply } from "../../src/host/exchange";
import type { ListKind, TestCollectionRecord } from "../../src/services/quiz/series-records";
import { isFinished } from "../attempts";
import { json, type Routes, type SignedInCall, status } from "../route";
import type { Series } from "../school/series";
import type { Activity } from "../school/types";

/**
 * Both the keys of the counts and the paths of the list routes are made from these names.
 */
const KINDS: ListKind[] = ["active", "upcoming", "attempted", "missed"];

/** Test collections, and their tests by how they stand for the user. */
export const seriesRoutes: Routes = {
  "/api/getalltest_collection": (call) => json(collectionsOf(call).map(recordOf)),
  "/api/test_collection/getcount": (call) =>
    withTests(call, (tests) => Object.fromEntries(KINDS.map((kind) => [kind, tests(kind).length]))),
  ...Object.fromEntries(
    KINDS.map((kind) => [
      `/api/test_collection/${kind}activity`,
      (call: SignedInCall) => withTests(call, (tests) => paged(call, tests(kind)).map((test) => entryOf(call, test))),
    ]),
  ),
};

/** Those of the groups that are named, as far as they are the user's. A batch stands for all that its students see. */
function collectionsOf({ portal: { school }, account, query }: SignedInCall): Series[] {
  const named = query("groups").split(",");
  // One named group of type "user" is enough to bring in all the user's own groups; otherwise only
  // the named ones among them count.
  const isBatch = school.groups.some(({ nid, type }) => type === "user" && named.includes(nid));
  const own = account.groups.filter((group) => isBatch || named.includes(group));
  return school.series.filter(({ groups }) => groups.some((group) => own.includes(group)));
}

function recordOf({ nid, title, ranking, product, tests }: Series): TestCollectionRecord {
  return { nid, title, ranking, product, quiz_count: tests.length, subscription: product ? 1 : 0 };
}

/**
 * `answer` receives a function that picks tests by kind, and runs only once the collection is
 * found and shares a group with the user.
 */
function withTests(call: SignedInCall, answer: (tests: (kind: ListKind) => Activity[]) => unknown): PortalReply {
  const { portal, account, query } = call;
  const collection = portal.school.series.find(({ nid }) => nid === query("nid"));
  if (!collection) return status(404);
  if (!collection.groups.some((group) => account.groups.includes(group))) return status(401);
  // Ids that the catalogue does not know drop out.
  const tests = collection.tests.flatMap((nid) => portal.catalog.activity(nid) ?? []);
  return json(answer((kind) => tests.filter((test) => kindOf(call, test) === kind)));
}

function kindOf({ portal, account }: SignedInCall, test: Activity): ListKind {
  // The order of the checks matters: a finished test stays "attempted" even after it has closed or
  // if it is always open.
  if (account.results.some((attempt) => attempt.nid === test.nid && isFinished(attempt))) return "attempted";
  if (test.quiz_always === "1") return "active";
  const now = portal.now() / 1000;
  if (Number(test.quiz_open) > now) return "upcoming";
  // A closing time of 0 is replaced by now, which is not before now, so the test stays active.
  return (Number(test.quiz_close) || now) < now ? "missed" : "active";
}

/** `limit` and `page` (from 0) cut a list. */
export function paged<T>({ query }: SignedInCall, list: T[]): T[] {
  // Without a limit the whole list is one page. A limit of 10 with page 2 gives items 20 to 29.
  const limit = Number(query("limit")) || list.length;
  const first = limit * (Number(query("page")) || 0);
  return list.slice(first, first + limit);
}

function entryOf({ portal: { school, catalog } }: SignedInCall, { nid, questions }: Activity): object {
  // Subjects follow the school's order, each once, however many questions belong to it.
  const subjects = school.skills.filter((skill) => questions.some(({ filed }) => filed?.subject === skill.nid));
  return { ...catalog.record("activity", nid), skill: subjects.map(({ tid }) => tid) };
}
