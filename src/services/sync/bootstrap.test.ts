/*
 * Walks a small content tree from the simulated portal into the simulated phone's store, then
 * checks which records arrived and whether the bootstrap status changed. Most cases go through
 * `download`, which stores a group, sets switches for that one test and starts at the top of the
 * tree. The cases with waiting use fake timers, so the pauses between repeated requests pass at
 * once.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { startPage } from "../../../test/app";
import { message, press } from "../../../test/page";
import { answer, answerWith, phone } from "../../../test/phone";
import { readRecord, saveRecord } from "../../../test/records";
import { switches } from "../../edition/switches";
import { downloadAllCategories, downloadAllLanguages, downloadAllQuiz, downloadIndexForResource } from "./bootstrap";

/**
 * One answer for each path, whatever the query. The skill without a `nid` is there to be skipped,
 * and the two activities show whether a failure at the first stops the second.
 */
const TREE = {
  "/api/getallskills": [{ nid: "3", tid: "13" }, { nid: null }],
  "/api/getsubskillsforskill": [{ nid: "7", description: "Long" }],
  "/api/getmodulesforsubskill": [{ nid: "8" }],
  "/api/getworkoutsformodule": [{ nid: "9" }],
  "/api/getvideoindex": { nid: "90" },
  "/api/getsupportdocs": [],
  "/api/getbooksofsubskill": [{ nid: "20" }],
  "/api/getactivityofsubskill": [{ nid: "30" }, { nid: "31" }],
  "/api/getquestionsforactivity": [],
};

beforeEach(() => {
  startPage();
  vi.spyOn(console, "log").mockReturnValue();
  for (const [path, data] of Object.entries(TREE)) answer(path, data);
  // Starting from "started" makes any failure visible, since the download itself only ever sets
  // "failed".
  Platform.setBootstrapStatus("started");
});
afterEach(() => void vi.useRealTimers());

async function download(title: string, set: Partial<typeof switches> = {}): Promise<void> {
  Object.assign(switches, set);
  // Registered before the download starts, so the switches are removed even if the download or a
  // later check fails.
  onTestFinished(() => {
    for (const name of Object.keys(set)) Reflect.deleteProperty(switches, name);
  });
  // The title matters: it is sent to the portal, and "Classic" in it leaves out books and
  // activities.
  saveRecord("group", "1", { nid: "1", title });
  await downloadAllCategories("1");
}

/**
 * Gives the types that have something stored, in this fixed order, which the expected lists have
 * to follow.
 */
const stored = () => ["workout", "videoindex", "book", "activity"].filter((type) => Platform.getObjectsOfType(type));

test.each<[string, Partial<typeof switches>, string[]]>([
  ["Maths", {}, ["workout", "book", "activity"]],
  ["Maths Classic", {}, ["workout"]],
  ["Maths", { VIDEO_INDEX_ENABLED: "true", BS_QUIZ_DISABLE: "true" }, ["workout", "videoindex", "book"]],
])("the group %s with %o gets %j", async (title, set, types) => {
  await download(title, set);
  expect([stored(), Platform.getBootstrapStatus()]).toEqual([types, "started"]);
});

test("a small phone gets records without their descriptions", async () => {
  await download("Maths", { LIMIT_BOOTSTRAP: true });
  expect(readRecord("subskill", "7")).toEqual({ nid: "7" });
});

test("languages, a video's index and a file of questions fail without harm to the rest", async () => {
  // An object cannot be looped over, so this answer throws inside the language download.
  answer("/api/getalllanguages", {});
  answer("/api/getvideoindex", "", 500);
  // Throws while the questions of activity 30 are being saved; finding activity 31 in the store
  // shows that the loop went on.
  vi.spyOn(phone.Platform, "saveDataToFileSystem").mockImplementation(() => {
    throw new Error("no room");
  });
  downloadAllLanguages();
  await download("Maths", { VIDEO_INDEX_ENABLED: "true" });
  expect([readRecord("activity", "31"), Platform.getBootstrapStatus()]).toEqual([{ nid: "31" }, "started"]);
});

test("an index that the portal is still preparing is waited for; offline it counts as missing", async () => {
  vi.useFakeTimers();
  answer("/api/getvideoindex", "", 103);
  // The first request goes out before this call returns, so it still gets 103; the answer set on
  // the next line serves the repeated one.
  const done = downloadIndexForResource("9");
  answer("/api/getvideoindex", { nid: "90" });
  await vi.advanceTimersByTimeAsync(5000);
  await done;
  expect(stored()).toEqual(["videoindex"]);
  phone.online = false;
  await downloadIndexForResource("9");
  expect(Platform.getBootstrapStatus()).toBe("failed");
});

test("after many attempts the user is asked, and again after as many more; then the wait dialog is back", async () => {
  vi.useFakeTimers();
  const asked = vi.fn(() => ({ status: 103 }));
  answerWith("/api/getallskills", asked);
  const done = downloadAllCategories("");
  // The counts are running totals: 102 requests up to the first question, then 100 more up to the
  // second. "OK" goes on asking, "Cancel" gives up, and the group then counts as failed.
  for (const [attempts, choice] of [
    [102, "OK"],
    [202, "Cancel"],
  ] as const) {
    await vi.advanceTimersByTimeAsync(600_000);
    expect(asked).toHaveBeenCalledTimes(attempts);
    expect(message()).toContain("do you want to retry again?");
    expect(phone.shown.wait).toBeUndefined();
    press(choice);
    // Moves no time, but lets the waiting promises run on after the button was pressed.
    await vi.advanceTimersByTimeAsync(0);
    expect(phone.shown.wait).toBe("Initializing content");
  }
  await done;
  expect(Platform.getBootstrapStatus()).toBe("failed");
});

test("the paging of all activities ends when the portal repeats a page", () => {
  // Page 1 gets the same record as page 0, so the paging must end after two requests.
  answer("/api/getallactivity", [{ nid: "40" }]);
  downloadAllQuiz();
  expect(readRecord("activity", "40")).toBeDefined();
  expect(phone.requests.filter(({ address }) => address.includes("getallactivity"))).toHaveLength(2);
});
