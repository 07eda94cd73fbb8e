/*
 * Checks that what a package in a frame sends ends up in the student's saved record, and that
 * leaving the package waits for its last values. Messages are sent as window events whose source
 * is the frame, since the adapter takes them from nowhere else. openPackage brings the adapter up,
 * send speaks for the package, and writeAtTheEnd lets the frame answer when the app says that it
 * is leaving.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, tap, text } from "../../../test/page";
import { answer } from "../../../test/phone";
import { saveRecord, saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import { state } from "../../core/state";
import { getScormData } from "../../services/files/scorm";
import type { ScormAdapterMessage } from "./messages";

const PLACE = { catid: "71", groupid: "11", courseid: "7", chapterid: "8" };

// A package, and a page that opens only after it.
beforeEach(() => {
  startSignedIn();
  saveTree({
    subskill: { nid: "7", learning_flow: "1" },
    module: { nid: "8", learning_flow: "1" },
    workout: [
      { nid: "41", title: "Package", type: "Scorm 1.2", url: "a/html5conversion/a b/index.html" },
      { nid: "42", title: "Page", type: "html", description: "Read me" },
    ],
  });
  vi.spyOn(Platform, "isContentAvailable").mockReturnValue('{"filestatus":"Available","version":"new"}');
});
afterEach(() => {
  // An adapter that is still open would keep its listeners on the window and save into the next
  // test.
  state.SCORM_ADAPTER?.LMSCommitFromApp();
  vi.restoreAllMocks();
});

async function openPackage(): Promise<void> {
  await open("Resource", { ...PLACE, resourceid: "41" });
  await vi.waitUntil(() => byId("flash_iframe"));
}

/**
 * The source is the package's frame unless a test passes another window to show that it is
 * ignored.
 */
function send(data: ScormAdapterMessage, source = byId<HTMLIFrameElement>("flash_iframe")?.contentWindow): void {
  window.dispatchEvent(new MessageEvent("message", { source, data }));
}

async function run(...records: Record<string, unknown>[]): Promise<void> {
  await openPackage();
  for (const data of records) {
    send({ message: "LMSFinish", data });
    // Saves are named by their millisecond.
    const saved = Date.now();
    await vi.waitUntil(() => Date.now() > saved);
  }
  // Ends the adapter, so that each call of run() stands for one opening of the package.
  state.SCORM_ADAPTER?.LMSCommitFromApp();
}

/** The frame page answers the app's last message with this record. */
function writeAtTheEnd(data: Record<string, unknown>): void {
  vi.spyOn(byId<HTMLIFrameElement>("flash_iframe")?.contentWindow ?? window, "postMessage").mockImplementation(() => {
    // The commit only puts the values into the adapter. LMSLeft then ends its wait, and the save
    // follows, so the commit has to come first.
    send({ message: "LMSCommit", data });
    send({ message: "LMSLeft" });
  });
}

const status = () => JSON.parse(Platform.getVideoViewHistory('{"uid":"9001","resourceid":"41"}')).status;

test("each run's time counts once, only a suspended run resumes, and every student has a record of their own", async () => {
  await run({ location: "1", session_time: 20 }, { location: "2", session_time: 45, exit: "suspend" });
  // However often it saves, a run is one record.
  expect(JSON.parse(Platform.getObjectsOfType("scorm_result")).scorm_result).toHaveLength(1);
  // session_time is the run's time so far: 45 replaces 20, and the total is 45, not 65.
  expect(getScormData("41")).toEqual({ location: "2", total_time: 45, entry: "resume" });
  await run({ session_time: 10 }, { session_time: 30 });

  // A second student on the same phone must not see the first one's record.
  startSignedIn("second@school.test");
  expect(getScormData("41")).toEqual({});
  await run({ location: "9" });
  expect(getScormData("41")).toMatchObject({ location: "9" });
  startSignedIn();
  // The second run adds its last time, 30, to the 45 from before. It ended without "suspend", so
  // entry is empty, while the location it never sent is kept.
  expect(getScormData("41")).toEqual({ location: "2", total_time: 75, entry: "" });
});

test("the next workout opens only after a pass, and gets on its way what the package writes as it ends", async () => {
  await openPackage();
  // The address keeps only what follows "html5conversion/" in the workout's url. The space is
  // encoded three times over: %20, %2520, %252520.
  expect(byId("flash_iframe")?.getAttribute("src")).toBe(
    "http://packages.test/pages/corvath-scorm-adapter.html?path=http%3A%2F%2Fpackages.test%2Fvideo%2F41%2Fa%252520b%2Findex.html",
  );
  // Completed is not yet passed: the history says "viewed" and the next step stays shut.
  send({ message: "LMSCommit", data: { completion_status: "completed" } });
  tap(".res-next-icon");
  await vi.waitFor(() => expect(message()).toContain("earlier steps"));
  expect(status()).toBe("viewed");

  send({ message: "LMSCommit", data: { success_status: "passed" } });
  writeAtTheEnd({ location: "last" });
  tap(".res-next-icon");
  await vi.waitFor(() => expect(text(".inline_html_content")).toBe("Read me"));
  expect([status(), getScormData("41")?.location]).toEqual(["completed", "last"]);
});

// Here the learning flow is "0", and the package is left without a pass. The 401 leads to one
// screen and the quiz to the other; on both ways the package's last location must be saved.
test.each([
  ["UnsubscribedResource", { type: "Video", source: "Upload", filetype: "mp4" }, 401],
  ["Practicequiz", { type: "Test Collection", url: "9", series_attempts: "2" }, 200],
])("a package ends in order too when next leads to the screen %s", async (screen, item, answered) => {
  chooseGeneric();
  const workout = { nid: "42", title: "Next", ...item };
  saveTree({ subskill: { nid: "7", learning_flow: "0" }, module: { nid: "8", learning_flow: "0" }, workout });
  await openPackage();
  // From here the phone's own answer counts again, not the "Available" that was set up for the
  // package.
  vi.mocked(Platform.isContentAvailable).mockRestore();
  answer("/api/downloadworkout", [{ attempts: 0, quiznid: "221030", videourl: {} }], answered);
  writeAtTheEnd({ location: "last" });
  tap(".res-next-icon");
  // Waits for the adapter to be gone as well as for the new screen, since the record is complete
  // only then.
  await vi.waitUntil(() => CONTROLLER.activeViewName === screen && !state.SCORM_ADAPTER);
  expect(getScormData("41")?.location).toBe("last");
});

test("neither another window nor megabytes are saved, a failed save is tried again, and a broken record starts afresh", async () => {
  saveRecord("scorm_result", "41", "no JSON");
  await openPackage();
  // Saved text that can't be parsed counts as no data, and the package opens all the same.
  expect(state.SCORM_ADAPTER?.getData()).toEqual({});
  const save = vi.spyOn(Platform, "saveObject");
  send({ message: "LMSFinish", data: { location: "theirs" } }, window);
  send({ message: "LMSFinish", data: { location: "x".repeat(2_000_000) } });
  // The first message came from the wrong window and the second is too long, so neither may reach
  // the phone.
  expect(save).not.toHaveBeenCalled();

  // Only the first save throws. The adapter still holds its values as unsaved, so the commit on
  // leaving writes them again.
  save.mockImplementationOnce(() => {
    throw new Error("full");
  });
  send({ message: "LMSFinish", data: { location: "mine" } });
  // The frame page never answers: Back goes on all the same.
  CONTROLLER.onBack();
  // With no LMSLeft, the adapter's own timer of 300 milliseconds ends the wait.
  await vi.waitUntil(() => CONTROLLER.activeViewName !== "Resource");
  expect(getScormData("41")?.location).toBe("mine");
});
