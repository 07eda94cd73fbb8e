/*
 * Drives the practice screens through the whole app: each screen test signs a student in, opens
 * screens by name, taps what they draw and reads the page or the controller's state. Answers of
 * the portal and the state of the phone are set by helpers, mostly before a screen opens, but in
 * some tests after it is drawn, to show that a tap checks again. Since screens change
 * asynchronously, most expectations are polled.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { quizCalled } from "../../../test/quiz";
import { saveRecord, saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import type { ScreenName } from "../../core/screens";
import { state } from "../../core/state";
import { CHAMP_QUIZ_END_DATE_ERROR_MESSAGE } from "../../edition/messages";
import { formatDate } from "./championship-view";

// Puts the real Platform.downloadFile back after the test that spies on it.
afterEach(() => vi.restoreAllMocks());

/**
 * Loading a view finishes later than the call that asks for it, so the name is polled.
 */
const arrives = (name: ScreenName) => vi.waitFor(() => expect(CONTROLLER.activeViewName).toBe(name));

describe("Olympiads", () => {
  async function list(): Promise<void> {
    await open("Championship");
    // The list is drawn in a callback behind the progress bar, so an opened view may not have its
    // cards yet.
    await vi.waitUntil(() => byId("championship"));
  }

  test.each([
    [1, "1st"],
    [3, "3rd"],
    [12, "12th"],
    [22, "22nd"],
  ])("day %s reads %s", (day, ordinal) => {
    // Months count from 0, so 2 is March. Noon local time matches formatDate, which reads the day
    // in local time, so the result holds in any time zone.
    expect(formatDate(String(new Date(2025, 2, day, 12).getTime() / 1000))).toBe(`${ordinal} Mar 2025`);
  });

  test("only the open test can be started, until its window closes", async () => {
    startSignedIn();
    await list();
    expect(text(".olympiad h2")).toBe("Spring Olympiad; Winter Olympiad; Summer Olympiad");
    expect(text(".olympiad:has(.start_assessment) h2")).toBe("Spring Olympiad");
    expect(all(".olympiad .message-note")).toHaveLength(2);

    // Second 1000 lies in 1970, so the window is now long closed. The Start button drawn earlier
    // is still there, and the check at the tap must refuse.
    quizCalled("Spring Olympiad", { quiz_close: "1000" });
    press("Start");
    await vi.waitFor(() => expect(message()).toBe(CHAMP_QUIZ_END_DATE_ERROR_MESSAGE));
    // The refusal must leave no quiz behind and also take the progress bar down.
    expect([byId("quiz_wrapper"), phone.shown.progress]).toEqual([null, undefined]);
  });

  test("a test that is always open tells no dates", async () => {
    startSignedIn();
    // The flag comes as text in one record and as a number in the other; both must drop the dates.
    const tests = ["1", 1].map((quiz_always) => ({ ...quizCalled("Spring Olympiad"), quiz_always }));
    answer("/api/getallactivity", tests);
    await list();
    expect([all(".olympiad").length, all(".dates").length]).toEqual([2, 0]);
  });

  test("a list that the portal fails to send is empty", async () => {
    startSignedIn();
    answer("/api/getallactivity", [], 500);
    await open("Championship");
    await vi.waitFor(() => expect(text(".notice")).toBe("No Quizzes scheduled."));
  });

  test("a test doesn't start without a network", async () => {
    startSignedIn();
    await list();
    // The network goes after the list is drawn, so the check made at the tap is the one under
    // test.
    phone.online = false;
    press("Start");
    expect([message(), byId("quiz_wrapper")]).toEqual(["Internet is required.", null]);
  });

  test("details keep their formatting and lose their scripts; a report stands in the list's place", async () => {
    startSignedIn();
    const description = "<b>Three</b><script>x()</script>";
    // The title is in lower case here so that the dialog's "Spring" proves the capital is added.
    answer("/api/getallactivity", [quizCalled("Spring Olympiad", { title: "spring", description })]);
    answer("/api/getquizattempts", { total_attempts: 1 });
    await list();
    press("View Details");
    expect([text("dialog h2"), text("dialog b"), all("dialog script")]).toEqual(["Spring", "Three", []]);

    // One attempt has been made, so the test can't be started again from its card.
    expect(all(".start_assessment")).toEqual([]);
    tap(".view_report.hidden");
    expect(decodeURIComponent(document.querySelector("iframe")?.src ?? "")).toMatch(
      /\/sites\/school\.test\/dashboards\/pre-assessment\.html\?quiz_nid=\d+&user_id=9001/,
    );
    // Back from a report must bring the list again, not the home page.
    CONTROLLER.onBack();
    await vi.waitUntil(() => byId("championship"));
  });
});

test.each([
  ["Championship", "You do not have access to the Championship"],
  ["Vizi", "No Subscription"],
] as const)("a student without the group for %s is told, and is home", async (name, told) => {
  startSignedIn("second@school.test");
  // Puts the bar up by hand, so that the last expectation shows that the refusing screen closed
  // it.
  Client.showProgressBar("Loading");
  CONTROLLER.loadView(name);
  await vi.waitFor(() =>
    expect([message(), CONTROLLER.targetViewname]).toEqual([expect.stringContaining(told), "HomePage"]),
  );
  expect(phone.shown.progress).toBeUndefined();
});

// Each row adds one level to the tree, so the search for a free module gets one step further
// before it reports what is missing.
test.each([
  [{}, "No Skills added under this group!"],
  [{ skill: "801" }, "No Subskills added under this group!"],
  [{ skill: "801", subskill: "802" }, "No Modules added under this group!"],
  [{ skill: "801", subskill: "802", module: "803" }, "No content added under this group!"],
])("a free group with only %j is told: %s", async (tree, told) => {
  startSignedIn();
  const group = { nid: "800", title: "Freemium too", type: "content" } as const;
  saveRecord("group", group.nid, group);
  saveTree({ group: group.nid, ...tree });
  // The search takes the first group with "Freemium" in its title, so this one has to stand at the
  // front.
  state.OBJECT_USER_GROUPS_JSON.unshift(group);
  CONTROLLER.loadView("Vizi");
  await vi.waitFor(() => expect([message(), CONTROLLER.activeViewName]).toEqual([told, "HomePage"]));
});

test("a document of the Practice Workouts doesn't send later quizzes back there", async () => {
  startSignedIn();
  await open("HomePage");
  // Stands for the group chosen at home. The workouts put the free group in its place while they
  // are open, and Back must restore it.
  CONTROLLER.setVariable("activegroupid", "11");
  await open("Vizi");
  CONTROLLER.onBack();
  await arrives("HomePage");
  expect(CONTROLLER.getVariable("activegroupid")).toBe("11");
  await open("Vizi");
  tap("#resource_1402103");
  await arrives("BookItem");
  // The mark is still set while the document is open, which is how the list knows a return from an
  // item.
  expect(CONTROLLER.getVariable("viziThing")).toBe("true");
  // The skill has its sub-skills only in the group of these workouts.
  await open("Category", "140002");
  expect(text("#content_wrapper")).toContain("Free Practice");
  await open("Weeks");
  // If the mark outlived the weekly programme, the next visit to the workouts would pass for a
  // return from an item and keep an outdated group for Back.
  expect(CONTROLLER.getVariable("viziThing")).toBe("");
  await open("Vizi");
  expect(byId("topic_title_wrapper_1402103")?.dataset.seen).toBe("completed");
});

describe("the school's practice quizzes", () => {
  test("one starts while its package is fetched, and Back leads through the list to the week", async () => {
    chooseGeneric();
    startSignedIn();
    await open("HomePage");
    // The spy still calls the real method, so the download runs while its arguments are recorded.
    const download = vi.spyOn(Platform, "downloadFile");
    await open("VurnPractice");
    expect(text(".practice_quiz")).toBe("Number riddles");
    tap(".practice_quiz");
    await arrives("Practicequiz");
    expect(download).toHaveBeenCalledWith(expect.stringContaining("/api/downloadactivity"));
    CONTROLLER.onBack();
    await arrives("VurnPractice");
    CONTROLLER.onBack();
    await arrives("Weeks");
  });

  test("a refusal tells its reason first", async () => {
    chooseGeneric();
    startSignedIn();
    await open("VurnPractice");
    // With the list already drawn and the package not yet fetched, the tap meets a quiz that can't
    // be opened offline.
    phone.online = false;
    tap(".practice_quiz");
    await vi.waitFor(() => expect(message()).toContain("Quiz not downloaded"));
    // The general message may appear only once the gate's own reason has been dismissed.
    press("OK");
    await vi.waitFor(() => expect(message()).toBe("There is some problem while starting the activity."));
  });
});

test.each([
  ["Raduz", "/static/html/load?title=Raduz&type=print"],
  ["SkillAtHome", "/faq?cat_id=15286&dialog=true"],
  ["Dadiz", "uid=9001&redirect_path=dadiz&auth=true"],
] as const)("%s frames its page, and Back leads home", async (name, address) => {
  startSignedIn();
  await open(name);
  // Comparing a part of the address is enough and needed: the portal's host comes before it, and
  // the partner's address passes through the platform's signing.
  expect(decodeURIComponent(document.querySelector("iframe")?.src ?? "")).toContain(address);
  // Reports the frame as loaded by hand before Back is tried.
  document.querySelector("iframe")?.dispatchEvent(new Event("load"));
  CONTROLLER.onBack();
  await arrives("HomePage");
});
