/*
 * Runs the documents tab in the whole app on a simulated phone, from the numbering of the list to
 * downloading, opening and deleting. The tests reach the list through `openDocuments`, which
 * enters a sub-skill and taps the tab. Network and product type are changed only after that, so
 * that the list itself loads undisturbed and just the tap meets the new condition. Results are
 * read from the page, the phone's messages and the shared state.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all, byId, rebuildPage } from "../../core/dom";
import { state } from "../../core/state";
import { FILE_NOT_AVAILABLE_AND_DOWNLOAD, INTERNET_ERROR } from "../../edition/messages";

/**
 * Documents of sub-skill 1402 that take different ways through the code: the PDF opens as a book,
 * the others have to be admitted.
 */
const [PDF, VIDEO, PACKAGE, FILE] = ["1402141", "1402142", "1402143", "1402144"];

beforeEach(() => {
  chooseGeneric();
  startSignedIn();
});

/**
 * The group and skill are set first because the documents tab reads them from the controller. The
 * tab appears only after the sub-skill has loaded, hence the wait before the tap.
 */
async function openDocuments(subskill: string): Promise<void> {
  CONTROLLER.setVariables({ activegroupid: "140001", activecatid: "140002" });
  rebuildPage();
  await open("Course", subskill);
  await vi.waitUntil(() => byId("test_tab") && !phone.shown.progress);
  tap("#test_tab");
  await listed();
}

/**
 * Rows alone aren't enough: while progress shows, the screen is still busy.
 */
const listed = () => vi.waitUntil(() => all(".docs_main_wrapper").length > 0 && !phone.shown.progress);

// Module 9 has no documents but still takes place 2. Module 10 is therefore third among all and
// second among those listed, which gives 3.2.
test("documents stand under the numbers of their modules", async () => {
  const document = (nid: string) => ({ nid, title: nid, type: "Document", filetype: "pdf" });
  const workout = document("40");
  saveTree({ group: "140001", skill: "140002", subskill: "7", module: "8", workout, supportdocs: document("41") });
  saveTree({ subskill: "7", module: "9" });
  saveTree({ group: "140001", subskill: "7", module: "10", supportdocs: document("42") });
  await openDocuments("7");
  expect(text(".docs_topic_title_wrapper")).toBe("1.1 module 8; 3.2 module 10");
});

// One viewer for each way of opening: the book's frame for the PDF, an iframe for the package.
test.each([
  [PDF, "#ebookview-frame"],
  [PACKAGE, "#flash_iframe"],
])("document %s downloads, opens offline, counts as seen and is deleted", async (nid, frame) => {
  await openDocuments("1402");
  const button = `.download_button[nid="${nid}"]`;
  tap(button);
  await vi.waitUntil(() => Platform.isFileAvailableInInternalMemory(nid));
  // Going offline before the tap proves that the downloaded copy is what opens.
  phone.online = false;
  tap(`#resource_${nid}`);
  await vi.waitUntil(() => all(frame).length > 0);
  CONTROLLER.onBack();
  await listed();
  expect(byId(`topic_title_wrapper_${nid}`)?.dataset.seen).toBe("completed");

  phone.online = true;
  tap(`${button}.delete`);
  await vi.waitUntil(message);
  press("Delete");
  expect(Platform.isFileAvailableInInternalMemory(nid)).toBe(false);
});

test.each([PDF, VIDEO, PACKAGE, FILE])("offline the missing document %s asks for the internet", async (nid) => {
  await openDocuments("1402");
  phone.online = false;
  tap(`#resource_${nid}`);
  await vi.waitFor(() => expect(message()).toBe(INTERNET_ERROR));
});

// With the product set to "offline" a network is no help, so a download is offered instead of the
// message about the internet.
test.each([PDF, VIDEO])("whoever can't stream is offered the download of the missing document %s", async (nid) => {
  await openDocuments("1402");
  state.USER_PRODUCT_TYPE = "offline";
  tap(`#resource_${nid}`);
  await vi.waitFor(() => expect(message()).toContain(FILE_NOT_AVAILABLE_AND_DOWNLOAD));
});

// The same item is also a workout of the module. The parameters must keep "supportdocs" as type,
// or it would run as the workout.
test("an activity among the documents runs as one of them", async () => {
  const supportdocs = { nid: "41", title: "Try it", type: "Assessment", url: "221030" };
  saveTree({ group: "140001", skill: "140002", subskill: "7", module: "8", workout: { ...supportdocs }, supportdocs });
  await openDocuments("7");
  tap("#resource_41");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Practicequiz");
  expect(state.QUIZ_RESOURCE_PARAMS).toMatchObject({ resourceid: "41", chapterid: "8", type: "supportdocs" });
});

// The items 41, 42 and 43 are link, file, link. Going on with "next" must leave the links unseen
// and complete only the file, as separate taps would.
test("next among the documents counts them as a tap does: files, but nothing that streams", async () => {
  const link = { type: "HTML5", source: "Link", url: "http://else.test/a" };
  const file = { type: "Document", source: "Upload", filetype: "docx" };
  const supportdocs = [link, file, link].map((item, at) => ({ nid: `${41 + at}`, title: `Item ${at}`, ...item }));
  answer("/api/downloadworkout", [{ videourl: { original: "http://school.test/a" } }]);
  saveTree({ group: "140001", skill: "140002", subskill: "7", module: "8", workout: "40", supportdocs });
  await openDocuments("7");
  tap("#resource_41");
  await vi.waitUntil(() => text(".title-overlay-inner") === "Item 0");
  for (const title of ["Item 1", "Item 2"]) {
    // The next tap has to wait until the item before has finished loading.
    await vi.waitUntil(() => !phone.shown.progress);
    tap(".res-next-icon");
    await vi.waitUntil(() => text(".title-overlay-inner") === title);
  }
  await vi.waitUntil(() => all("iframe").length > 0);
  CONTROLLER.onBack();
  await listed();
  expect(all("[data-seen]").map(({ dataset }) => dataset.seen)).toEqual(["false", "completed", "false"]);
});
