import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, answerWith, phone } from "../../../test/phone";
import { saveRecord, saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR, QUIZ_END_DATE_ERROR_MESSAGE } from "../../edition/messages";
import { switches } from "../../edition/switches";
import type { ResourceOpenParams } from "./params";

const PLACE = { catid: "71", groupid: "11", courseid: "7", chapterid: "8" };
const PAGE = { type: "html", description: "Read me" };
const FILE = { type: "Document", source: "Upload", filetype: "docx" };
const NEW_TAB = { type: "HTML5", source: "Link", url: "http://else.test/?a=1&new_tab=1&b=2" };

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariables({ activecatid: "71", activecourseid: "7", notificationType: "" });
  answerWith("/api/downloadworkout", ({ address }) => {
    const file = `http://school.test/${/nid=(\d+)/.exec(address)?.[1]}`;
    return { data: JSON.stringify([{ videourl: { original: file, 480: file } }]) };
  });
});
afterEach(() => vi.restoreAllMocks());

/** A module of these items, "41" and so on; the first one opens. */
async function openFirst(items: object[], more: Partial<ResourceOpenParams> = {}): Promise<void> {
  const workout = items.map((item, at) => ({ nid: `${41 + at}`, title: `Item ${41 + at}`, ...item }));
  saveTree({ subskill: { nid: "7", learning_flow: "0" }, module: { nid: "8", learning_flow: "0" }, workout });
  await open("Resource", { ...PLACE, resourceid: "41", ...more });
}

async function next(title: string, content: string): Promise<void> {
  tap(".res-next-icon");
  await vi.waitUntil(() => text(".title-overlay-inner") === title && all(content).length > 0);
}

test("next shows each kind with its own address, and all but the assignment leave one closed record", async () => {
  const write = vi.spyOn(Platform, "addOrUpdateVideoViewHistory");
  const flash = { type: "Flash", url: "https://else.test/game" };
  await openFirst([PAGE, { type: "Scorm Resource" }, FILE, { type: "Assignment" }, flash, NEW_TAB]);
  const framed = () => decodeURIComponent(byId("flash_iframe")?.getAttribute("src") ?? "");
  await next("Item 42", "iframe");
  expect(framed()).toContain("path=http://school.test/42");
  await next("Item 43", ".document_content_link");
  tap(".document_content_link");
  await next("Item 44", "iframe");
  expect(framed()).toContain("path=http://school.test/44");
  await next("Item 45", "iframe");
  expect(framed()).toBe("https://else.test/game");
  tap(".res-next-icon");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Course");

  expect(phone.shown.opened).toEqual(["http://school.test/43", "http://else.test/?a=1&b=2"]);
  const closed = write.mock.calls.map(([record]) => JSON.parse(record)).filter(({ endtime }) => endtime !== "0");
  expect(closed.map(({ resourceid }) => resourceid)).toEqual(["41", "42", "43", "45", "46"]);
});

test("nothing in a description runs, and its links open outside", async () => {
  const description = `<img src=x onerror="hack()"><script>hack()</script><a href="javascript:hack()">Bad</a>
    <a href="http://a.test/">Read more</a><a href="#">http://b.test/</a>`;
  await openFirst([{ type: "HTML", description }]);
  expect(byId("content_wrapper")?.innerHTML).not.toContain("hack");
  for (const link of all(".inline_html_content a")) link.click();
  expect(phone.shown.opened).toEqual(["http://a.test/", "http://b.test/"]);
});

test.each([
  ["without a network", { type: "HTML5", url: "a/html5conversion/a.html" }, INTERNET_ERROR],
  ["when the portal fails", { type: "Scorm 2004" }, ERROR_MESSAGE],
  ["for a script's address", { type: "Flash", url: "javascript:hack()" }, ERROR_MESSAGE],
])("%s the screen before stays, and keeps Back", async (_when, item, said) => {
  await openFirst([PAGE, item]);
  const before = CONTROLLER.activeView;
  phone.online = said !== INTERNET_ERROR;
  answer("/api/downloadworkout", "", 500);
  CONTROLLER.loadView("Resource", { ...PLACE, resourceid: "42" });
  await vi.waitFor(() => expect(message()).toBe(said));
  expect(text(".inline_html_content")).toBe("Read me");
  expect(CONTROLLER.activeView).toBe(before);
});

test.each([PAGE, FILE, NEW_TAB, { type: "Scorm 1.2" }, { type: "Assignment" }, { type: "Assessment", url: "221030" }])(
  "a solution of type $type leaves the quiz standing",
  async (item) => {
    await openFirst([PAGE, item]);
    const shown = { ...state };
    CONTROLLER.loadChildView("Resource", (view) => view.render({ ...PLACE, resourceid: "42", solution_embed: true }));
    await vi.waitUntil(() => all("dialog").length > 0 || phone.shown.opened.length > 0);
    if (item !== NEW_TAB) tap("dialog .dialog_close");
    expect(text("#content_wrapper")).toBe("Read me");
    expect([state.RESOURCE_PARAMS, state.OBJECT_VIDEO_DETAILS, state.SCORM_ADAPTER]).toEqual([
      shown.RESOURCE_PARAMS,
      shown.OBJECT_VIDEO_DETAILS,
      undefined,
    ]);
  },
);

test.each([
  [0, 1],
  [2, 0],
])("an item opened as a task of status %i does it %i times, and the next item never", async (task_status, times) => {
  chooseGeneric();
  switches.TASK_ENABLED = "true";
  answer("/api/task/update", []);
  await openFirst([PAGE, FILE], { mode: "task", taskid: "3", task_status });
  await next("Item 42", ".document_content_link");
  expect(phone.requests.filter(({ address }) => address.startsWith("/api/task/update"))).toHaveLength(times);
});

test("a refused video shows its preview; only its own frame moves the title, and next opens what is subscribed and due", async () => {
  chooseGeneric();
  const video = { type: "Video", source: "Upload", filetype: "mp4" };
  const test = { type: "Assessment", url: "70" };
  const quiz_open = Math.round(Date.now() / 1000) + 86_400;
  saveRecord("activity", "70", { nid: "70", type: "certificate", changed: "1", quiz_always: "0", quiz_open });
  await openFirst([test, video, PAGE], { resourceid: "43" });
  answer("/api/downloadworkout", "", 401);
  tap(".res-prev-icon");
  const frame = await vi.waitUntil(() => byId<HTMLIFrameElement>("unsubscribed_resource"));
  expect(frame?.src).toContain("public_video.php?nid=42");

  const bars = vi.spyOn(Platform, "setStatusAndNavigationBar");
  for (const source of [window, frame?.contentWindow]) {
    window.dispatchEvent(new MessageEvent("message", { source, data: { videoclicked: "true" } }));
  }
  expect(bars.mock.calls).toEqual([[true]]);
  answer("/api/downloadworkout", [{ videourl: {} }]);
  tap(".res-prev-icon");
  await vi.waitFor(() => expect(message()).toBe(QUIZ_END_DATE_ERROR_MESSAGE));
  press("OK");
  await next("Item 43", ".inline_html_content");
});

test("next into a collection of tests closes the item and starts the activity that the portal names", async () => {
  chooseGeneric();
  await openFirst([PAGE, { type: "Test Collection", url: "9", series_attempts: "2" }]);
  const opening = state.OBJECT_VIDEO_DETAILS;
  answer("/api/downloadworkout", [{ attempts: 0, quiznid: "221030", videourl: {} }]);
  tap(".res-next-icon");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Practicequiz");
  expect(state.QUIZ_RESOURCE_PARAMS).toMatchObject({ resourceid: "42", url: "9" });
  expect(opening?.endtime).not.toBe("0");
});

test("a link for a new tab leads back to the search that has found its neighbour", async () => {
  await openFirst([PAGE, NEW_TAB]);
  CONTROLLER.setVariable("activesearchtext", "Item");
  tap(".res-next-icon");
  await vi.waitUntil(() => CONTROLLER.activeViewName !== "Resource");
  expect(CONTROLLER.activeViewName).toBe("Search");
});
