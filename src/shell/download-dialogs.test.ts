import { beforeEach, expect, test, vi } from "vitest";
import { startPage } from "../../test/app";
import { message, press } from "../../test/page";
import { answerWith, phone } from "../../test/phone";
import { readRecord, saveRecord, saveTree } from "../../test/records";
import { CONTROLLER } from "../core/controller";
import type { WorkoutRecord } from "../core/records";
import { state } from "../core/state";
import { checkResourceDownloadStatus, DOWNLOADED, MISSING } from "../services/files/availability";
import { downloadAllResourcesDialog, reDownloadAndDeleteDialog, showDownloadActionDialog } from "./download-dialogs";

const video = (nid: string): WorkoutRecord => ({
  nid,
  title: `Video ${nid}`,
  type: "Video",
  source: "Upload",
  url: `sites/default/files/${nid}/clip`,
  youtube_id: "1",
});

beforeEach(() => {
  startPage();
  Object.assign(state, { OBJECT_USER_ID: "5", USER_PRODUCT_TYPE: "hybrid" });
  CONTROLLER.setVariable("activegroupid", "90");
  saveTree({ group: "90", skill: "1", subskill: "21", module: "31", workout: { ...video("41") } });
  saveTree({ group: "90", skill: "1", subskill: "22", module: "32", workout: { ...video("42") } });
  answerWith("/api/downloadworkout", () => ({ data: "film", type: "video/mp4" }));
});

async function choose(text: string): Promise<void> {
  press(text);
  expect(document.querySelector("dialog")).toBeNull();
  await vi.waitUntil(() => phone.shown.progress === undefined);
}
const status = (nid: string) => checkResourceDownloadStatus(nid, "workout");

test("a whole skill is downloaded, deleted and downloaded anew", async () => {
  downloadAllResourcesDialog("Choose action", "skill", "1");
  await choose("Download All");
  await vi.waitUntil(() => ["41", "42"].every((nid) => status(nid) === DOWNLOADED));
  expect(phone.shown.toasts).toEqual([]);
  expect(Platform.getTotalFileAddedForDownloadByCategory("90", "1")).toBe(2);

  const asked = phone.requests.length;
  downloadAllResourcesDialog("Choose action", "subskill", "21");
  await choose("Re-Download All");
  await vi.waitUntil(() => status("41") === DOWNLOADED);
  expect(phone.requests.length).toBe(asked + 1);

  phone.online = false;
  downloadAllResourcesDialog("Choose action", "skill", "1");
  press("Re-Download All");
  expect(message()).toBe("Internet is required.");
  await new Promise((later) => setTimeout(later, 600));
  expect(["41", "42"].map(status)).toEqual([DOWNLOADED, DOWNLOADED]);
});

test("the file of an assessment is that of its activity, a game too", async () => {
  const assessment = { nid: "43", title: "Test", type: "Assessment", url: "70" } as const;
  saveTree({ module: "31", workout: assessment });
  saveRecord("activity", "70", { nid: "70", title: "Test", type: "game", changed: "1" });
  downloadAllResourcesDialog("Choose action", "subskill", "21");
  await choose("Download All");
  await vi.waitUntil(() =>
    phone.requests.some(({ address }) => address === "/api/downloadactivity?quizid=70&auth=true"),
  );
  const erase = vi.spyOn(phone.Platform, "deleteFileFromInternalMemory");
  reDownloadAndDeleteDialog("Choose action", assessment);
  await choose("Delete");
  expect(erase).toHaveBeenCalledWith("70");
});

test("a running download can be paused and deleted; afterwards it is missing", async () => {
  answerWith("/api/downloadworkout", () => {
    throw new Error("the line is dead");
  });
  downloadAllResourcesDialog("Choose action", "subskill", "21");
  await choose("Download All");
  showDownloadActionDialog(video("41"));
  await choose("Pause");
  showDownloadActionDialog(video("41"));
  await choose("Resume");
  saveRecord("resource", "41", video("41"));
  showDownloadActionDialog(video("41"));
  await choose("Delete");
  expect(phone.shown.toasts).toEqual(["paused", "resumed", "deleted"].map((what) => `Video 41 download ${what}`));
  expect([status("41"), readRecord("resource", "41")]).toEqual([MISSING, undefined]);
});
