/*
 * Opens the lists of skills and sub-skills and the dashboard in a simulated app, and checks what
 * they show and where a tap or Back leads. A test begins with start, which picks the edition, lays
 * the test's switches over it and signs the student in. Further records are saved after that and
 * before the view opens, since the views read them while drawing. Where only the destination
 * matters, loadView is replaced and its arguments are checked.
 */
import { afterEach, expect, onTestFinished, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { phone } from "../../../test/phone";
import { readRecord, saveRecord, saveTree } from "../../../test/records";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { USER_SUBSCRIPTION_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { VIEWCONFIG } from "../../registry/views";

const [MATHS, WORKSHOP, BRIDGE] = ["71", "180001", "18010"];

/**
 * The test's own switches are assigned after the edition is picked, so they win over its values.
 * The group is 11 at first; tests that need another set it after this call.
 */
function start(which: "shipped" | "generic", others: Partial<typeof switches> = {}): void {
  if (which === "generic") chooseGeneric();
  else {
    // The switches are one shared object, so the shipped values are copied here and put back when
    // the test finishes.
    const shipped = { ...switches };
    onTestFinished(() => void Object.assign(switches, shipped));
  }
  Object.assign(switches, others);
  startSignedIn();
  CONTROLLER.setVariables({ activegroupid: "11", previousView: "", course_title: "Another" });
}
// The spies sit on shared objects such as CONTROLLER and Platform, and one left in place would
// change the tests that follow.
afterEach(() => vi.restoreAllMocks());

/**
 * The view's name is not enough to go by: the progress display must be gone too before the page is
 * read.
 */
const shown = (view: string) => vi.waitUntil(() => CONTROLLER.activeViewName === view && !phone.shown.progress);

test("a skill lists its sub-skills by rank with what is done, and a row opens its path under a number", async () => {
  start("shipped");
  // The rank "0" puts this sub-skill first, so its row has the number 1. It has no lessons, which
  // is why a tap on it only brings a message.
  saveTree({ group: "11", skill: MATHS, subskill: { nid: "77", title: "<b>Empty</b>", rank: "0" } });
  saveRecord("skill", MATHS, { ...readRecord<object>("skill", MATHS), title: "Is a<b? Sides & angles" });
  await open("Category", MATHS);
  expect(text(".title_text")).toBe("Is a<b? Sides & angles");
  // The tags appear in the text of the row, which shows that a title is written as text and not
  // read as markup.
  expect(text("#course_77")).toBe("1 <b>Empty</b> 0 Lesson[s] 0%");
  expect(text("#course_22")).toBe("3 Angles and Turns 1 Lesson[s] 67%");
  expect(byId("video_image_wrapper")).toBeNull();
  tap("#course_77");
  expect(message()).toBe("There are no modules under this subskill");

  tap("#course_22");
  await shown("Course");
  expect(text(".title_text")).toBe("2. Angles and Turns6 Workouts");
});

test("a skill that hides its labels numbers neither rows nor titles", async () => {
  start("shipped");
  saveRecord("skill", MATHS, { ...readRecord<object>("skill", MATHS), hide_label: "1" });
  await open("Category", MATHS);
  expect(all(".course_index")).toEqual([]);
  tap("#course_22");
  await shown("Course");
  // The pattern is tied to the start of the title, so a number in front of it would fail.
  expect(text(".title_text")).toMatch(/^Angles/);
});

test("only subscribed sub-skills are listed where the edition asks for that; none at all hides the search", async () => {
  start("shipped", { CHECK_SUBSCRIBED_COURSES: "true" });
  saveRecord("skill", MATHS, { ...readRecord<object>("skill", MATHS), tid: MATHS });
  await open("Category", MATHS);
  expect([byId("course_22") !== null, byId("course_25")]).toEqual([true, null]);
  // The filter takes 25 out of the skill's own list, while the map of all sub-skills keeps it.
  expect([state.COURSES_MAP.includes("25"), state.ALL_COURSES[MATHS].includes("25")]).toEqual([true, false]);
  await open("Category", WORKSHOP);
  expect(text(".notice")).toBe("There are no subskills under this skill");
  expect(byId("search_wrapper")?.className).toBe("hidden");
});

test.each([
  [{}, false],
  [{ UNIQUE_GROUPS: "true" }, true],
  [{ UNIQUE_GROUPS: "true", MAIN_GROUPS: ["11", "12"] }, false],
] satisfies [Partial<typeof switches>, boolean][])(
  "with %j another group's sub-skill is listed: %s",
  async (set, isListed) => {
    start("generic", set);
    saveTree({ group: "12", skill: MATHS, subskill: "77" });
    await open("Category", MATHS);
    // Sub-skill 22 is counted, not just looked for, because joining the groups must not list it
    // twice.
    expect([all("#course_22").length, byId("course_77") !== null]).toEqual([1, isListed]);
  },
);

test.each([
  ["11", true],
  ["", false],
])(
  "an empty skill of a student with two main groups, in the group %j, hides the search: %s",
  async (activegroupid, isHidden) => {
    start("generic", { UNIQUE_GROUPS: "true", MAIN_GROUPS: ["11", "12"] });
    saveTree({ group: "11", skill: "78" });
    // This replaces the group 11 that start has set. The skill is empty in both cases, and only
    // the group decides whether the search is hidden.
    CONTROLLER.setVariable("activegroupid", activegroupid);
    await open("Category", "78");
    expect([all(".subskill_row"), byId("search_wrapper")?.matches(".hidden")]).toEqual([[], isHidden]);
  },
);

test("one edition gives its trainers a tab of notes, and keeps a skill out of sight", async () => {
  start("generic");
  edition.PROJECT_TITLE = "Gantrel";
  Object.assign(state.OBJECT_USER_DATA ?? {}, { roles: { 10: "Trainer" } });
  await open("Category", MATHS);
  tap("#facultyNotes");
  expect(message()).toBe("No workout to display");

  saveTree({ group: "11", skill: ["355080", "356000"] });
  await open("Category", "355080");
  // Only the next call is held back; later ones reach the real method again.
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValueOnce();
  tap("#facultyNotes");
  expect(loadView).toHaveBeenCalledWith("Course", "356005");

  switches.SHOW_UNSUBSCRIBED_CATEGORIES = "true";
  await open("AllSubjects");
  // Both skills were saved and the selector names both, so the single id found shows that 356000
  // was filtered out.
  expect(all("#category_355080, #category_356000").map(({ id }) => id)).toEqual(["category_355080"]);
  tap("#category_355080");
  expect(message()).toBe("There are no subskills under this skill");
});

test("a sub-skill on another card asks for it", async () => {
  start("shipped");
  state.USER_PRODUCT_TYPE = "offline";
  // Sub-skill 22 is placed on SD2, which the message words as card 2. Any other file name gets an
  // empty reply from the mock.
  const toc = JSON.stringify([{ name: "Maths", Maths: [{ nid: 22, sdcard: "SD2" }] }]);
  vi.spyOn(phone.Platform, "getDataFromExternalFileSystem").mockImplementation((name) =>
    name === "product.toc" ? toc : "",
  );
  await open("Category", MATHS);
  expect(text(".chapter_disabled strong")).toBe("Angles and Turns");
  tap("#course_22");
  expect(message()).toBe("Please insert SD card 2 to view this.");
});

test("Course Info shows the description without its scripts, or the PDF that it frames", async () => {
  start("shipped");
  const describe = async (description: string) => {
    saveRecord("skill", MATHS, { ...readRecord<object>("skill", MATHS), description });
    await open("Category", MATHS);
    tap("#course_info");
  };
  // The element stays, but its click handler and the script next to it must both be gone.
  await describe(`<b onclick="x()">Shapes</b><script>x()</script>`);
  expect(byId("course_info_container")?.innerHTML).toBe("<b>Shapes</b>");

  phone.online = false;
  await describe(`<iframe width="9" src="http://school.test/a%20b.pdf?x=1&amp;y=2"></iframe>`);
  expect(message()).toBe("Internet is required.");
  press("OK");
  phone.online = true;
  tap("#course_info");
  const frame = await vi.waitUntil(() => document.querySelector("#solution_embed_wrapper iframe"));
  const query = new URL(frame.getAttribute("src") ?? "", "http://app.test").searchParams;
  // Reading a query value decodes it once. The %20 and the second parameter survive only if the
  // whole address was encoded when it was put into the query.
  expect(query.get("serverurl")).toBe("http://school.test/a%20b.pdf?x=1&y=2");
  handleBackClick();
  // Back closes the dialog alone and leaves the skill's screen open underneath.
  expect([all("dialog"), CONTROLLER.activeViewName]).toEqual([[], "Category"]);

  // The viewer fails to load only after the user has gone back, and that late failure must not
  // bring up a message.
  const files = vi.spyOn(VIEWCONFIG, "BookItem").mockRejectedValue(new Error("a lost line"));
  tap("#course_info");
  handleBackClick();
  await vi.waitUntil(() => files.mock.settledResults[0]?.type === "rejected");
  // The rejection has settled by now, but its handlers may still be waiting. A timer runs after
  // them, so a message would be in the page when it is looked for.
  await new Promise((done) => setTimeout(done));
  expect(message()).toBe("");
});

test("of two languages one is chosen before a sub-skill opens or downloads; closing stores nothing", async () => {
  start("generic");
  await open("Category", WORKSHOP);
  // A language is picked here but the dialog is closed without "Ok", so the stored choice must
  // remain "1".
  tap(`.dl_course[nid="${BRIDGE}"]`);
  tap("#languageid-2");
  tap(".dialog_close");
  expect([Platform.getPreference("lang"), message()]).toEqual(["1", ""]);

  tap(`#course_${BRIDGE}`);
  expect(message()).toBe("Choose Language English Español");
  tap("#languageid-2");
  press("Ok");
  await shown("Course");
  expect(Platform.getPreference("lang")).toBe("2");
});

test.each([
  [WORKSHOP, "Get Started Build a Bridge 00:43m", "18010101"],
  [MATHS, "Last Seen Fractions", "32102"],
])("skill %s offers: %s", async (skill, offer, resourceid) => {
  start("generic");
  await open("Category", skill);
  expect(text("#video_image_wrapper")).toContain(offer);
  // The spy is set after the skill has opened, so it catches only what the tap on the offer starts
  // and keeps the resource itself from loading.
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValue();
  tap("#video_image_wrapper");
  await vi.waitUntil(() => loadView.mock.calls.length > 0);
  expect(loadView).toHaveBeenCalledWith("Resource", expect.objectContaining({ resourceid, catid: skill }));
});

test("the grid shows the skills of the user's products, by group; a download opens no skill", async () => {
  start("generic");
  await open("AllSubjects");
  expect(text(".skill_title")).toBe("Maths 14 Subskill[s]; Workshop 3 Subskill[s]");
  expect(byId("back")?.classList.contains("hidden")).toBe(false);

  tap(`.dl_category[nid="${WORKSHOP}"]`);
  expect(text("dialog button")).toBe("Download All; Pause All; Resume All; Re-Download All; Cancel");
  press("Download All");
  // The count is done over total, and the pattern asks for a total that does not begin with 0: the
  // download has really been queued.
  await vi.waitFor(() => expect(text(`#content_status_${WORKSHOP}`)).toMatch(/^\d+\/[1-9]/));
  expect(CONTROLLER.activeViewName).toBe("AllSubjects");

  tap("#group_12");
  tap("#category_72");
  await shown("Category");
  CONTROLLER.onBack();
  await shown("AllSubjects");
  // The tab of group 12 is still the chosen one after Back, so the group outlives the visit to the
  // skill.
  expect(text("[aria-selected=true], .skill_title strong")).toBe("Science; Science");
});

test("skills without a subscription show locked and without a download, where the edition shows them", async () => {
  start("generic", { SHOW_UNSUBSCRIBED_CATEGORIES: "true" });
  await open("AllSubjects");
  // The tile is the parent of the element that opens the skill; the lock and the download button
  // are looked for in the whole of it.
  const tile = byId(`category_${WORKSHOP}`)?.parentElement;
  expect([tile?.querySelector(".lock_icon")?.textContent, tile?.querySelector(".dl_category")]).toEqual([
    "Locked",
    null,
  ]);
});

test.each([
  ["true", "[]", USER_SUBSCRIPTION_ERROR, "My Course"],
  ["true", '[{"nid":"1"}]', "There are no skills here yet.", "All Skills"],
  ["false", "[]", "There are no skills here yet.", "All Skills"],
] as const)(
  "an empty grid with SUBSCRIBED_COURSE %s and the subscriptions %s says %j",
  async (SUBSCRIBED_COURSE, subscriptions, words, title) => {
    start("generic", { SUBSCRIBED_COURSE, GROUP_SELECTION_TAB: "false" });
    edition.COURSE_PAGE_TITLE = "My Course";
    // Group 13 is saved without skills, which gives the empty grid that all three cases need.
    saveRecord("group", "13", { nid: "13", title: "Art" });
    CONTROLLER.setVariable("activegroupid", "13");
    vi.spyOn(Platform, "getUserSubscription").mockReturnValue(subscriptions);
    await open("AllSubjects");
    expect([text("#no-subscription-text"), text(".title_text")]).toEqual([words, title]);
    // Just the first case, with the switch on and no subscription, changes the title and hides
    // both icons; the edition's own title is set in the other cases too but not used.
    expect(all("#search_wrapper.hidden, #right-menu-icon.hidden")).toHaveLength(title === "My Course" ? 2 : 0);
  },
);

test("the grid may hold the skills of all groups, or those of the batches", async () => {
  start("generic", { UNIQUE_GROUPS: "true" });
  await open("AllSubjects");
  // Maths comes from group 11 and Science from group 12. With both in one grid there is nothing
  // left to choose by tab.
  expect([text(".skill_title strong"), all("[role=tab]")]).toEqual([expect.stringMatching(/Maths.*Science/), []]);

  Object.assign(switches, { UNIQUE_GROUPS: "false", SHOW_USERGROUP_CATEGORIES: "true" });
  CONTROLLER.setVariable("activebatches", { batches: [{ nid: "11", title: "Maths", type: "user" }] });
  await open("AllSubjects");
  tap(`#category_${MATHS}`);
  await shown("Category");
  // The batch's nid travels with the tile and is stored when the skill opens.
  expect(CONTROLLER.getVariable("activebatchid")).toBe("11");
});

test.each([{ ALLOW_CATEGORY_DOWNLOAD: "false" }, { CHECK_SDCARD_CONTENT: "offline" }] as const)(
  "with %j the grid offers no download",
  async (set) => {
    start("generic", set);
    await open("AllSubjects");
    // Both tiles must still be there, so that the missing buttons are not just the result of an
    // empty grid.
    expect([all(".skill_tile").length, all(".dl_category")]).toEqual([2, []]);
  },
);

test.each([
  ["Riverside", "notifications"],
  ["Huxom", "back"],
])("without a home page the grid of %s has the icon %s", async (title, icon) => {
  start("generic", { HOME_PAGE_ENABLED: "false" });
  edition.PROJECT_TITLE = title;
  await open("AllSubjects");
  // The selector takes in both icons and leaves out hidden ones, so the list of one id proves that
  // the other icon is hidden.
  expect(all("#back:not(.hidden), #notifications:not(.hidden)").map(({ id }) => id)).toEqual([icon]);
});

test("a single skill takes the grid's place, and without a home page Back closes the app", async () => {
  start("generic", { CHECK_CATEGORY_COUNT: "true", HOME_PAGE_ENABLED: "false" });
  edition.COURSE_PAGE_TITLE = "My Course";
  CONTROLLER.setVariable("activegroupid", "12");
  CONTROLLER.loadView("AllSubjects");
  // The wait is for a row of the skill's list, because AllSubjects loads Category in its own place
  // when there is a single skill.
  await vi.waitUntil(() => byId("course_51"));
  expect([text(".title_text"), byId("back")?.classList.contains("hidden")]).toEqual(["My Course", true]);
  CONTROLLER.onBack();
  expect(phone.shown.isClosed).toBe(true);
});

test("the dashboard leads from skills to sub-skills to activities and back; its rings follow the work", async () => {
  start("generic");
  const rings = (nid: string) => text(`[data-nid="${nid}"] .ring`);
  await open("DashBoardChapter", WORKSHOP);
  expect(rings("18010")).toBe("0%; –");
  await open("Dashboard");
  expect(rings(WORKSHOP)).toBe("0%; 32%");
  // One video view is added to the history. The first ring of the skill goes from 0% to 9% and the
  // second stays at 32%, so only the first follows what was viewed.
  const view = { uid: state.OBJECT_USER_ID, resourceid: "18010102", starttime: 1, endtime: 2, session: "1" };
  Platform.addOrUpdateVideoViewHistory(JSON.stringify({ ...view, duration: 1, totalduration: 1 }));
  // The dashboard is opened again because the new view has to be counted afresh.
  await open("Dashboard");
  expect(rings(WORKSHOP)).toBe("9%; 32%");

  tap(`[data-nid="${MATHS}"]`);
  await shown("DashBoardChapter");
  expect([rings("22"), rings("32")]).toEqual([expect.stringMatching(/^67%; \d+%$/), expect.stringMatching(/; 100%$/)]);
  tap('[data-nid="22"]');
  await shown("DashBoardQuiz");
  // Two steps back must pass through the sub-skills before they reach the skills, the reverse of
  // the way in.
  for (const before of ["DashBoardChapter", "Dashboard"]) {
    CONTROLLER.onBack();
    await shown(before);
  }
});
