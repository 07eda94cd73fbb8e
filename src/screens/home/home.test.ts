import { beforeEach, expect, test, vi } from "vitest";
import { open, setForTest, startSignedIn } from "../../../test/app";
import { message, tap, text } from "../../../test/page";
import { answer, answerWith, phone } from "../../../test/phone";
import { readRecord, saveRecord } from "../../../test/records";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { edition } from "../../edition/edition";
import { HOMEPAGEHEADERDATA } from "../../edition/home";
import { switches } from "../../edition/switches";
import type { LearningPathRecord } from "../../host/contract";

const HIDDEN_PARTS = [
  ["My Challenges", "#activities_row1"],
  ["Raduz", "#activities_row2"],
  ["Vizi", "#activities_row3"],
  ["Championship", "#activities_row4"],
  ["My Badges", ".titlelogo_badges"],
  ["Redeem Points", ".titlelogo_points:enabled"],
  ["My Profile", ".open_profile:enabled"],
  ["My Workouts", "#resume_learning"],
];

beforeEach(() => startSignedIn());

const shown = (view: string): Promise<boolean> => vi.waitUntil(() => CONTROLLER.activeViewName === view);

function switchOff(program: string, homepage_tabs: string[]): void {
  const name = "learning_path_settings";
  saveRecord(name, name, { Tarrow: { homepage_tabs: ["Raduz"] }, [program]: { homepage_tabs } });
}

function learnOn(paths: Partial<LearningPathRecord>[]): void {
  vi.spyOn(phone.Platform, "getUserLearningPath").mockReturnValue(JSON.stringify(paths));
}

test.each([
  ["email", "Zolvane", "false"],
  ["username", "Zolvane", "true"],
  ["username", "velmor", "false"],
  ["username", "dravessa", "false"],
] as const)("the profile is asked for by %s in %s, user names: %s", async (key, CLIENT_NAME, USE_USER_NAME) => {
  await open("HomePage");
  setForTest(edition, { CLIENT_NAME });
  setForTest(switches, { USE_USER_NAME });
  const keys: string[] = [];
  answerWith("/api/getuserinfo", ({ address }) => {
    keys.push(address.includes("email=") ? "email" : "username");
    return { status: 500 };
  });
  tap(".open_profile");
  await vi.waitUntil(() => message() && !phone.shown.progress);
  expect(keys).toEqual([key]);
});

test("home tells where the student stands, also without a network; Back closes the app", async () => {
  await open("HomePage");
  const facts = (): string[] => [text(".points_font"), text("#program_completion")];
  const online = facts();
  expect(online).toEqual([
    "240",
    "Tarrow Advantage Completion 2 out of 14 Subskill(s) 35% completed in M2 Resume Learning",
  ]);
  expect(text("#activities_row1")).toBe("QUELLIX6 Game(s)");
  expect(text(".program_names")).toBe("Tarrow Advantage; Science Explorers");

  phone.online = false;
  await open("HomePage");
  expect(facts()).toEqual(online);
  expect(byId("no_of_days_to_game")).toBeNull();
  tap("#activities_row3");
  expect(message()).toBe("Internet is required.");
  handleBackClick();
  handleBackClick();
  expect(phone.shown.isClosed).toBe(true);
});

test.each(HIDDEN_PARTS)("a programme without %j hides %s", async (name, selector) => {
  await open("HomePage");
  expect(all(selector)).toHaveLength(1);
  switchOff("Tarrow Advantage", [name]);
  await open("HomePage");
  expect(all(selector)).toHaveLength(0);
  expect(all("#activities_row2")).toHaveLength(name === "Raduz" ? 0 : 1);
});

test("a programme's card starts its first module and makes it the active one from now on", async () => {
  CONTROLLER.setVariable("activeModule", "M2");
  await open("HomePage");
  tap(".program_thumbnails:last-child");
  await shown("Weeks");
  expect(CONTROLLER.getVariable("activeModule")).toBe("M1");
  expect(text(".student .grow")).toBe("Science Explorers Module 1 of 1");
  await open("HomePage");
  expect(text("#program_completion h2")).toBe("Science Explorers Completion");

  switchOff("Science Explorers", ["My Workouts"]);
  const home = CONTROLLER.activeView;
  tap(".program_thumbnails:last-child");
  await vi.waitUntil(() => CONTROLLER.activeView !== home);
  expect(text("#program_completion")).toBe("Science Explorers");
  expect(text("#footer_icons button:not(.hidden)")).toBe("Home; More");
});

test("the last path that the student chose counts while it exists, else the first", async () => {
  const path = (lp_id: string, program: string) => ({ lp_id, program, chapter_nid: [] });
  learnOn([path("1", "Tarrow Advantage"), path("2", "Science Explorers")]);
  for (const [chosen, program] of [
    ["2", "Science Explorers"],
    ["9", "Tarrow Advantage"],
  ]) {
    Platform.setPreference("chosenLearningPath", chosen);
    await open("HomePage");
    expect(text("#program_completion")).toBe(program);
  }
});

test("without a path only the school's own programme has a name, and the week leads back home", async () => {
  learnOn([]);
  await open("HomePage");
  expect(text("#program_completion")).toBe("Tarrow Advantage");
  answer("/api/getuserinfo", [{ uid: "9001", user_programs: {} }]);
  await open("HomePage");
  expect(byId("program_completion")).toBeNull();
  expect(byId("activities")).not.toBeNull();
  tap("#resume_icon");
  await vi.waitUntil(() => message().startsWith("You do not have any active subskills"));
  await shown("HomePage");
});

test("a profile that can't be had leaves the stored one, then a drawn face and no points", async () => {
  await open("HomePage");
  // A failure, and what a session that is over gets.
  for (const [data, status] of [
    ["", 500],
    [[{ parent_mail: "r***@school.test" }], 200],
  ] as const) {
    answer("/api/getuserinfo", data, status);
    await open("HomePage");
    expect(text(".points_font")).toBe("240");
  }
  Platform.saveObject("user_info", "9001", "content", "");
  await open("HomePage");
  expect(text(".points_font")).toBe("0");
  expect(all(".titlelogo_image.drawn")).toHaveLength(1);
});

test("the countdown tells the time until the first game and leads to it", async () => {
  const quiz_open = Date.now() / 1000 + ((2 * 24 + 3) * 60 + 4.5) * 60;
  answer("/api/get/createdchallenge", [
    { nid: "1", quiz_open, description: "Bring a <b>pen</b><img src=x onerror=a()>" },
  ]);
  await open("HomePage");
  tap("#no_of_days_to_game");
  expect(text("#game_detail_dialog .counts")).toBe("2Days 3Hours 4Mins");
  expect(document.querySelector("#game_detail_dialog b + img")?.hasAttribute("onerror")).toBe(false);
  const load = vi.spyOn(CONTROLLER, "loadView");
  tap("#continue_to_games_btn");
  expect(document.querySelector("dialog")).toBeNull();
  expect(load).toHaveBeenCalledWith("ChallengeTab", { showFirstChallenge: true });
});

test("a session that ends while home asks for the games leads to the sign-in", async () => {
  answer("/api/get/createdchallenge", "", 403);
  CONTROLLER.loadView("HomePage");
  await shown("Signin");
  expect(readRecord("currentuser", 1)).toMatchObject({ loginRequiredOnline: true });
});

test("the More page lists what the programme leaves, and its screens return to it", async () => {
  switchOff("Tarrow Advantage", ["FAQ", "Logout", "Send Invite"]);
  await open("HomePage");
  await open("RightMenu");
  const rows = text(".homemenu_li_text").split("; ");
  expect(rows).toHaveLength(HOMEPAGEHEADERDATA.data.length - 2);
  expect(rows).toContain("Send Invite");
  expect(rows).not.toContain("FAQ");

  tap("#invite_friend");
  expect(phone.shown.shared[0].subject).toBe("Zolvane Link");
  expect(phone.shown.shared[0].text).toMatch(/Here's the link to the Zolvane App\.[\s\S]*\n -Rosa$/);
  tap("#about_us");
  await shown("InfoList");
  expect(text("#infolist small")).toContain("The product user registered to is Tarrow Advantage.");
  handleBackClick();
  await shown("RightMenu");
  handleBackClick();
  await shown("HomePage");
});
