/*
 * Runs the exchange between phone and portal through `Platform` calls, then checks what went out
 * and what was kept. A test first sets the portal's replies by path, with `answer` for a fixed one
 * and `answerWith` for one worked out from the request. It then makes work on the phone and lets a
 * sync or an upload run. What it compares are the requests collected in `phone`, the reports
 * parsed from their bodies, and the records and relations left in the store. User 5 and empty
 * replies are in place before each test, so a test sets up only what differs.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { NoteRecord } from "../src/host/contract";
import type { PhoneReport, UserContent } from "../src/host/exchange";
import { startSignedIn } from "../test/app";
import { answer, answerWith, phone, restartPhone, schoolPortal } from "../test/phone";
import { readRecord, saveRecord } from "../test/records";
import { Tables } from "./tables";

const PORTAL = Platform.getPortalDomain();
/**
 * The truthy `is_evaluated` is what makes an attempt ready to be handed over. Tests override it
 * with "" for an attempt that has to stay on the phone.
 */
const ATTEMPT = { nid: "40", uid: "5", is_evaluated: 1 };

/**
 * `isContent` refuses a reply that lacks one of its eight lists, so all of them are here, if
 * empty. `contests` isn't among the eight, and tests add it where they need it.
 */
function content(changes: Partial<UserContent>): UserContent {
  const lists = {
    learningPaths: [],
    subscriptions: [],
    subskillStatus: [],
    quizResults: [],
    viewHistory: [],
    notes: [],
  };
  return { records: [], links: [], ...lists, ...changes };
}

function record(type: string, id: string): UserContent["records"][number] {
  return { type, id, content: { nid: id } };
}

/**
 * `startBackGroundJOB` returns nothing to wait for, hence the polling. If a run is already going,
 * this one follows it directly, with no gap in which the polling could see "0", so both are over
 * when this returns.
 */
async function sync(): Promise<void> {
  Platform.startBackGroundJOB(true);
  await vi.waitFor(() => expect(Platform.isDataSyncHappening()).toBe("0"));
}

/**
 * No children may come back as an empty text, which `JSON.parse` would throw at.
 */
function children(parentType: string, parentId: string, childType: string): string[] {
  return JSON.parse(Platform.getRelationsOfType(parentType, parentId, childType) || "[]");
}

/**
 * The link goes to activity 40 even where `changes` gives the attempt another `nid`.
 */
function saveAttempt(id: string, changes: object = {}): void {
  saveRecord("quiz_result", id, { ...ATTEMPT, result_id: id, ...changes });
  Platform.addRelation("activity", "40", "quiz_result", id);
}

// A run asks for content and for notifications, so both need a readable reply even in tests that
// care for neither. The id is a number here and a text elsewhere; the setter's caller turns it
// into "5".
beforeEach(() => {
  Platform.setUserID(5);
  answer("/api/phone/content", content({}));
  answer("/api/getallnotifications", []);
});

test("a student signs in at the sample school and has the whole content after one request, also after a restart", async () => {
  const body = encodeURIComponent(JSON.stringify({ email: "student@school.test", password: "learn2026" }));
  answerWith("/api/phone/content", schoolPortal());
  const reply = JSON.parse(Platform.makeHttpPostCall(`${PORTAL}/api/login/user`, body));
  const [user] = JSON.parse(reply.data);
  expect(reply).toEqual({ status: 200, data: expect.any(String) });

  // Signing in alone leaves the status as it was; `bootstrapUser` moves it on.
  expect(Platform.getBootstrapStatus()).toBe("ready");
  expect(JSON.parse(Platform.bootstrapUser(JSON.stringify(user))).bootstrap_status).toBe("success");
  // One request for the login and one for the content, which `bring` fetches before it returns.
  expect(phone.requests).toHaveLength(2);
  expect(Platform.getBootstrapStatus()).toBe("completed");
  expect(Platform.isUserExistInDB(JSON.stringify(user))).toBe(true);
  const [path] = JSON.parse(Platform.getUserLearningPath(user.uid));
  expect(children("subskill", path.chapter_nid[0], "module")).not.toEqual([]);

  const signed = Platform.getAuthenticatedURL(`${PORTAL}/api/downloadworkout?nid=1&stream=m3u8`, "GET", "cloud");
  expect(signed).toMatch(/\?token=[\w.-]+&nid=1&stream=m3u8$/);
  // The second request carried the student's session. An address can be handed on, so the token in
  // it has to be something other than that session.
  expect(signed).not.toContain(phone.requests[1].session);
  expect((await phone.fetched(signed, 0)).status).toBe(404);

  await Promise.resolve();
  restartPhone();
  expect(Platform.isUserExistInDB(JSON.stringify(user))).toBe(true);
  expect(children("subskill", path.chapter_nid[0], "module")).not.toEqual([]);
  expect(Platform.getAuthenticatedURL(`${PORTAL}/x`, "GET", "cloud")).toContain("?token=");
});

test("each student's requests and signed addresses go by his own session, also after the other's and a restart", async () => {
  const signIn = (email: string) => {
    const body = JSON.stringify({ email, password: "learn2026" });
    expect(JSON.parse(Platform.makeHttpPostCall(`${PORTAL}/api/login/user`, body)).status).toBe(200);
  };
  /** Whose session goes along, and whether the portal takes it. */
  const sent = () => {
    const token = Platform.getAuthenticatedURL(`${PORTAL}/x`, "GET", "cloud").split("token=")[1];
    const { status } = JSON.parse(Platform.makeHttpGetCall(`${PORTAL}/api/user/isloggedin`));
    return [phone.requests.at(-1)?.session.split(".")[0], token?.split(".")[0], status];
  };
  signIn("second@school.test");
  // The app may ask who has signed in before it names him.
  expect(sent()).toEqual(["9002", "9002", 200]);
  Platform.setUserID("9002");
  expect(sent()).toEqual(["9002", "9002", 200]);

  // A student whom the phone knows signs in without a network.
  Platform.initializeUser('{"uid":"9001"}');
  expect(sent()).toEqual(["", undefined, 403]);
  signIn("student@school.test");
  // Everything up to here ran synchronously, so this is the first turn for callbacks queued as
  // microtasks, just before the restart.
  await Promise.resolve();
  restartPhone();
  expect(sent()).toEqual(["9001", "9001", 200]);
  Platform.initializeUser('{"uid":"9002"}');
  expect(sent()).toEqual(["9002", "9002", 200]);

  // This ends the session of 9002 alone: 9001, who comes back below without signing in again,
  // still has his.
  Platform.makeHttpPostCall(`${PORTAL}/api/logout`, "");
  expect(sent()).toEqual(["", undefined, 403]);
  Platform.initializeUser('{"uid":"9001"}');
  expect(sent()).toEqual(["9001", "9001", 200]);
});

test("a failed first download says why, and is not taken for a complete one", () => {
  answerWith("/api/phone/content", () => ({ status: 500 }));
  // `accept` puts the portal's status into its message.
  expect(JSON.parse(Platform.bootstrapUser('{"uid":"5"}')).bootstrap_message).toContain("500");
  // Had the status been "completed" before, a failure would leave it so.
  expect(Platform.getBootstrapStatus()).toBe("failed");
  phone.online = false;
  expect(JSON.parse(Platform.bootstrapUser('{"uid":"5"}')).bootstrap_status).toBe("failure");
});

test("what happens during a sync is handed over right after it", async () => {
  answer("/api/phone/sync", { quizResults: { temp_quiz_1: "900" }, contests: {} });
  Platform.startBackGroundJOB(true);
  // This comes too late for the first run: `exchange` looks for reports before its first `await`,
  // thus before `startBackGroundJOB` has returned, and found none.
  saveAttempt("temp_quiz_1");
  // The run is still going, so this call queues one more after it, and that one takes the attempt
  // along.
  Platform.startBackGroundJOB(true);
  await vi.waitFor(() => expect(phone.requests.map(({ address }) => address)).toContain("/api/phone/sync?uid=5"));
});

test("a report that arrives after a later one undoes nothing, and neither does content that was asked for before", async () => {
  for (const path of ["/api/phone/content", "/api/getallnotifications"]) answerWith(path, schoolPortal());
  startSignedIn();
  // User, resource and `nid` stay the same, so each write replaces the text instead of adding a
  // note.
  const write = (text: string) => {
    const note = { uid: "9001", resourceid: "10", nid: "n1", duration: 9, note: text, delete: 0 };
    Platform.addOrUpdateNotes(JSON.stringify(note));
  };
  const texts = (notes: NoteRecord[]) => notes.flatMap(({ resourceid, note }) => (resourceid === "10" ? note : []));
  const onPhone = () => texts(JSON.parse(Platform.getAllNotesByUserID("9001", "10")).notes);
  // The reply holds its data as JSON text within JSON, hence the two parses.
  const atPortal = () => texts(JSON.parse(JSON.parse(Platform.makeHttpGetCall("/api/phone/content")).data).notes);
  const { carried } = phone;
  /** Writes and uploads while a sync's first request is on its way to the portal, or its reply on the way back. */
  const overtake = async (text: string, isReplyOnItsWay: boolean) => {
    phone.carried = async (request) => {
      // Put back first of all, so that just one request is overtaken. Otherwise the requests of
      // the exchange that begins anew would write and upload again.
      phone.carried = carried;
      // With the reply on its way back, the portal answers before the new text exists. Otherwise
      // the request is carried only after the upload, and arrives as the older of the two.
      const reply = isReplyOnItsWay && carried(request);
      write(text);
      expect(Platform.uploadQuiz()).toBe(true);
      return reply || carried(request);
    };
    await sync();
    expect([onPhone(), atPortal()]).toEqual([[text], [text]]);
  };
  write("old");
  // "old" is still unsent, so the first request is the report with it, and it reaches the portal
  // after the one with "new".
  await overtake("new", false);
  // Nothing is unsent now, so the first request asks for content, and its reply still says "new".
  // The upload has raised `uploads` meanwhile, so `exchange` drops that reply and asks again.
  await overtake("newer", true);
});

test("what is seen while a report is on its way goes with the next one", async () => {
  const sent: unknown[] = [];
  const view = (duration: number) => {
    const item = { uid: "5", resourceid: "10", session: "5-1", starttime: 1, endtime: 2, totalduration: 9, duration };
    Platform.addOrUpdateVideoViewHistory(JSON.stringify(item));
  };
  answerWith("/api/phone/sync", ({ body }) => {
    const [{ duration }] = JSON.parse(body).viewHistory;
    // `push` returns the new length, so the view goes on during the first report only. The receipt
    // for duration 1 must not count as one for duration 9.
    if (sent.push(duration) === 1) view(9);
    return { data: JSON.stringify({ quizResults: {}, contests: {} }) };
  });
  view(1);
  // One run is enough, since `reports` looks for unsent work again after each receipt and finds
  // the longer duration.
  await sync();
  expect(sent).toEqual([1, 9]);
});

test("an attempt that was taken back stays so until the portal has forgotten it and knows it anew", () => {
  // Brings content with exactly these attempts, and answers whether 801 is on the phone
  // afterwards.
  const deliver = (...ids: string[]) => {
    const quizResults = ids.map((id) => ({ ...ATTEMPT, result_id: id }));
    answer("/api/phone/content", content({ quizResults }));
    Platform.bootstrapUser('{"uid":"5"}');
    return readRecord("quiz_result", "801") !== undefined;
  };
  expect(deliver("801")).toBe(true);
  Platform.removeObject("quiz_result", "801");
  // The entries run in order: 801 is still delivered and stays away, then the portal leaves it
  // out, and after that its return counts as a new attempt.
  expect([deliver("801"), deliver(), deliver("801")]).toEqual([false, false, true]);
});

test("what was decided here outlives content that doesn't know it yet", () => {
  const contest = { id: "c1", uid: "5", resultid: "7", question_nid: "4", status: "0" };
  const subskillStatus = [{ nid: "2", status: "0" as const }];
  answer("/api/phone/content", content({ contests: [contest], subskillStatus }));
  Platform.bootstrapUser('{"uid":"5"}');
  // Keeps both decisions from reaching the portal.
  phone.online = false;
  Platform.enableSubskill("2", "5", "6");
  Platform.updateContest("contest", "temp_contest_4", "content", JSON.stringify({ ...contest, status: "1" }), "c1");
  phone.online = true;
  // The reply is the same as before, with status "0" for contest and subskill. The "1" set on the
  // phone has to win in both.
  Platform.bootstrapUser('{"uid":"5"}');
  expect(readRecord("contest", "c1")?.status).toBe("1");
  expect(JSON.parse(Platform.getAllSubskillStatus("5"))).toEqual([{ nid: "2", status: "1" }]);
});

test("new content takes the place of the old: moved, reordered, withdrawn; what was made on the phone stays", () => {
  answer(
    "/api/phone/content",
    content({
      records: [
        record("subskill", "1"),
        record("subskill", "2"),
        record("module", "3"),
        record("module", "4"),
        record("module", "5"),
      ],
      links: [
        ["subskill", "1", "module", "3"],
        ["subskill", "1", "module", "4"],
        ["subskill", "2", "module", "5"],
      ],
    }),
  );
  Platform.bootstrapUser('{"uid":"5"}');
  saveRecord("module", "9", { nid: "9" });
  // Module 9 was in no content, so its absence from the next one doesn't mean that it was
  // withdrawn.
  Platform.addRelation("subskill", "1", "module", "9");

  // Against the first content, module 5 moves from subskill 2 to 1 and stands before 3, and module
  // 4 is gone.
  answer(
    "/api/phone/content",
    content({
      records: [record("subskill", "1"), record("subskill", "2"), record("module", "3"), record("module", "5")],
      links: [
        ["subskill", "1", "module", "5"],
        ["subskill", "1", "module", "3"],
      ],
    }),
  );
  Platform.bootstrapUser('{"uid":"5"}');
  // The portal's children come in the order of its links, and the phone's own after them.
  expect(children("subskill", "1", "module")).toEqual(["5", "3", "9"]);
  expect(children("subskill", "2", "module")).toEqual([]);
  expect(readRecord("module", "4")).toBeUndefined();

  // Another student still has it.
  Platform.bootstrapUser('{"uid":"6"}');
  answer("/api/phone/content", content({}));
  // Module 3 is now missing from the content of user 5, as 4 was before, but user 6 has received
  // it too.
  Platform.bootstrapUser('{"uid":"5"}');
  expect(readRecord("module", "3")).toBeDefined();
});

test("what happened without a network is handed over once, and attempts get the portal's ids in their places", async () => {
  saveAttempt("temp_quiz_40_1", { time_start: 1000 });
  // Not evaluated yet, so it stays out of the report and keeps its temporary id.
  saveAttempt("temp_quiz_40_2", { time_start: 2000, is_evaluated: "" });
  saveRecord("contest", "temp_contest_7", { uid: "5", resultid: "temp_quiz_40_1", status: "0" });
  Platform.addRelation("quiz_result", "temp_quiz_40_1", "contest", "temp_contest_7");
  Platform.addOrUpdateNotes(
    JSON.stringify({ uid: "5", resourceid: "10", nid: "n1", note: "Ask!", duration: 9, delete: 0 }),
  );
  Platform.addOrUpdateVideoViewHistory(
    JSON.stringify({
      uid: "5",
      resourceid: "10",
      session: "5-1",
      duration: 1,
      totalduration: 1,
      starttime: 1,
      endtime: 2,
    }),
  );
  // This starts a run by itself, so the first `sync` below queues another behind it. Still, one
  // report is all that may go out.
  Platform.disableSubskill("2", "5", "6");

  // The portal's content already names the attempt that the receipt calls 801. The two have to end
  // up as one.
  answer("/api/phone/content", content({ quizResults: [{ ...ATTEMPT, result_id: "801" }] }));
  const reports: Record<string, unknown[]>[] = [];
  answerWith("/api/phone/sync", ({ body }) => {
    reports.push(JSON.parse(body));
    return { data: JSON.stringify({ quizResults: { temp_quiz_40_1: "801" }, contests: { temp_contest_7: "802" } }) };
  });
  await sync();
  await sync();

  const counts = Object.entries(reports[0]).map(([list, entries]) => `${list} ${entries.length}`);
  expect(counts.sort()).toEqual([
    "contests 1",
    "notes 1",
    "quizResults 1",
    "reviews 0",
    "subskillStatus 1",
    "viewHistory 1",
    "withdrawnAttempts 0",
    "withdrawnContests 0",
  ]);
  expect(reports).toHaveLength(1);
  const attempts = JSON.parse(Platform.getQuizResultsByUid("40", 5)).quiz_result;
  // 801 has the first place, which `temp_quiz_40_1` held: `rename` changes the id within the list
  // instead of adding it at the end.
  expect(attempts.map((attempt: { result_id: string }) => attempt.result_id)).toEqual(["801", "temp_quiz_40_2"]);
  expect(children("quiz_result", "801", "contest")).toEqual(["802"]);
  // The contest gets its own new id, and its reference to the attempt changes as well.
  expect(readRecord("contest", "802")?.resultid).toBe("801");
});

test("nothing is lost when the portal fails", async () => {
  saveAttempt("temp_quiz_40_1");
  answerWith("/api/phone/sync", () => {
    throw new Error("refused");
  });
  await sync();
  // The attempt is still there after the failed run, so the upload tries again and fails too.
  expect(Platform.uploadQuiz()).toBe(false);
  answer("/api/phone/sync", { quizResults: { temp_quiz_40_1: "801" }, contests: {} });
  expect(Platform.uploadQuiz()).toBe(true);
  expect(Platform.getQuizResultsByUid("", "5")).toContain('"801"');
});

// Each row has a name, the number of reports expected in three minutes, and what changes after the
// failed hand-in. A portal that keeps failing gets one try per `NEXT_TRY`, thus three. A receipt
// or a 403 ends the tries after the first. In the last three rows the timer's turn sends no
// report.
test.each([
  ["the portal fails", 3, () => {}],
  [
    "the portal has taken it",
    1,
    () => answer("/api/phone/sync", { quizResults: { temp_quiz_1: "801" }, contests: {} }),
  ],
  ["the session is over", 1, () => answer("/api/phone/sync", "", 403)],
  ["there is no network", 0, () => Object.assign(phone, { online: false })],
  ["another student is here", 0, () => Platform.setUserID(6)],
  ["the phone was reset", 0, () => Platform.deleteDatabase()],
])("a hand-in that has failed goes out again every minute; when %s, %i times in three", async (_, times, change) => {
  // Needed before the upload, because `reports` sets the timer for the next try while the upload
  // runs.
  vi.useFakeTimers();
  answer("/api/phone/sync", "", 500);
  saveAttempt("temp_quiz_1");
  // Unfinished work stays on the phone, but must not keep the tries going once the other attempt
  // is taken.
  saveAttempt("temp_quiz_2", { is_evaluated: "" });
  expect(Platform.uploadQuiz()).toBe(false);
  // The failed upload itself isn't to be counted.
  phone.requests.length = 0;
  change();
  await vi.advanceTimersByTimeAsync(3 * 60_000);
  // A run whose report was taken goes on to ask for content, so requests of other methods are left
  // out.
  expect(phone.requests.filter(({ method }) => method === "POST")).toHaveLength(times);
  vi.useRealTimers();
});

test("a test that the portal has begun counts as unsent until it is ended there, once; a game ends by itself", async () => {
  const reports: PhoneReport[] = [];
  answerWith("/api/phone/sync", ({ body }) => {
    reports.push(JSON.parse(body));
    return { data: JSON.stringify({ quizResults: { 801: "801" }, contests: {} }) };
  });
  saveRecord("activity", "41", { nid: "41", type: "game" });
  saveAttempt("802", { nid: "41" });
  // An id without "temp" is one that the portal has given. The attempt is sent all the same, while
  // 802 isn't, as its activity is a game.
  saveAttempt("801");
  phone.online = false;
  expect(Platform.uploadQuiz()).toBe(false);
  phone.online = true;
  expect(Platform.uploadQuiz()).toBe(true);
  await sync();
  // The arrays have to match in length too, so this also shows that the later sync sent nothing
  // more.
  expect(reports).toMatchObject([{ quizResults: [{ result_id: "801" }] }]);
});

test("much unsent work goes in portions that a slow line can carry, attempts before what hangs on them", async () => {
  const reports: PhoneReport[] = [];
  answerWith("/api/phone/sync", ({ body }) => {
    expect(body.length).toBeLessThan(50_000);
    const report: PhoneReport = JSON.parse(body);
    reports.push(report);
    // Gives each entry an id made of 9 and the last part of its old one: `temp_quiz_30` becomes
    // 930, and `temp_contest_77` becomes 977.
    const idsOf = (list: Record<string, unknown>[], key: string) =>
      Object.fromEntries(list.map((entry) => [entry[key], `9${String(entry[key]).split("_").at(-1)}`]));
    return {
      data: JSON.stringify({
        quizResults: idsOf(report.quizResults, "result_id"),
        contests: idsOf(report.contests, "id"),
      }),
    };
  });
  saveAttempt("temp_quiz_0", { 0: "x".repeat(40_000) });
  for (let count = 1; count <= 30; count++) saveAttempt(`temp_quiz_${count}`, { 0: "x".repeat(3000) });
  saveRecord("contest", "temp_contest_77", { uid: "5", resultid: "temp_quiz_30" });
  await sync();
  // The attempt of 40,000 characters goes alone, and the thirty smaller ones follow: 1 + 9 + 9 + 9
  // + 3 = 31.
  expect(reports.map(({ quizResults }) => quizResults.length)).toEqual([1, 9, 9, 9, 3]);
  // The contest goes out once, still under the attempt's temporary id. The phone's record names
  // 930 after the receipt.
  expect(reports.flatMap(({ contests }) => contests)).toMatchObject([{ resultid: "temp_quiz_30" }]);
  expect(readRecord("contest", "977")?.resultid).toBe("930");
  expect(Platform.uploadQuiz()).toBe(true);
});

test("a sync that brings nothing new writes nothing", async () => {
  answerWith("/api/phone/content", schoolPortal());
  startSignedIn();
  expect(Platform.getQuizResultsByUid("", "9001")).toContain("result_id");
  // This run may still write; the one after the spy is in place may not.
  await sync();
  const note = vi.spyOn(Tables.prototype, "note");
  await sync();
  // Listing the keys lets a failure name what was written.
  expect(note.mock.calls.map(([, key]) => key)).toEqual([]);
  note.mockRestore();
});

test("work of a student who isn't signed in counts as unsent too", () => {
  answer("/api/phone/sync", { quizResults: {}, contests: {} });
  Platform.addOrUpdateNotes(JSON.stringify({ uid: "6", resourceid: "10", nid: "n1", note: "Ask!", duration: 9 }));
  // Nothing of user 5 is unsent, so the upload itself succeeds. `isHandedOver` also counts the
  // note of user 6, which makes the answer false.
  expect(Platform.uploadQuiz()).toBe(false);
  Platform.setUserID(6);
  expect(Platform.uploadQuiz()).toBe(true);
});

test("the first announcements come with the student, and not only with the next sync", async () => {
  phone.start();
  await sync();
  answer("/api/getallnotifications", [{ nid: "1", created: "1" }]);
  // `welcome` starts a run for a user who has no entry among the notifications yet. User 5 got
  // his, an empty one, in the sync above, so only 6 fetches the new announcement.
  for (const uid of ["5", "6"]) Platform.initializeUser(JSON.stringify({ uid }));
  await vi.waitFor(() => expect(Platform.getNotificationUnReadCount("6")).toBe(1));
  expect(Platform.getNotificationUnReadCount("5")).toBe(0);
});

test("what has waited for a student is handed over as soon as he is back", async () => {
  phone.start();
  Platform.setUserID(6);
  // The note belongs to user 5 while 6 is signed in, and a run reports only for the user who is
  // signed in.
  Platform.addOrUpdateNotes(JSON.stringify({ uid: "5", resourceid: "10", nid: "n1", note: "Ask!", duration: 9 }));
  await sync();
  const sent = () => phone.requests.filter(({ address }) => address === "/api/phone/sync?uid=5").length;
  expect(sent()).toBe(0);
  // Unlike `setUserID`, this calls `welcome`, which finds the waiting report and starts a run.
  Platform.initializeUser(JSON.stringify({ uid: "5" }));
  await vi.waitFor(() => expect(sent()).toBe(1));
});

test("the start hands over what was left, and attempts stay in their order whatever the clock says", async () => {
  // Saved first but with the later start time, so sorting by time would turn the two around.
  saveAttempt("temp_quiz_40_2", { time_start: 2e12 });
  saveAttempt("temp_quiz_40_1", { time_start: 1e12 });
  answer("/api/phone/sync", { quizResults: { temp_quiz_40_2: "802", temp_quiz_40_1: "801" }, contests: {} });
  answer("/api/phone/content", content({ quizResults: ["802", "801"].map((id) => ({ ...ATTEMPT, result_id: id })) }));
  phone.start();
  await vi.waitUntil(() => readRecord("quiz_result", "801"));
  const { quiz_result } = JSON.parse(Platform.getQuizResultsByUid("40", 5));
  expect(quiz_result).toMatchObject([{ result_id: "802" }, { result_id: "801" }]);
});

test("a contest waits for its attempt, and its withdrawal reaches the portal once", async () => {
  const reports: PhoneReport[] = [];
  answerWith("/api/phone/sync", ({ body }) => {
    // Only the first receipt gives the contest an id; the one for the withdrawal has none to give.
    const contests = reports.push(JSON.parse(body)) === 1 ? { temp_contest_7: "802" } : {};
    return { data: JSON.stringify({ quizResults: { temp_quiz_1: "801" }, contests }) };
  });
  saveAttempt("temp_quiz_1", { is_evaluated: "" });
  saveRecord("contest", "temp_contest_7", { uid: "5", resultid: "temp_quiz_1" });
  await sync();
  // The contest could go by itself, but its attempt is unfinished, so nothing is sent at all.
  expect(reports).toEqual([]);
  saveAttempt("temp_quiz_1");
  await sync();
  // The receipt has renamed `temp_contest_7`, so it is taken back under the portal's id.
  Platform.removeObject("contest", "802");
  await sync();
  await sync();
  expect(reports).toMatchObject([{ contests: [{ id: "temp_contest_7" }] }, { withdrawnContests: [{ id: "802" }] }]);
});

// Not one of these has the lists that `isContent` wants or the two objects that `isReceipt` wants.
test.each(["null", "{}", "[{}]", "<html>"])("the reply %s is a failed sync, and nothing is lost", async (body) => {
  for (const path of ["/api/phone/content", "/api/phone/sync", "/api/getallnotifications"]) answer(path, body);
  Platform.updateContent();
  await vi.waitFor(() => expect(phone.shown.toasts).toEqual([expect.stringContaining("failed")]));
  // Notifications are fetched even after the content was refused. An entry without `nid` and
  // `created` is dropped, so `[{}]` counts as none.
  expect(Platform.getNotificationUnReadCount(5)).toBe(0);
  saveAttempt("temp_quiz_1");
  expect(Platform.uploadQuiz()).toBe(false);
  expect(readRecord("quiz_result", "temp_quiz_1")).toBeDefined();
});

test("a form that is asked for without a network is fetched later, once", async () => {
  answer("/form", [1]);
  phone.online = false;
  Platform.downloadForm(`${PORTAL}/form`, "skill");
  phone.online = true;
  // The run's last step fetches the events that are waiting, and the next run must find this one
  // gone.
  await sync();
  await sync();
  expect(phone.requests.filter(({ address }) => address === "/form")).toHaveLength(1);
});

test("a reply reaches the page that has asked, and no later one", async () => {
  const received: string[] = [];
  const openPage = (name: string) => {
    phone.page = { document: {}, receive: () => received.push(name) };
    const request = { url: "/api/gettime", method: "get", data: "", callback: "receive", showdialog: "false" };
    Platform.makeAsyncTaskCall(JSON.stringify(request));
  };
  openPage("first");
  // The first page's reply is still on its way, and this page has a `receive` of the same name
  // that it must not reach.
  openPage("second");
  await vi.waitFor(() => expect(received).not.toEqual([]));
  expect(received).toEqual(["second"]);
});

test("after a request has timed out the phone is offline until the portal answers again", async () => {
  vi.useFakeTimers();
  const silence = () => {
    throw new DOMException("no answer", "TimeoutError");
  };
  for (const path of ["/api/phone/content", "/api/gettime"]) answerWith(path, silence);
  Platform.startBackGroundJOB(true);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(Platform.getNetworkState()).toBe(false);
  // The content address stays silent, so this reply alone has to bring the phone back, without any
  // call from the app.
  answer("/api/gettime", []);
  await vi.advanceTimersByTimeAsync(10_000);
  expect(Platform.getNetworkState()).toBe(true);
  vi.useRealTimers();
});

test("a reset empties the store and the downloads but not the preferences, and no sync fills it again", async () => {
  await phone.files.write("video/10/a.txt", new Blob(["text"]));
  saveRecord("user", "5", { uid: "5" });
  Platform.setPreference("lang", "843");
  Platform.setBootstrapStatus("completed");
  answer("/api/phone/content", content({ records: [record("skill", "1")] }));
  // The request for content is on its way when the reset comes. `reset` raises `resets`, and `ask`
  // then treats the reply as none, or skill 1 would be back in the store.
  Platform.startBackGroundJOB(true);
  expect(Platform.deleteDatabase()).toBe(true);
  await sync();
  expect(await phone.files.read("video/10/a.txt")).toBeUndefined();
  // Joined, the two texts are empty only if both are.
  expect(Platform.getObjectsOfType("user") + Platform.getObjectsOfType("skill")).toBe("");
  expect(Platform.getBootstrapStatus()).toBe("ready");
  expect(Platform.getPreference("lang")).toBe("843");
});
