/*
 * Runs the catalog, resource and file services against a simulated phone and portal. Setup signs a
 * user in before each test; a test then sets portal replies with `answer`, changes switches and
 * edition values with `setForTest`, and calls a service. The outcome is read from the store, the
 * page or the spied `Platform` calls. Replies and switches have to be in place before the call
 * that depends on them.
 */
import "./templates/download.hbs";
import Handlebars from "handlebars/runtime";
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { setForTest, startSignedIn } from "../../../test/app";
import { text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { readRecord, saveRecord, saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { state } from "../../core/state";
import { renderMarkup } from "../../core/templates";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { MobileGroupService } from "../catalog/group-service";
import { itemRecord } from "./availability";
import { downloadModifiedCategory, downloadModifiedChapter, downloadModifiedResource } from "./changes";
import { OnlineResourceService } from "./online-resource-service";
import { MobileResourceService } from "./resource-service";
import { getTocSdCardInfo } from "./sd-cards";

/**
 * No test creates this workout from nothing: it has to be in the store once the setup has run, as
 * do skill 71 and module 221.
 */
const VIDEO = "22101";

/**
 * Looked up on use, so the controller is asked for nothing before the setup has run.
 */
const skills = () => CONTROLLER.getService("Category");
const files = () => CONTROLLER.getService("ContentUtils");
const resources = new MobileResourceService();
const groups = new MobileGroupService();

beforeEach(() => {
  startSignedIn();
  answer("/api/downloadposter", "<svg/>");
});

/** The downloads that are asked for from now on; none of them runs. */
function watchDownloads(): () => Record<string, string>[] {
  // The returned function reads the calls afresh each time, so it also tells of requests made
  // after an earlier look. Requests of other types than content are dropped.
  const { mock } = vi.spyOn(Platform, "downloadFile").mockImplementation(() => {});
  return () => mock.calls.map(([request]) => JSON.parse(request)).filter(({ type }) => type === "content");
}

describe("skills from the portal", () => {
  const SKILL = { nid: "5", title: "Art", description: "Long", price: "free" };
  const ofGroup = (): string[] =>
    skills()
      .getCategoriesForGroup("8")
      .skill.map(({ nid }) => nid);

  beforeEach(() => saveRecord("group", "8", { nid: "8", title: "Art & craft" }));

  // Both rows get the same body, so the status alone decides whether anything is stored.
  test.each([
    [200, ["5"], "completed"],
    [500, [], "failed"],
  ])("a reply with %s stores %j and leaves the content %s", async (status, stored, content) => {
    setForTest(switches, { LIMIT_BOOTSTRAP: true });
    // The entry whose nid is null must not become a skill: the group ends up with "5" alone.
    answer("/api/getallskills", [{ nid: null }, SKILL], status);
    await skills().getAllCategoriesOnline("8");
    // The query carries the group's title, not its id. Unless it is encoded, the "&" in "Art &
    // craft" would end the parameter early.
    expect(phone.requests.at(-1)?.address).toContain("groups=Art%20%26%20craft");
    expect([ofGroup(), Platform.getBootstrapStatus()]).toEqual([stored, content]);
    if (status === 200) expect(readRecord("skill", "5")).toEqual({ nid: "5", title: "Art" });
  });

  test.each([
    ["8", ["8 has 5"]],
    ["", []],
  ])("those of the group %j wait to be related: %j", (group, relations) => {
    answer("/api/getallskills", [SKILL]);
    // The list is shared state; emptied here, it holds just what the next call adds.
    state.ADD_RELATION_ARRAY = [];
    skills().addCategoriestoUserGroups(group);
    expect(state.ADD_RELATION_ARRAY.map(({ objectid, relobjectid }) => `${objectid} has ${relobjectid}`)).toEqual(
      relations,
    );
  });

  test("those of a pending event join their groups, and the event goes", () => {
    const drop = vi.spyOn(Platform, "removePendingEvent");
    // The skill is stored under its nid "5", not its tid "50". The group list may contain the text
    // "null", which must not gain a skill as if it were a group's id.
    skills().downloadPendingCategories([{ ...SKILL, tid: "50", group: ["null", "8"] }], { id: "3" });
    expect([ofGroup(), skills().getCategoriesForGroup("null").skill]).toEqual([["5"], []]);
    expect(drop).toHaveBeenCalledWith("3");
  });
});

// The types differ when something is modified with offline "0": a skill is fetched again all the
// same, while a module is removed and not fetched. An unknown operation such as "moved" changes
// nothing.
test.each([
  // type, record, operation, offline; the event that is asked for; whether the record stays
  ["skill", "71", "modified", "0", "skill-71", true],
  ["skill", "71", "delete", "1", undefined, false],
  ["module", "221", "created", "1", "module-221", true],
  ["module", "221", "modified", "0", undefined, false],
  ["workout", VIDEO, "modified", "1", `resourcecontent-${VIDEO}`, true],
  ["workout", VIDEO, "moved", "1", undefined, true],
  ["workout", VIDEO, "delete", "1", undefined, false],
] as const)("the notice that %s %s is %s, offline %s", (type, nid, operation, offline, event, stays) => {
  const fetch = vi.spyOn(Platform, "downloadForm").mockImplementation(() => {});
  const apply = { skill: downloadModifiedCategory, module: downloadModifiedChapter, workout: downloadModifiedResource };
  // Without this check a row that expects the record to be gone would also pass if it had never
  // been there.
  expect(readRecord(type, nid)).toBeDefined();
  apply[type]({ nid, changed: "9", operation: operation as "modified", offline });
  // The event's name is the second argument of `downloadForm`; with no call at all it reads as
  // undefined.
  expect([fetch.mock.calls[0]?.[1], readRecord(type, nid) !== undefined]).toEqual([event, stays]);
});

test("a skill is counted whole and searched within a group; groups are found by their titles", () => {
  const top = { group: { nid: "8", title: "Art" }, skill: "5" };
  saveTree({ ...top, subskill: "51", module: { nid: "52", title: "Red" }, workout: ["53", "54"], book: "55" });
  saveTree({ ...top, subskill: "56", module: { nid: "57", title: "Blue" }, workout: "58", activity: "59" });
  const { getVideosCount, getEbookCount, getQuizzesCount, getSearchedChapters } = skills();
  // Sub-skill 51 holds only workouts 53 and 54, yet 3 videos are expected: 58 lies in sub-skill
  // 56, so the whole skill counts. The same goes for quiz 59. The methods are called detached from
  // their service and so must not need `this`.
  expect([getVideosCount, getEbookCount, getQuizzesCount].map((count) => count("5", "51", "8"))).toEqual([3, 1, 1]);
  expect(getSearchedChapters("8", "5", "blue").search.map(({ nid }) => nid)).toEqual(["57"]);

  saveRecord("group", "9", { nid: "9", title: "Art" });
  // Groups 8 and 9 now share a title, and the one saved last is found. Case matters here, unlike
  // in the search above, where "blue" finds "Blue".
  expect(["Art", "art"].map(groups.getGroupIdByName)).toEqual(["9", undefined]);
  expect(groups.getAllGroupsOnline()?.map(({ nid }) => nid)).toEqual(expect.arrayContaining(state.OBJECT_USER_GROUPS));
});

describe("download requests", () => {
  test("carry the edition's message or one of their own, and keep to the language chosen for their sub-skill", () => {
    const asked = watchDownloads();
    saveRecord("workout", VIDEO, { ...itemRecord(VIDEO), title: "Angles", language: ["7"] });
    saveRecord("subskill", "22", { ...readRecord<object>("subskill", "22"), language: ["7", "8"] });
    // Asked before the two settings below change, so this request still carries the edition's
    // message and no language is compared.
    resources.downloadResourceAsync(VIDEO);
    setForTest(edition, { DOWNLOAD_NOTIFICATION_MESSAGE: undefined });
    setForTest(switches, { ENABLE_LANG_SUPPORT: "true" });
    const isAsked = (courseid: string, lang: string) => {
      Platform.setPreference("lang", lang);
      return resources.downloadResourceAsync(VIDEO, { courseid });
    };
    // The video has language 7, its sub-skill 7 and 8. With 8 chosen the video is refused, since
    // the sub-skill offers 8 and the video lacks it. 9 is not offered by the sub-skill, and
    // without a sub-skill there is nothing to compare, so both of these go through.
    expect([isAsked("22", "8"), isAsked("22", "7"), isAsked("22", "9"), isAsked("", "8")]).toEqual([
      false,
      true,
      true,
      true,
    ]);
    const own = "Angles downloaded successfully";
    // Four requests from five calls: the refused one leaves no trace.
    expect(asked().map(({ message }) => message)).toEqual(["", own, own, own]);
  });

  test("for everything, or for a whole skill, leave out what is on the phone until it is deleted", async () => {
    answer("/api/downloadworkout", "x".repeat(100));
    resources.downloadResourceAsync(VIDEO);
    expect(resources.checkDownloadStatus(VIDEO)).toBe(2);
    // This download really runs, and has to end before the spy takes the place of `downloadFile`;
    // otherwise the video would not yet count as being on the phone.
    await vi.waitUntil(() => resources.checkDownloadStatus(VIDEO) === 1);
    const asked = watchDownloads();
    const ids = () => asked().map(({ objectid }) => objectid);
    const ofSkill = () => skills().downloadAllResourcesOfCategory("71");
    for (const download of [() => resources.downloadAllResources(), ofSkill]) {
      const before = ids().length;
      download();
      // The second value shows that other items were asked for, so the video's absence isn't due
      // to a download that did nothing.
      expect([ids().includes(VIDEO), ids().length > before]).toEqual([false, true]);
    }

    resources.deleteResource(VIDEO);
    ofSkill();
    // The ids add up over the whole test. As the video was missing from them until now, finding it
    // means that the last call asked for it.
    expect(ids()).toContain(VIDEO);
  });
});

test("the portal tells an item's address, breaks, views and attempts", async () => {
  answer("/api/downloadworkout", [{ videourl: { 480: "film", original: "paper" } }]);
  // The type picks the key in the reply's `videourl`: "mp4" leads to 480, "PDF" to original.
  expect(["mp4", "PDF"].map((type) => files().getResourcePathFromUrl(VIDEO, type, "22"))).toEqual(["film", "paper"]);
  answer("/api/getclippingbreaks", "", 500);
  // The failed reply is handed on as JSON with its status, whereas the attempts below turn a
  // failure into "error".
  expect(JSON.parse(new OnlineResourceService().getBreaksDataForResource(VIDEO) ?? "").status).toBe(500);
  answer("/api/getalluserassignment", "", 404);
  expect(CONTROLLER.getService("Course").getAssignmentAttempts("1")).toBe("error");

  const views = () => new Promise((tell) => resources.getVideoViewedCount(VIDEO, tell));
  expect(await views()).not.toBe("error");
  phone.online = false;
  expect(await views()).toBe("error");

  saveRecord("resourcemapping", "x1", { nid: VIDEO });
  expect(["x1", "x2"].map(resources.getResourceIdFromExternalId)).toEqual([VIDEO, ""]);
});

// With images brought at the start, a missing one gives the placeholder, except in the "test"
// mode, which asks the portal even then.
test.each([
  [{}, "false", /preset=category_thumbnail_medium/],
  [{ CATEGORY_PRESET: "large" }, "false", /preset=large/],
  [{}, "true", /no-image/],
  [{ EXEC_MODE: "test" }, "true", /downloadposter/],
] as const)("a missing picture under %j, brought at the start: %s", (values, BOOTSTRAP_IMAGES_SYNC, address) => {
  // Called only to keep downloads from running; its result isn't needed.
  watchDownloads();
  setForTest(edition, values);
  setForTest(switches, { BOOTSTRAP_IMAGES_SYNC });
  expect(files().getPosterPath("22", "http://school.test/files/a.svg")).toMatch(address);
});

test("a missing poster is asked of the portal in the size of whoever shows it, also for a template", () => {
  watchDownloads();
  // The two services have methods of the same name that ask for different sizes of the same
  // poster.
  expect(files().getResourcePosterPath(VIDEO)).toContain("preset=video_thumbnail_medium");
  expect(resources.getResourcePosterPath(VIDEO)).toContain("preset=category_thumbnail_medium");
  // The template helper takes the id and the address as one text, parted by a comma.
  expect(Handlebars.helpers.getposter("22,http://school.test/files/a.svg")).toContain("downloadposter?nid=22&");
  expect(Handlebars.helpers.getposter("22,")).toContain("no-image");
});

test("a quiz in the list of all quizzes shows the download of its own record, and none without one", () => {
  CONTROLLER.setVariable("listallquizzes", "true");
  // The variable outlives the test unless it is cleared.
  onTestFinished(() => CONTROLLER.setVariable("listallquizzes", ""));
  const listed = ["70", "71"].map((nid) => ({ nid, title: "Test", type: "practice" as const, changed: "1" }));
  saveRecord("activity", "70", { ...listed[0], changed: "2" });
  document.body.innerHTML = listed.map((quiz) => renderMarkup("download", quiz)).join("");
  const ask = vi.spyOn(Platform, "isContentAvailable").mockReturnValue(JSON.stringify({ filestatus: "Available" }));
  phone.online = false;
  files().checkDownloadStatus(listed, "activity");
  // The list says version "1" and the stored record "2": the phone is asked about the stored one.
  // Quiz 71 has no record, so it isn't asked about at all.
  expect(ask.mock.calls.map(([nid, version]) => [nid, version])).toEqual([["70", "2"]]);
  expect(all(".download_button").map((button) => button.matches(".delete"))).toEqual([true, false]);
});

test("a row forgets a download that was given up, and marks nothing that lies on a card", () => {
  const item = itemRecord(VIDEO);
  setForTest(edition, { PROJECT_TITLE: "Pimbrel" });
  document.body.innerHTML = renderMarkup("download", item);
  vi.spyOn(Platform, "getFileDownloadStatus").mockReturnValue(0);
  const shows = (progress: string): string => {
    // Spying again on a method that is already spied on keeps the spy and replaces its return
    // value.
    vi.spyOn(Platform, "getDownloadFileProgress").mockReturnValue(progress);
    files().showInProgressMessage(item);
    return text(".download_status");
  };
  // Progress is given as done-total. After 95%, a "0-0" reads as nearly finished and shows 99%;
  // once `showDownloadMessage` has started the row anew, the same "0-0" shows 0%.
  expect(["95-100", "0-0"].map(shows)).toEqual(["95%", "99%"]);
  files().showDownloadMessage(VIDEO);
  expect(["0-0", "40-100"].map(shows)).toEqual(["0%", "40%"]);
  expect(document.querySelector(".ko-progress-circle")?.getAttribute("data-progress")).toBe("40");

  state.USER_PRODUCT_TYPE = "offline";
  shows("995-1000");
  expect(document.querySelector(".download_button.delete.unmarked")).not.toBeNull();
});

test("an older phone app keeps the cards' tables in its data folder", () => {
  // The nid is a number here and the id asked for is text. As the lookup compares strictly, a
  // match needs `readJson` to hand over the number as text.
  vi.spyOn(Platform, "getDataFromFileSystem").mockReturnValue(JSON.stringify([{ a: [{ nid: 22, sdcard: "SD2" }] }]));
  // Before the version is changed the table is looked for in the external storage, so the one in
  // the data folder goes unnoticed.
  expect(getTocSdCardInfo("22")).toBe("");
  setForTest(edition, { PLATFORM_VERSION: 3 });
  expect(getTocSdCardInfo("22")).toBe("SD2");
});
