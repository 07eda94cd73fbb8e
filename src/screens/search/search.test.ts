import { beforeEach, expect, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { message, tap, text } from "../../../test/page";
import { phone } from "../../../test/phone";
import { quizCalled } from "../../../test/quiz";
import { saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { state } from "../../core/state";
import { bindTabClick } from "./search-view";

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariables({ activegroupid: "", activecatid: "", activecourseid: "" });
});

const hits = () => all(".search_wrapper").map((row) => row.getAttribute("nid"));

test("hits of the student's groups stand under their module, also offline; a sub-skill shows only its own", async () => {
  saveTree({ group: "99", subskill: "7", module: "8", workout: { nid: "41", title: "Another's triangle" } });
  phone.online = false;
  CONTROLLER.setVariable("activegroupid", "12");
  await open("Search", "triangle");
  const everywhere = hits();
  expect(text("#search_wrapper_23101 small")).toBe("Triangles");
  expect(everywhere).not.toContain("41");

  CONTROLLER.setVariables({ activecatid: "71", activecourseid: "23" });
  await open("Search", "triangle");
  expect(hits()).toEqual(everywhere.filter((nid) => nid?.startsWith("231")));
  expect(hits().length).toBeLessThan(everywhere.length);

  await open("Search", '<b>"&');
  expect(text("#content_wrapper")).toBe('No Search Results “<b>"&”');
});

test("Back from a hit shows the same results, however often it is pressed while the phone turns", async () => {
  CONTROLLER.setVariables({ activecatid: "140002", activecourseid: "1402" });
  await open("Search", "mirror book");
  const results = hits();
  tap(".search_wrapper");
  for (const screen of ["BookItem", "Search"]) {
    await vi.waitUntil(() => CONTROLLER.activeViewName === screen && phone.shown.progress === undefined);
    if (screen === "Search") expect(hits()).toEqual(results);
    CONTROLLER.onBack();
    CONTROLLER.onBack();
  }
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Course");
  expect(CONTROLLER.getVariable("activesearchtext")).toBe("");
});

test.each([
  ["Halves and quarters", "HomePage", "Practicequiz"],
  ["Triangles test", "Category", "Certificatequiz"],
  ["Triangles test", "Weeks", "Certificatequiz"],
] as const)("Back from %s, found from %s, shows the results again", async (title, previousView, screen) => {
  const workout = { nid: "41", title: "Zebras", type: "Assessment", url: quizCalled(title).nid };
  saveTree({ group: "11", skill: "71", subskill: "7", module: "8", workout });
  CONTROLLER.setVariable("previousView", previousView);
  await open("Search", "zebra");
  tap(".search_wrapper");
  await vi.waitUntil(() => CONTROLLER.activeViewName === screen && all("#quiz_instructions").length > 0);
  CONTROLLER.onBack();
  await vi.waitUntil(() => CONTROLLER.activeViewName !== screen);
  expect(hits()).toEqual(["41"]);
});

test.each([
  ["order", "32", "32105", /earlier steps/],
  ["schedule", "42", "42101", /\d{4}/],
  ["subscription", "25", "25101", /subscri/i],
])("a hit outside the %s is refused, and the list stays", async (_gate, activecourseid, nid, said) => {
  CONTROLLER.setVariables({ activegroupid: "11", activecatid: "71", activecourseid });
  await open("Search", " ");
  tap(`#search_wrapper_${nid}`);
  await vi.waitFor(() => expect([message(), phone.shown.progress]).toEqual([expect.stringMatching(said), undefined]));
  expect(hits()).toContain(nid);
});

test("a document that is found everywhere counts for its own skill", async () => {
  await open("Search", "mirror book");
  tap(".search_wrapper");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "BookItem");
  expect(state.OBJECT_VIDEO_DETAILS?.categoryid).toBe("140002");
});

test("with its tab bar the search finds books too, whose reading isn't recorded", async () => {
  const book = { nid: "61", title: "Zebras", type: "Document", filetype: "pdf" };
  saveTree({ group: "11", subskill: { nid: "7", title: "Animals" }, book });
  await open("Search", "zebra");
  bindTabClick("zebra");
  tap("#ebooks");
  expect(text(".search_wrapper")).toBe("Animals Zebras");
  tap(".search_wrapper");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "BookItem");
  expect(Platform.getVideoViewHistory('{"uid":"9001","resourceid":"61"}')).toBe("{}");
});
