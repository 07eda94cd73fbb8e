import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startPage, startSignedIn } from "../../../../test/app";
import { message, press, tap, text } from "../../../../test/page";
import { answer, phone } from "../../../../test/phone";
import { readRecord, saveRecord } from "../../../../test/records";
import { handleBackClick } from "../../../core/back";
import { CONTROLLER } from "../../../core/controller";
import { closeDialog } from "../../../core/dialogs";
import { all, byId } from "../../../core/dom";
import { openSignin } from "../../../core/session";
import { state } from "../../../core/state";
import { edition } from "../../../edition/edition";
import { HOMEPAGEDATA } from "../../../edition/home";
import { USER_SUBSCRIPTION_ERROR } from "../../../edition/messages";
import { switches } from "../../../edition/switches";
import { field } from "../../../widgets/credentials";
import { showPlayer } from "../../player/show-player";
import { askForUserAttributes } from "./user-attributes";

vi.mock("../../player/show-player", () => ({ showPlayer: vi.fn() }));

beforeEach(() => {
  chooseGeneric();
  startSignedIn();
  CONTROLLER.setVariable("activegroupid", undefined);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const shown = (view: string) => vi.waitUntil(() => CONTROLLER.activeViewName === view);
const tiles = (): string[] => text(".home_tile").split("; ");
/** From now on screens are only noted. */
const noteScreens = () => vi.spyOn(CONTROLLER, "loadView").mockImplementation(() => {});

async function redrawnBy(act: () => void): Promise<void> {
  const before = CONTROLLER.activeView;
  act();
  await vi.waitUntil(() => CONTROLLER.activeView !== before);
}

test("another programme changes the tiles and holds through a reload; a group's tab only sets the group", async () => {
  await open("HomePage");
  expect(tiles()).toContain("Glossary");
  expect(CONTROLLER.getVariable("activegroupid")).toBe("11");
  tap("#group_12");
  expect([CONTROLLER.getVariable("activegroupid"), text(".selection_items_active")]).toEqual(["12", "Science"]);

  CONTROLLER.setVariable("activeModule", "M2");
  tap("#program_banner");
  await redrawnBy(() => tap("#wrapper_for_scroll.show .choose_program:last-child"));
  expect(CONTROLLER.getVariable("activeModule")).toBe("");
  startPage();
  await open("HomePage");
  expect(text("#program_banner strong, .Choose_program_selected")).toBe("Science Explorers; Science Explorers");
  expect(tiles()).not.toContain("Glossary");
});

test("offline, and without any profile, home stands and only the tiles that need no network open", async () => {
  phone.online = false;
  Platform.saveObject("user_info", "9001", "content", "");
  await open("HomePage");
  const load = noteScreens();
  const working = tiles().filter((tile) => {
    closeDialog();
    press(tile);
    return message() !== "Internet is required.";
  });
  expect(load).toHaveBeenCalledTimes(working.length);
  expect(working.join()).toBe(
    "My Workouts,My Progress,Raduz,Announcements,My Points,Redeem Points,Mid-Term Reports,All Skills,My Subskills," +
      "All Quizzes,Practice,Skill Progress,Sub-Skill Status,Attendance,Share Content,School Server",
  );
});

test("whoever has no learning path is told so in place of the workouts", async () => {
  vi.spyOn(phone.Platform, "getUserLearningPath").mockReturnValue("[]");
  CONTROLLER.setVariable("activeLearningPath", undefined);
  await open("HomePage");
  await redrawnBy(() => press("My Workouts"));
  expect(message()).toContain("You do not have any active subskills");
});

test("without any subscription five tiles refuse", async () => {
  vi.spyOn(phone.Platform, "getUserSubscription").mockReturnValue("{}");
  await open("HomePage");
  const load = noteScreens();
  expect(all(".access_disabled")).toHaveLength(5);
  for (const tile of all(".access_disabled")) {
    closeDialog();
    tile.click();
    expect(message()).toBe(USER_SUBSCRIPTION_ERROR);
  }
  expect(load).not.toHaveBeenCalled();
});

test.each([
  [[{ nid: "1" }], ["TestSeriesSelection", { nid: "1" }]],
  [
    [{ nid: "1" }, { nid: "2" }],
    ["TestCollection", [{ nid: "1" }, { nid: "2" }]],
  ],
])("the test collections %j open %j", async (collections, opening) => {
  answer("/api/getalltest_collection", collections);
  await open("HomePage");
  const load = noteScreens();
  tap("#test_collection");
  await vi.waitFor(() => expect(load).toHaveBeenCalledWith(...opening));
});

test.each([
  ["Test Series", "/api/getalltest_collection"],
  ["My Badges", "/api/getuserbadge"],
])("a 403 behind %s leads to the sign-in", async (tile, path) => {
  answer(path, "", 403);
  await open("HomePage");
  press(tile);
  await shown("Signin");
});

test("Back closes the menu, which alone can be reached, before the app; a lost session is renewed before the sync", async () => {
  await open("HomePage");
  expect(text("#menu_greeting")).toBe("Hi! Rosa, student@school.test");
  tap("#menu");
  expect(all("#wrapper [inert]").map(({ id }) => id)).toEqual(["home_header", "content_wrapper", "footer_wrapper"]);
  handleBackClick();
  expect(all("#wrapper [inert]").map(({ id }) => id)).toEqual(["dashboard_menuli"]);
  expect([all(".activeDasboardMenu").length, phone.shown.isClosed]).toEqual([0, false]);
  handleBackClick();
  expect(phone.shown.isClosed).toBe(true);

  answer("/api/user/isloggedin", "", 403);
  await redrawnBy(() => tap("#refresh_login"));
  expect(phone.shown.toasts).toEqual(["Starting Sync"]);
});

test("a review's countdown runs on through other screens and ends it; the switch and every way to the sign-in stop it", async () => {
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  // Waiting would move the fake clock.
  const begin = (): void => {
    Platform.setPreference("teacherreview", "on");
    CONTROLLER.getView("HomePage")?.render(undefined);
  };
  await open("HomePage");
  begin();
  vi.advanceTimersByTime(1000);
  expect(text("#reviewer_timer")).toBe("09 : 59");
  begin();
  vi.advanceTimersByTime(1000);
  expect(text("#reviewer_timer")).toBe("09 : 58");
  await open("InfoList");
  vi.advanceTimersByTime(598_000);
  await shown("HomePage");
  expect([Platform.getPreference("teacherreview"), byId("reviewer_timer")]).toEqual(["off", null]);

  for (const end of [() => tap("#review"), openSignin]) {
    begin();
    await redrawnBy(end);
    vi.advanceTimersByTime(600_000);
  }
  expect(phone.shown.toasts).toEqual(["The Faculty has been logged off!"]);
});

test("under the title Zolvane tiles have no labels, and attendance is asked and marked once a day", async () => {
  edition.PROJECT_TITLE = "Zolvane";
  Platform.setPreference("teacherreview", "on");
  const arrive = () => {
    Object.assign(state, { SHOW_ATTENDANCE_POPUP: true, TEACHER_UID: "9003" });
    closeDialog();
    return open("HomePage");
  };
  await arrive();
  expect([tiles()[0], text("#review")]).toEqual(["", "Teacher Review Mode: On"]);
  press("Yes");
  expect(message()).toBe("Attendance Marked");
  await arrive();
  expect(message()).toBe("");
  saveRecord("user_attendance_9001", "9001", { "Tarrow Advantage": { marked_timestamp: Date.now() / 1000 - 86_400 } });
  await arrive();
  press("Yes");
  expect(message()).toBe("Attendance has been marked already");
  clearInterval(state.REVIEWTIMERID);
});

test("a parent has tiles of his own, is asked once for feedback, and its points add up as numbers", async () => {
  edition.APP_MODE = "Parent";
  switches.SHOW_GROUP_TAB_IN_HOMEPAGE = "false";
  answer("/api/get/lastcompletedsubskill", { nid: "21" });
  saveRecord("subskill", "21", { nid: "21", title: "Angles", description: "<b onclick=a()>Turns</b>" });
  await open("HomePage");
  expect([tiles().length, all(".homemenu_li").length]).toEqual([10, 5]);
  expect(all("#description_text_wrapper b")[0].outerHTML).toBe("<b>Turns</b>");
  tap("[name=points][value='50']");
  tap("#submit_feedback");
  expect(text("#feedback_error")).toBe("Please rate your child's efforts!");
  tap("#happy input");
  tap("#submit_feedback");
  expect(readRecord("user_info", "9001")).toMatchObject([{ points: 290 }]);
  await open("HomePage");
  expect(byId("feedback_dialog")).toBeNull();
});

test("an unverified number is asked for until the frame itself says it is done, or Cancel", async () => {
  startSignedIn("second@school.test");
  const tell = (source: Window | null | undefined) =>
    window.dispatchEvent(new MessageEvent("message", { source, data: { message: "OTP Verification Successful" } }));
  await open("HomePage");
  tell(window);
  expect(message()).toContain("Mobile Number Verification");
  tell(byId<HTMLIFrameElement>("verify_mob_num_iframe")?.contentWindow);
  expect(message()).toBe("");
  await open("HomePage");
  expect(message()).toContain("Mobile Number Verification");
  press("Cancel");
  await open("HomePage");
  expect(message()).toBe("");
});

test.each([
  ["false", "0", "3", [true, false]],
  ["false", "4", "3", [false, false]],
  ["false", "0", "", [false, false]],
  ["true", "4", "3", [true, true]],
])("an update (forced: %s) at start %s of a cycle of %j is offered: %j", async (force, starts, cycle, offers) => {
  const offer = { force_update_app: force, update_app_dailog: "false", session_count: starts, message_cycle: cycle };
  for (const [key, value] of Object.entries(offer)) Platform.setPreference(key, value);
  for (const isOffered of offers) {
    closeDialog();
    await open("HomePage");
    expect(all(".update_dialog").length === 1).toBe(isOffered);
  }
});

test("the second slide dials and the third opens the live lessons; a parent group has its own pictures", async () => {
  await open("HomePage");
  const load = noteScreens();
  for (const slide of all(".home_slide")) slide.click();
  expect([phone.shown.opened, load.mock.calls]).toEqual([["tel:5550100"], [["StudyLive"]]]);
  load.mockRestore();

  edition.PROJECT_TITLE = "sorvanta";
  edition.PARENT_GROUPS = ["club", "generic"].map((marker) => ({ marker, key: `for-${marker}` }));
  HOMEPAGEDATA.carousel_images = Array.from({ length: 7 }, () => ({ icon: "groupName.png", text: "" }));
  await open("HomePage");
  await open("HomePage");
  expect(all(".home_slide img").map((image) => image.getAttribute("src"))).toEqual(Array(5).fill("for-club.png"));
  expect(all("#Help.hidden")).toHaveLength(1);
});

test("the top area is a picture, another site's video, or a workout that is fetched, kept and ended", async () => {
  const play = async () => {
    await open("HomePage");
    tap("#homepage_video_loader");
  };
  HOMEPAGEDATA.top_content_mode = "image";
  await open("HomePage");
  expect(byId("homepage_banner")).not.toBeNull();

  HOMEPAGEDATA.top_content_mode = "video";
  switches.SHOW_HOMEPAGE_YOUTUBE_VIDEO = "true";
  edition.HOMEPAGE_YOUTUBE_URL = "https://films.test/1";
  await play();
  await vi.waitUntil(() => all("#homepage_top iframe[src='https://films.test/1']").length);

  Object.assign(switches, { SHOW_HOMEPAGE_YOUTUBE_VIDEO: undefined, SHOW_HOMEPAGE_VIDEO: true });
  edition.HOMEPAGE_VIDEO_NID = "22101";
  saveRecord("workout", "22101", "");
  await play();
  await vi.waitUntil(() => vi.mocked(showPlayer).mock.calls.length);
  expect(Object.values(vi.mocked(showPlayer).mock.calls[0][0].playerUrl)[0]).toMatch(/nid=22101.*stream=m3u8/);
  expect(readRecord("workout", "22101")).toMatchObject({ type: "Video" });

  const dispose = vi.fn(() => Object.assign(state, { player: undefined }));
  Object.assign(state, { player: { dispose } });
  answer("/api/downloadworkout", "", 403);
  await play();
  expect(dispose).toHaveBeenCalledOnce();
  await shown("Signin");
});

test("an address and a mobile number are checked in turn, then saved", async () => {
  askForUserAttributes();
  for (const [email, number, fault] of [
    ["", "", "Please enter all the fields"],
    ["", "1", "Email field cannot be left empty"],
    ["rosa@home", "1", "Invalid Email Address"],
    ["rosa@home.test", "", "Mobile Number field cannot be left empty."],
    ["rosa@home.test", "555010101", "Please provide a valid mobile number."],
    ["second@school.test", "5550101010", "This user already exists"],
    ["rosa+maths@riverside.school", " 5550101010 ", ""],
  ]) {
    field("entered-email").value = email;
    field("entered-mob-num").value = number;
    press("Save");
    await vi.waitFor(() => expect(text("#attribute_error")).toBe(fault));
  }
  expect(Platform.getPreference("isEmailAttributeSet")).toBe("true");
});
