import { beforeEach, describe, expect, test, vi } from "vitest";
import { chooseGeneric, startSignedIn } from "../../../test/app";
import {
  eventually,
  gameOf,
  jumpTo,
  LAST_ONE,
  PERFECT,
  PLAYED,
  pass,
  SPRINT,
  settle,
  stopClock,
  TEMPLATE,
} from "../../../test/games";
import { message, press, swipe, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { getAcceptedChallenge, getUserChallenge } from "../../services/challenge/challenges";
import { getChallengeEndTime } from "../../services/challenge/rules";
import { replicateQuiz } from "../../services/quiz/game-calls";
import { callGame } from "../../shell/openers";
import { calendarText } from "./dates";

beforeEach(() => {
  stopClock();
  startSignedIn();
  CONTROLLER.setVariable("gameActiveTab", "");
});

const now = () => Date.now() / 1000;
const reads = (selector: string, words: string) => eventually(() => expect(text(selector)).toBe(words));
const says = (words: string) => eventually(() => expect(message()).toContain(words));
const shows = (screen: string) => eventually(() => expect(CONTROLLER.activeViewName).toBe(screen));

async function openTabs(): Promise<void> {
  CONTROLLER.loadView("ChallengeTab");
  await eventually(() => expect(all(".challenge_card")).not.toHaveLength(0));
}

/** Rosa makes a challenge that starts in ten minutes; then Tom has the phone. */
function madeByRosa(): string {
  const made = replicateQuiz(TEMPLATE, now() + 600, now() + 700, "A&uid=1");
  if (typeof made !== "object" || !made.nid) throw new Error(String(made));
  startSignedIn("second@school.test");
  return made.nid;
}

async function invited(): Promise<string> {
  const quizId = madeByRosa();
  CONTROLLER.loadView("ChallengeTab", { invitedUid: "9001", quizId });
  await reads(".invited strong", "A&uid=1");
  return quizId;
}

test("a challenge that is set again, since no reply came, stands there once; another quiz is another one", () => {
  const [start, end] = [now() + 600, now() + 700];
  const ask = (template = TEMPLATE) => replicateQuiz(template, start, end, "Mine");
  expect(ask()).toEqual(expect.objectContaining({ title: "Mine" }));
  expect(ask()).toEqual(ask());
  expect(ask("160012")).not.toEqual(ask());
});

test.each([
  [-7, "Fri 27-02-2026 12:00 PM"],
  [-2, "Last Wednesday at 12:00 PM"],
  [-0.51, "Yesterday at 11:46 PM"],
  [0.13, "Today at 3:07 PM"],
  [0.5, "Tomorrow at 12:00 AM"],
  [1.9, "Sunday at 9:36 AM"],
])("a time %d days away reads %s", (days, words) => {
  const date = new Date(2026, 2, 6, 12, days * 1440);
  expect(calendarText(date.getTime() / 1000)).toBe(words);
});

test.each([
  [15, 155],
  [60, 140],
  [0, 140],
])("with a time limit of %i a fixed challenge lasts %i seconds", (time_limit, seconds) => {
  const questions = [20, undefined, 40].map((limit) => ({
    nid: "",
    type: "multichoice" as const,
    language: [],
    max_score: 1,
    time_limit: limit,
  }));
  expect(getChallengeEndTime({ ...gameOf(SPRINT), time_limit, questions }, 1000)).toBe(1000 + seconds);
});

describe("the tabs", () => {
  test("list today's challenges, then later ones, then those that were missed", async () => {
    jumpTo(311);
    await openTabs();
    expect(text(".selection_items, #create_challenge")).toBe("Active; Completed");
    expect(text(".challenge_name")).toBe(
      "Animal Dash; Last One Standing; Lightning Maths; Perfect Run; World Quiz; Number Sprint missed",
    );
  });

  test("open today's next game at once when no flexible one comes before it", async () => {
    answer("/api/get/createdchallenge", [{ nid: SPRINT, type: "game", quiz_open: now() + 300 }]);
    CONTROLLER.loadView("ChallengeTab", { showFirstChallenge: true });
    await reads("#game_start_timer", "Starts in - 00 : 05 : 10");
  });

  test("forget the tab that they couldn't open without a network", async () => {
    CONTROLLER.setVariable("gameActiveTab", "completed");
    phone.online = false;
    CONTROLLER.loadView("ChallengeTab");
    await says(INTERNET_ERROR);
    await shows("HomePage");
    phone.online = true;
    CONTROLLER.loadView("ChallengeTab", { showFirstChallenge: true });
    await reads(".selection_items_active", "Active");
    await eventually(() => expect(all(".challenge_card")).toHaveLength(6));
  });

  test("follow a swipe, but not beyond the first and the last", async () => {
    await openTabs();
    for (const [pixels, tab] of [
      [100, "Active"],
      [-100, "Completed"],
      [-100, "Completed"],
      [100, "Active"],
    ] as const) {
      swipe("#games_list_wrapper", pixels);
      await settle();
      await reads(".selection_items_active", tab);
    }
  });

  test("point out the game that the phone calls for, in the edition that has such links", async () => {
    const link = `https://school.test/game?quiz_id=${PERFECT}`;
    callGame(link);
    expect(phone.shown.progress).toBeUndefined();
    chooseGeneric();
    callGame(link);
    expect(phone.shown.progress).toBe("Loading...");
    await reads(".blinks strong", "Perfect Run");
    expect(phone.shown.progress).toBeUndefined();
  });

  test("close the app with Back where there is no home", async () => {
    chooseGeneric();
    await openTabs();
    switches.HOME_PAGE_ENABLED = "false";
    CONTROLLER.onBack();
    expect(phone.shown.isClosed).toBe(true);
  });

  test("stay when a card's game is gone", async () => {
    await openTabs();
    answer("/api/getactivityfromid", []);
    tap(".open_challenge");
    await says("Challenge not found");
    expect([all(".challenge_card").length, phone.shown.progress]).toEqual([6, undefined]);
  });

  test.each([
    ["no network", () => Object.assign(phone, { online: false }), INTERNET_ERROR],
    ["a reply that can't be read", () => answer("/api/get/createdchallenge", "<html>"), ERROR_MESSAGE],
  ])("lead home with %s", async (_fault, spoil, words) => {
    spoil();
    CONTROLLER.loadView("ChallengeTab");
    await says(words);
    await shows("HomePage");
    expect(phone.shown.progress).toBeUndefined();
  });
});

describe("a link", () => {
  test.each([
    ["of one's own", "9001", SPRINT, "was generated by you"],
    ["to nothing", "9002", "1&nid=160001", "Challenge not found"],
    ["to a past game", "9003", PLAYED, "has already completed"],
    ["to an open game", "9003", PERFECT, "has already started"],
    ["of somebody who hasn't made the game", "9002&invited_uid=9003", SPRINT, ERROR_MESSAGE],
  ])("%s is refused", async (_kind, invitedUid, quizId, words) => {
    CONTROLLER.loadView("ChallengeTab", { invitedUid, quizId });
    await says(words);
    await eventually(() => expect(all(".challenge_card")).toHaveLength(6));
    expect(getUserChallenge("", "")).toEqual([]);
  });

  test.each([
    ["Free", "Sorry! You don't have access to this challenge."],
    ["Paid", "has already completed"],
  ])("to a game of other groups that is %s says: %s", async (price, words) => {
    answer("/api/getactivityfromid", [{ ...gameOf(PLAYED), groups: ["777"], price }]);
    CONTROLLER.loadView("ChallengeTab", { invitedUid: "9003", quizId: PLAYED });
    await says(words);
  });

  test("is counted among the invitations, and once accepted says so", async () => {
    chooseGeneric();
    const quizId = await invited();
    expect(text("#invite_count, .selection_items_active")).toBe("Invites; 1");
    press("ACCEPT");
    await reads(".accepted strong", "A&uid=1");
    CONTROLLER.loadView("Game", { invitedUid: "9001", quizId });
    await says("This challenge has already been accepted.");
  });
});

describe("an invitation", () => {
  test("that is ignored is counted no more", async () => {
    chooseGeneric();
    await invited();
    expect(text("#invite_count:not(.hidden)")).toBe("1");
    press("IGNORE");
    press("OK");
    await reads("#invite_count:not(.hidden)", "");
  });

  test("that is ignored fades from the list", async () => {
    await invited();
    expect(text(".selection_items_active")).toBe("");
    press("IGNORE");
    press("OK");
    await reads(".challenge_banner", "ignored");
    await reads("#games_list_wrapper", "No challenges to display!");
    expect(phone.shown.toasts).toContain("Challenge ignored successfully!");
  }, 15_000);

  test.each(["{}", "null", ""])("is accepted when the portal takes the answer and says %j", async (reply) => {
    await invited();
    answer("/api/update/userchallenge", reply);
    press("ACCEPT");
    await eventually(() => expect(phone.shown.toasts).toContain("Challenge accepted successfully!"));
    await settle();
  });

  test.each([
    [500, "", "ChallengeTab", "Unable to update status. Please try again later"],
    [200, "<html>", "ChallengeTab", "Unable to update status. Please try again later"],
    [403, "", "Signin", ""],
  ])("is not called accepted when the portal says %i with %j", async (status, reply, screen, words) => {
    await invited();
    const tabs = CONTROLLER.activeView;
    answer("/api/update/userchallenge", reply, status);
    press("ACCEPT");
    await eventually(() => expect(CONTROLLER.activeView).not.toBe(tabs));
    expect([CONTROLLER.activeViewName, message()]).toEqual([screen, words]);
    expect(phone.shown.toasts.join()).not.toContain("successfully");
  });

  test("whose game has started since it was drawn can't be answered", async () => {
    await invited();
    jumpTo(611);
    press("ACCEPT");
    expect(message()).toBe("Sorry! This challenge is not available anymore.");
    expect(getUserChallenge("", "")).toMatchObject([{ state: "invited" }]);
  });

  test("is made first for a button with the administrator's mark", async () => {
    const nid = madeByRosa();
    const record = { nid, challenge_id: "0", type: "game", quiz_open: now() + 600, uid: "9001", state: "invited" };
    answer("/api/get/createdchallenge", [record]);
    await openTabs();
    all(".accept_challenge")[0].classList.add("admin_challenge");
    press("ACCEPT");
    await eventually(() => expect(getUserChallenge("", "")).toMatchObject([{ nid, state: "accepted" }]));
    await settle();
  });

  test("that is ignored on its details doesn't lapse afterwards", async () => {
    await invited();
    jumpTo(545);
    tap(".open_challenge");
    await reads("#total_participants", "1");
    press("IGNORE");
    press("OK");
    await shows("ChallengeTab");
    await pass(6);
    expect([message(), getUserChallenge("", "")]).toMatchObject(["", [{ state: "ignored" }]]);
  });

  test("can be accepted on its details, and lapses there a minute before the first question", async () => {
    const quizId = await invited();
    jumpTo(545);
    tap(".open_challenge");
    await reads("#total_participants", "1");
    await pass(5);
    await says("You have not accepted the challenge yet.");
    press("OK");

    jumpTo(400);
    CONTROLLER.setVariable("gameActiveTab", "invites");
    await openTabs();
    await eventually(() => expect(byId(`quiz_${quizId}`)).not.toBeNull());
    tap(".open_challenge");
    await reads("#total_participants", "1");
    press("ACCEPT");
    await reads("#total_participants", "2");
  });
});

describe("the details", () => {
  test("lead to the winners once the game runs, which are told when it is over", async () => {
    jumpTo(311);
    await openTabs();
    tap(".missed .open_challenge");
    await reads("#game_start_timer", "VIEW WINNERS");
    press("VIEW WINNERS");
    await reads("#results_message p", "Results will be announced after Fri Mar 06 2026 12:05:59");
    await pass(48);
    await reads("#content_wrapper", "No results to display");
  });

  test("tell the day of a later start, and the school's own instructions", async () => {
    const own = { quiz_open: String(now() + 86_400), quiz_instruction: "<b>@total_question</b> of @total_question" };
    CONTROLLER.loadView("ChallengeDetails", { quiz: { ...gameOf(SPRINT), ...own }, mode: "view" });
    await reads("#game_start_timer, .game_rules div", "Tomorrow at 12:00 PM; 3 of 3");
    expect(vi.getTimerCount()).toBe(0);
  });

  test("are left when the clock is set back", async () => {
    await openTabs();
    tap(`#quiz_${SPRINT} button`);
    await reads("#quiz_game_start_timer", "00 : 05 : 10");
    jumpTo(-2);
    await pass(1);
    await shows("ChallengeTab");
    expect(message()).toBe("We noticed a change in device date and time!");
  });
});

describe("the results", () => {
  const worth = (max_score: number) => ({ nid: "", type: "multichoice" as const, language: [], max_score });

  test.each([
    ["wait for their announcement", () => ({ show_results: now() + 60 }), "after Fri Mar 06 2026 12:01:00"],
    ["count marks with their fraction", () => ({ questions: [1.5, 2].map(worth) }), "3/3.50"],
    ["have no winner where nobody played", () => ({ nid: LAST_ONE, quiz_template: "1" }), "No winners to display"],
  ])("%s", async (_case, changes, words) => {
    CONTROLLER.loadView("ChallengeResult", { quiz: Object.assign(gameOf(PLAYED), changes()) });
    await eventually(() => expect(text("#content_wrapper")).toContain(words));
  });

  test("of a game that hasn't started are refused", async () => {
    CONTROLLER.setVariable("previousView", "");
    CONTROLLER.loadView("ChallengeResult", { quiz: gameOf(SPRINT) });
    await shows("HomePage");
    expect(message()).toBe(ERROR_MESSAGE);
  });

  test("stay when the answers can't be found", async () => {
    answer("/api/activity/getfastestattempts", { user: { result_id: "1", rank: 1 }, toppers: [{ rank: 1 }] });
    CONTROLLER.loadView("ChallengeResult", { quiz: gameOf(PLAYED) });
    await reads("#own_score", "Your Score NA");
    press("VIEW ANSWERS");
    await says(ERROR_MESSAGE);
    expect(text("#own_rank")).toBe("Your Rank 1");
  });
});

test("the ranks of a past game lead to the user's answers, and Back walks the same way", async () => {
  CONTROLLER.setVariable("gameActiveTab", "completed");
  await openTabs();
  tap(".open_challenge");
  await reads("#own_rank, #own_score", "Your Rank 2; Your Score 3/3 in 09 sec");
  expect(text(".players .grow")).toBe("Lena Fischer; Rosa Keller; Omar Haddad; Yuki Mori; Tom Adeyemi; Nia Okafor");
  press("VIEW ANSWERS");
  await reads(".report .counts b", "3; 0; 0");
  const frame = () => text(".game_header h1, .quiz_back_button_wrapper:not(.hidden)");
  expect(frame()).toBe("Shape Showdown");
  tap(".counts .correct");
  await reads(".game_header h1, .question_title", "Correct Questions; Q 1/3");
  CONTROLLER.onBack();
  expect([frame(), text(".report .counts b")]).toEqual(["Shape Showdown", "3; 0; 0"]);
  CONTROLLER.onBack();
  await reads("#own_rank", "Your Rank 2");
  CONTROLLER.onBack();
  await reads(".selection_items_active", "Completed");
});

describe("making a challenge", () => {
  async function openDialog(): Promise<void> {
    CONTROLLER.loadView("ChallengeDetails", { quiz: gameOf(TEMPLATE), mode: "create" });
    await reads("#create_challenge", "CREATE CHALLENGE");
    press("CREATE CHALLENGE");
  }

  function pickMinute(minute: number): void {
    tap("#cc_set_time_input");
    all<HTMLSelectElement>("#picker select")[1].selectedIndex = minute;
    press("OK");
  }

  test("a search among the templates holds on the way back from one, and ends with Back", async () => {
    CONTROLLER.loadView("TemplateList");
    await eventually(() => expect(all(".template_card")).toHaveLength(5));
    const box = Object.assign(byId("search_text") ?? document.body, { value: " clock " });
    box.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter", bubbles: true }));
    await reads(".template_card strong", "Beat the Clock");
    tap(".template_card");
    await shows("ChallengeDetails");
    CONTROLLER.onBack();
    await reads(".template_card strong", "Beat the Clock");
    CONTROLLER.onBack();
    await eventually(() => expect(all(".template_card")).toHaveLength(5));
  });

  test("takes the day and the time of its pickers; Back closes only a picker", async () => {
    await openDialog();
    expect(text(".picked")).toBe("06-03-2026; 12:05 PM");
    tap("#cc_set_date_input");
    expect(text(".picker_days :disabled")).toBe("1; 2; 3; 4; 5");
    handleBackClick();
    expect(all("dialog")).toHaveLength(1);
    tap("#cc_set_date_input");
    tap('.picker_month [value="1"]');
    tap('.picker_days [value="30"]');
    pickMinute(0);
    expect(phone.shown.toasts).toEqual(["Please pick a time greater than at least 3 mins from now."]);
    press("SET CHALLENGE");
    await reads(".created small", "Thu 30-04-2026 12:00 PM");
    press("INVITE");
    expect(phone.shown.shared[0]?.text).toMatch(
      /^Rosa Keller has invited you for a challenge - Times Tables\.\n\n.* \n.*\/challenge_invite\?id=9001&challengeId=\d+$/,
    );
  });

  test("is created when the portal does so and says nothing", async () => {
    await openDialog();
    answer("/api/activity/replicate", "");
    press("SET CHALLENGE");
    await eventually(() => expect(phone.shown.toasts).toEqual(["Challenge has been created successfully!"]));
    await settle();
  });

  test.each([
    ["no title", () => Object.assign(byId("cc_title_input") ?? {}, { value: " " }), "cannot be left empty"],
    ["a start in three minutes", () => pickMinute(3), "at least 3 mins from now"],
    ["a portal that fails", () => answer("/api/activity/replicate", "", 500), ERROR_MESSAGE],
  ])("with %s creates nothing", async (_fault, spoil, words) => {
    await openDialog();
    spoil();
    press("SET CHALLENGE");
    await says(words);
    expect(getAcceptedChallenge()).toHaveLength(6);
    expect(phone.shown.toasts).toEqual([]);
  });
});
