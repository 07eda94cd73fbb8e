/*
 * Opens one worksheet in the reader under different conditions and checks the address that its
 * frame gets, the PDF address that follows from it, the history that is written and the view that
 * leaving leads to. Every test starts signed in, inside skill 71, sub-skill 22 and group 11, which
 * the reader takes from the controller's variables. The spies sit on shared objects and are taken
 * off after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, setForTest, startSignedIn } from "../../../test/app";
import { expectCleanConsole } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { readRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import type { WorkoutRecord } from "../../core/records";
import { switches } from "../../edition/switches";
import { downloadResourceAsync } from "../../services/files/downloads";
import type { BookOpenParams } from "./book-item-view";
import { pdfAddress } from "./pdf-source";

const WORKSHEET = "22105";

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariables({ activecatid: "71", activecourseid: "22", activegroupid: "11" });
});
afterEach(() => vi.restoreAllMocks());

/**
 * Opens the worksheet and gives the address in the reader's frame, or "" without a frame. Later
 * spreads win: the stored record replaces the empty title and the type where it has its own, and
 * the caller's values replace everything.
 */
async function read(more: Partial<BookOpenParams> = {}): Promise<string> {
  const record = readRecord<WorkoutRecord>("workout", WORKSHEET);
  await open("BookItem", {
    nid: WORKSHEET,
    title: "",
    type: "Document",
    ...record,
    courseid: "22",
    chapterid: "221",
    ...more,
  });
  return byId("ebookview-frame")?.getAttribute("src") ?? "";
}

test("a document comes from the portal, or from the phone once it is there", async () => {
  const online = await read({ page: 2 });
  expect([...new URL(online).searchParams.keys()].join(" ")).toBe(
    "uid nid totalpages serverurl value nstatus videosdomain courseid page youtube_id",
  );
  expect(online).toMatch(/nstatus=online.*courseid=22&page=2/);
  expect(pdfAddress(online)).toContain("http://school.test/sites/default/files/documents/angles.pdf");
  expect(pdfAddress(await read({ pdftype: "link", path: "http://else.test/a b.pdf" }))).toBe(
    "http://else.test/a b.pdf",
  );

  // The download runs on in the background. The reader picks its source when it opens, so reading
  // before the phone reports the file as available would still give the portal's address.
  downloadResourceAsync(WORKSHEET);
  await vi.waitUntil(
    () => JSON.parse(Platform.isContentAvailable(WORKSHEET, "1", 480, "", "ebook")).filestatus === "Available",
  );
  // For a file on the phone the address is built from the stored record, so another server in the
  // query changes nothing.
  const forged = (await read()).replace(/serverurl=[^&]*/, "serverurl=http://else.test");
  expect(pdfAddress(forged)).toBe(`${Platform.getLocalServerPath()}/video/sites/default/files/documents/angles.pdf`);
});

// Row by row: a stored file of type text/html opens as pages, and its old version puts 7 in place
// of the record's value; a file that isn't on the phone counts as pages whatever its type; without
// a type it opens as a PDF; a stored old PDF carries 7 as youtube_id.
test.each([
  [{ filestatus: "Available", type: "text/html", version: "old", youtubeid: "7" }, /showpdf.*value=7&nstatus=offline/],
  [{ filestatus: "Not Available", type: "application/pdf" }, /showpdf.*nstatus=online/],
  [{ filestatus: "Not Available" }, /pdfviewer/],
  [{ filestatus: "Available", version: "old", youtubeid: "7" }, /pdfviewer.*nstatus=offline.*youtube_id=7$/],
])("a file that is %j opens in %s, and is tracked where the edition asks", async (status, viewer) => {
  setForTest(switches, { GA_ENABLED: "true" });
  const trackScreen = vi.spyOn(Platform, "trackScreen");
  vi.spyOn(Platform, "isContentAvailable").mockReturnValue(JSON.stringify(status));
  await read({ title: "Angles" });
  expect(byId("ebookview-frame")?.getAttribute("src")).toMatch(viewer);
  expect(trackScreen).toHaveBeenCalledWith("book-Angles");
});

test("reading is remembered from the opening to the leaving, which leads back to the sub-skill", async () => {
  const write = vi.spyOn(phone.Platform, "addOrUpdateVideoViewHistory");
  await read({ updateVideoViewHistory: "false" });
  expect(write).not.toHaveBeenCalled();
  // The first opening wrote nothing, so the two calls read below are this opening and the leaving
  // after it.
  await read();
  CONTROLLER.onBack();
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Course");
  const [opened, left] = write.mock.calls.map(([record]) => JSON.parse(record));
  expect(opened).toMatchObject({
    resourceid: WORKSHEET,
    courseid: "22",
    chapterid: "221",
    categoryid: "71",
    endtime: "0",
  });
  // The shared session ties the record of the leaving to that of the opening, whose endtime was
  // still "0".
  expect(left).toMatchObject({ session: opened.session, resourceid: WORKSHEET, viewmode: 1 });
  expect(Number(left.endtime)).toBeGreaterThan(0);
});

test("a task that the portal refuses ends the session, upright and without zoom", async () => {
  chooseGeneric();
  switches.TASK_ENABLED = "true";
  answer("/api/task/update", "", 403);
  const [turn, zoom] = [vi.spyOn(Platform, "setDeviceOrientation"), vi.spyOn(Platform, "enableZoom")];
  await read({ mode: "task", task_id: "3", task_status: 0 });
  await vi.waitUntil(() => CONTROLLER.activeViewName.startsWith("Signin"));
  // Opening the reader already frees the orientation and turns zoom on, so only the last calls
  // tell how the session was left.
  expect([turn.mock.lastCall, zoom.mock.lastCall]).toEqual([["portrait"], [false]]);
});

test("a document that a link has opened without a sub-skill leads to its skill", async () => {
  await read();
  CONTROLLER.setVariable("activecourseid", "");
  // Stubbed so that no view is loaded and only the destination counts.
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValue(undefined);
  CONTROLLER.onBack();
  await vi.waitUntil(() => loadView.mock.calls.length > 0);
  expect(loadView).toHaveBeenCalledWith("Category", "71");
});

test("the books screen reads the sub-skill of the page's address and leads back to the skill", async () => {
  expectCleanConsole();
  // The books screen takes its sub-skill from the window's address; this changes the address
  // without loading a page.
  window.history.replaceState(null, "", "?courseid=22");
  const read = vi.spyOn(phone.Platform, "getRelatedObjects");
  CONTROLLER.setVariables({ activecatid: "71", activecourseid: "22" });
  await open("Books");
  expect(read).toHaveBeenCalledWith("subskill", "22", "book");
  CONTROLLER.onBack();
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Category");
  expect(CONTROLLER.getVariable("activecourseid")).toBe("");
});
