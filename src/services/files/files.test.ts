import "./templates/download.hbs";
import { beforeEach, describe, expect, test, vi } from "vitest";
import { startSignedIn } from "../../../test/app";
import { answer, answerWith, phone, restartPhone } from "../../../test/phone";
import { readRecord, saveRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { renderMarkup } from "../../core/templates";
import { OBJECT_RESOURCE_FOLDER } from "../../edition/addresses";
import { downloadModifiedCategory, downloadModifiedChapter, downloadModifiedResource } from "./changes";
import { MobileResourceService } from "./resource-service";

const VIDEO = "22101";
const DOCUMENT = "22105";
const QUIZ = "22103";
/** A text on its own page, without a file. */
const TEXT = "33101";

const files = () => CONTROLLER.getService("ContentUtils");
const resources = new MobileResourceService();
const sent = (path: string): number => phone.requests.filter(({ address }) => address.startsWith(path)).length;

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariable("activecatid", "71");
  answer("/api/downloadworkout", "x".repeat(1000));
});

test("a change of an unknown kind fetches nothing", () => {
  const fetch = vi.spyOn(Platform, "downloadForm");
  for (const follow of [downloadModifiedCategory, downloadModifiedChapter, downloadModifiedResource]) {
    for (const operation of ["moved", "modified"]) follow({ nid: "1", changed: "2", operation });
  }
  expect(fetch).toHaveBeenCalledTimes(3);
});

/** The rows of these workouts, as a list screen shows them. */
function showRows(...nids: string[]): WorkoutRecord[] {
  const items = nids.map((nid) => workout(nid));
  document.body.innerHTML = items.map((item) => renderMarkup("download", item)).join("");
  files().checkDownloadStatus(items, "workout", "22");
  return items;
}

function workout(nid: string): WorkoutRecord {
  const record = readRecord<WorkoutRecord>("workout", nid);
  if (!record) throw new Error(`no workout ${nid}`);
  return record;
}

function row(nid: string): { state: string; percent: string } {
  const button = document.querySelector(`.download_button[nid="${nid}"]`);
  const status = document.querySelector(`.download_wrapper[nid="${nid}"] .download_status`);
  const isHidden = status?.parentElement?.classList.contains("hidden");
  return {
    state: button?.className.replace("icon_button download_button ", "") ?? "",
    percent: isHidden ? "" : (status?.textContent ?? ""),
  };
}

/** What the ten-second timer does. */
function redraw(): void {
  for (const item of state.DOWNLOAD_FILES_IN_PROGRESS) files().displayProgress(item);
}

async function arrived(nid: string): Promise<void> {
  await vi.waitUntil(() => !Platform.isFileAddedForDownload(nid));
}

describe("a download", () => {
  test("shows its percentage, survives a restart, and is then served without the portal", async () => {
    const [item] = showRows(VIDEO, TEXT);
    expect(row(VIDEO).state).toBe("download");
    expect(row(TEXT).state).toBe("download hidden");

    phone.online = false;
    files().fileDownload(item, "480", "", "", "22", "workout", "71");
    expect(phone.shown.toasts).toEqual(["Video added for downloading"]);
    expect(row(VIDEO)).toEqual({ state: "inprogress", percent: "0%" });
    files().fileDownload(item, "480", "", "", "22", "workout", "71");
    expect(phone.shown.toasts).toHaveLength(1);

    await Promise.resolve();
    restartPhone();
    state.DOWNLOAD_FILES_IN_PROGRESS = [];
    showRows(VIDEO);
    expect(row(VIDEO)).toEqual({ state: "inprogress", percent: "0%" });
    phone.start();
    await arrived(VIDEO);
    redraw();
    expect(row(VIDEO)).toEqual({ state: "delete", percent: "" });
    expect(state.DOWNLOAD_FILES_IN_PROGRESS).toEqual([]);
    const request = phone.requests.find(({ address }) => address.startsWith("/api/downloadworkout"));
    expect(request?.address).toContain(
      `nid=${VIDEO}&redirect=true&format=480&uid=9001&auth=true&download=true&courseid=22&cat_id=`,
    );

    phone.online = false;
    phone.requests.length = 0;
    const path = "/video/sites/default/files/videos/angles/angles_480.mp4";
    expect(resources.getResourcePath(VIDEO, "22", "71")).toEqual(["offline", Platform.getLocalServerPath() + path]);
    expect(phone.requests).toEqual([]);
  });

  test("can be paused, resumed and deleted with its whole sub-skill", async () => {
    const course = CONTROLLER.getService("Course");
    answerWith("/api/downloadactivity", () => {
      throw new Error("no connection");
    });
    showRows(VIDEO, DOCUMENT, QUIZ);
    document.body.insertAdjacentHTML("beforeend", `<i class="downloaded_content_status" id="content_status_22"></i>`);
    Platform.addOrUpdateCourseDownloadStatus("22", 1);
    course.downloadAllResourcesOfCourse("22");
    expect(phone.shown.toasts).toEqual([]);
    expect(CONTROLLER.getVariable("courseleveldownload")).toBe("");
    expect(row(QUIZ).state).toBe("inprogress");
    await arrived(VIDEO);
    files().showDownloadProgressForCourse();
    expect(document.querySelector("#content_status_22")?.textContent).toMatch(/^[1-4]\/6$/);

    course.pauseAllDownloadsOfCourse("22");
    showRows(VIDEO, QUIZ);
    expect([row(VIDEO).state, row(QUIZ).state]).toEqual(["delete", "inprogress paused"]);
    course.resumeAllDownloadsOfCourse("22");
    expect(Platform.getFilePauseState("221030")).toBe(false);
    course.deleteAllDownloadsOfCourse("22");
    showRows(VIDEO, QUIZ);
    expect([row(VIDEO).state, row(QUIZ).state]).toEqual(["download", "download"]);
  });

  test("that the portal refuses leaves no percentage and no counter behind", async () => {
    answer("/api/downloadworkout", "", 401);
    const [item] = showRows(VIDEO);
    const counter = document.createElement("i");
    Object.assign(counter, { className: "downloaded_content_status", id: "content_status_22" });
    document.body.append(counter);
    Platform.addOrUpdateCourseDownloadStatus("22", 1);
    files().fileDownload(item, "480", "", "", "22");
    files().showDownloadProgressForCourse();
    expect(counter.textContent).toBe("0/1");
    await arrived(VIDEO);
    redraw();
    files().showDownloadProgressForCourse();
    expect([counter.textContent, phone.shown.toasts.at(-1)]).toEqual(["", "This file can't be downloaded."]);
    expect(row(VIDEO)).toEqual({ state: "download", percent: "" });
  });

  test("of a newer version is offered, and the earlier one plays until it has arrived", async () => {
    resources.downloadResourceAsync(VIDEO);
    await arrived(VIDEO);
    saveRecord("workout", VIDEO, { ...workout(VIDEO), youtube_id: "2" });
    const [item] = showRows(VIDEO);
    expect(row(VIDEO).state).toBe("download");
    const label = document.querySelector(".new_version_text");
    expect(label?.classList.contains("hidden")).toBe(false);

    phone.online = false;
    files().fileDownload(item);
    expect(label?.classList.contains("hidden")).toBe(true);
    expect(resources.getResourcePath(VIDEO)?.[0]).toBe("offline");
    Platform.cancelDownloads(VIDEO);
    files().showDownloadMessage(VIDEO);
    expect(label?.classList.contains("hidden")).toBe(false);
  });
});

test("a PDF is opened where the phone has unpacked it", async () => {
  resources.downloadResourceAsync(DOCUMENT);
  await arrived(DOCUMENT);
  expect(sent("/api/downloadworkout/zip?")).toBe(1);
  const source = resources.getResourcePath(DOCUMENT, "22", "71");
  expect(source).toEqual(["offline", `${OBJECT_RESOURCE_FOLDER}/video/sites/default/files/documents/angles.pdf`]);
});

describe("without a file on the phone", () => {
  test("a video streams, and the network says what is missing", () => {
    const [mode, address] = resources.getResourcePath(VIDEO, "22", "71") ?? [];
    expect(mode).toBe("online");
    expect(address).toMatch(/format=240,480,720&uid=9001&auth=true&courseid=22&cat_id=\w+&stream=m3u8/);
    phone.online = false;
    expect(resources.getResourcePath(VIDEO)).toEqual(["error", "File has not been downloaded"]);
    saveRecord("workout", "1", { ...workout(VIDEO), nid: "1", source: "Link" });
    expect(resources.getResourcePath("1")).toEqual(["error", "Internet connectivity is required to view this content"]);
    expect(CONTROLLER.getVariable("resourcemode")).toBe("error");
  });

  test("the portal's answer says whether it may be opened, and a refusal keeps the last addresses", () => {
    answer("/api/downloadworkout", [{ videourl: { "480": "http://school.test/a" } }]);
    expect(files().getResourceStatus(VIDEO, "mp4", "22", "", "7")).toBe(200);
    answer("/api/downloadworkout", "", 401);
    expect(files().getResourceStatus(VIDEO, "mp4")).toBe(401);
    expect(CONTROLLER.getVariable("activeresourcepath")).toEqual({ "480": "http://school.test/a" });
  });
});

test("a user without a sign-in is told which card holds a sub-skill", () => {
  state.USER_PRODUCT_TYPE = "offline";
  const cards: Record<string, string> = {
    "product.toc": JSON.stringify({
      a: {
        name: "x",
        list: [
          { nid: 22, sdcard: "SD2" },
          { nid: "23", sdcard: "SD1" },
        ],
      },
    }),
    "content.toc": JSON.stringify({ Maths: [{ nid: "23" }] }),
  };
  vi.spyOn(Platform, "getDataFromExternalFileSystem").mockImplementation((name) => cards[name] ?? "");
  saveRecord("skill", "71", { nid: "71", title: "Maths" });
  expect(resources.getResourcePath(VIDEO, "22", "71")).toEqual(["error", "Please insert SD card 2 to view this."]);
  expect(files().checkContentAvailableInSdcard("23", "71")).toBeUndefined();
  expect(files().checkContentAvailableInToc("24", "71")).toBe(true);
  cards["product.toc"] = "";
  expect(files().checkContentAvailableInSdcard("22", "71")?.[1]).toBe("Please insert SD card and try again");
});

test("pictures come from the portal until the phone has its copy", async () => {
  const image = "http://school.test/sites/default/files/pictures/big%20angles.svg?nid=22";
  answer("/api/downloadposter", "<svg/>");
  expect(files().getPosterPath("22", image)).toMatch(/^http:\/\/school\.test\/api\/downloadposter\?nid=22&preset=/);
  files().getResourcePosterPath(VIDEO);
  await vi.waitUntil(() => Platform.isFilePresentInDocRoot("/sites/default/files/pictures/big angles.svg"));
  const local = Platform.getLocalServerPath();
  expect(files().getPosterPath("22", image)).toBe(`${local}/sites/default/files/pictures/big%20angles.svg`);
  await vi.waitUntil(() => files().getResourcePosterPath(VIDEO)?.startsWith(`${local}/video/${VIDEO}/`));

  phone.online = false;
  expect(files().getPosterPath("23", image.replace("angles", "other"))).toMatch(/no-image\.svg/);
  saveRecord("skill", "9", { nid: "9", thumbnail_filename: image });
  files().deleteMetaImage("skill", "9");
  expect(Platform.isFilePresentInDocRoot("/sites/default/files/pictures/big angles.svg")).toBe(false);
});

describe("the view history", () => {
  test("counts an opening for the first of the user's groups that reaches the content", () => {
    state.OBJECT_USER_GROUPS = ["7", "9"];
    const save = vi.spyOn(Platform, "addOrUpdateVideoViewHistory");
    const view = JSON.stringify({
      uid: "9001",
      resourceid: VIDEO,
      groupid: "3",
      session: "s",
      starttime: 1,
      endtime: 0,
    });
    resources.addOrUpdateVideoViewHistory(view, { group: ["9", "7"] });
    resources.addOrUpdateVideoViewHistory(view, { group: ["4"] });
    resources.addOrUpdateVideoViewHistory(view);
    expect(save.mock.calls.map(([record]) => JSON.parse(record).groupid)).toEqual(["7", "3", "3"]);
  });

  test.each([
    [0, "00:00"],
    [125.9, "02:05"],
    ["75", "01:15"],
    [3599, "59:59"],
    [3600, "01:00:00"],
  ])("shows %s seconds as %s", (seconds, text) => {
    expect(resources.getVideoDurationFromSeconds(seconds)).toBe(text);
  });
});
