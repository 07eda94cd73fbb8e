/*
 * Plays whole challenge games against a stopped clock and a simulated phone, and checks what the
 * player sees and what is sent to the portal. A test joins a game, moves time on by seconds, gives
 * answers and then reads the page text, the count of requests or the stored attempts. The helpers
 * at the top share that clock, so the order of the calls decides where in the game a step falls:
 * the two fixed games hang on the time of day, the others count from the moment of joining. The
 * later groups cover late entry, reloads, leaving, a changed clock and refusals by the portal.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { startSignedIn } from "../../../../test/app";
import {
  DASH,
  eventually,
  gameOf,
  jumpTo,
  LAST_ONE,
  PERFECT,
  pass,
  SPRINT,
  settle,
  stopClock,
} from "../../../../test/games";
import { message, press, tap, text } from "../../../../test/page";
import { answer, phone } from "../../../../test/phone";
import { choose, quizCalled } from "../../../../test/quiz";
import { saveTree } from "../../../../test/records";
import { CONTROLLER } from "../../../core/controller";
import { byId, rebuildPage } from "../../../core/dom";
import { ERROR_MESSAGE, INTERNET_ERROR, QUIT_GAME_MSG } from "../../../edition/messages";
import { getFastestAttempts } from "../../../services/challenge/challenges";
import { isWorkoutCompleted, viewedItems } from "../../../services/files/history";
import { storedAttempts } from "../../../services/quiz/attempt-calls";
import { beginQuiz } from "../../../shell/begin-quiz";

beforeEach(() => {
  stopClock();
  startSignedIn();
  CONTROLLER.setVariable("previousView", "ChallengeTab");
});

/** Seconds after noon at which the two fixed games start. Their questions open 10, 23 and 36 seconds later. */
const START = { [SPRINT]: 300, [LAST_ONE]: 600 };

/**
 * Counts by a part of the address, so a test can tell one hand-in from a repeated one, and zero
 * proves that nothing was sent.
 */
const sent = (path: string) => phone.requests.filter(({ address }) => address.includes(path)).length;
/**
 * A view opens only after pending work has finished, so this keeps trying instead of looking once.
 */
const shows = (screen: string) => eventually(() => expect(CONTROLLER.activeViewName).toBe(screen));
const asks = (title: string) => eventually(() => expect(text(".question_title")).toBe(`Q ${title}`));

/**
 * A negative `afterStart` joins ahead of the start, a positive one comes late. It has no effect
 * for a game without an entry in `START`, which runs from the moment of joining.
 */
async function join(nid: string, afterStart = 0): Promise<void> {
  if (nid in START) jumpTo(START[nid] + afterStart);
  beginQuiz(nid, "game");
  await eventually(() => expect(byId("cooldown_overlay")).not.toBeNull());
}

/**
 * Leaves the test at the very second the first question opens, so later passes count from there:
 * 10 reach the end of a ten-second question, 13 the opening of the next.
 */
async function play(nid: string): Promise<void> {
  await join(nid);
  await pass(10);
  await asks("1/3");
}

/**
 * Settling lets the answer's request and its reply run through before the test looks at the page.
 * A test that needs the moment before that must choose and press by itself.
 */
async function give(option: string): Promise<void> {
  choose(option);
  press("Next");
  await settle();
}

describe("a game for the fastest", () => {
  test("counts down, costs a life for a wrong and for a missing answer, and ends without one", async () => {
    await join(SPRINT, -4);
    expect(text(".counter_text, .game_facts p")).toBe("14; Total questions : 3; Total Life : 2");
    await pass(4);
    // The game's start has come, but no attempt is asked for yet. By the time the first question
    // opens, exactly one request has gone out.
    expect(sent("/activity/start")).toBe(0);
    await pass(5);
    expect(text("#coolDown_text")).toBe("Get Ready! First question starts in");
    expect(text("#cool_down_stats p")).toBe("Total Players : 1; Active Players : 1");
    tap("#gameinfo_wrapper");
    expect(message()).toContain("Get maximum score in the shortest amount of time.");
    await pass(5);
    await asks("1/3");
    expect([message(), text("#game_life"), sent("/activity/start")]).toEqual(["", "Life : 2", 1]);

    await pass(2);
    await give("56");
    // The answer came 2 seconds into a ten-second question, so the wait is the 8 seconds left plus
    // the 3 between questions: 11.
    expect(text(".counter_text, .game_facts p")).toBe("11; Your last answer was wrong!; Life Remaining : 1");
    // From second 12 this leads to second 33, the end of the second question (23 + 10). It went
    // unanswered, which takes the last life and ends the game before the third.
    await pass(21);
    await shows("ChallengeResult");
    expect(message()).toContain("You failed to provide an answer for the last question and you had no life remaining!");
    expect(sent("/activity/finish")).toBe(1);
  });

  test("takes what is chosen when the time is up, and no life for the last question", async () => {
    await play(SPRINT);
    choose("63");
    // Next is never pressed here: the running out of the ten seconds is what hands in the choice.
    await pass(10);
    expect(text(".game_facts.correct p")).toBe("Life Remaining : 2");
    await pass(3);
    await give("40");
    await pass(13);
    await give("0.45");
    await shows("ChallengeResult");
    expect(message()).toBe("");
    await pass(23);
    // Only the first answer was right. It took the full 10 seconds, while the other two were given
    // the moment their questions opened and add no time.
    expect(text("#own_score")).toBe("Your Score 2/4 in 10 sec");
  });

  test("a change of language keeps the choice and the time, and sends nothing", async () => {
    const { nid } = quizCalled("At the market", { type: "practice_game", quiz_close: String(Date.now() / 1000 + 900) });
    await join(nid);
    await pass(10);
    await eventually(() => expect(text(".question_body")).toContain("A loaf costs"));
    choose("2.20");
    await pass(4);
    Object.assign(byId("selectedLang") ?? document.body, { value: "2" }).dispatchEvent(new Event("change"));
    await eventually(() => expect(text(".choice:has(:checked)")).toContain("2,20"));
    // Of the question's 30 seconds 4 have gone, so 26 shows that the redrawn question did not
    // restart its countdown. The single request comes only when those 26 are over.
    expect([text(".counter_text"), sent("/activity/updateresult")]).toEqual(["26", 0]);
    await pass(26);
    expect([text(".game_facts.correct p"), sent("/activity/updateresult")]).toEqual(["Life Remaining : 1", 1]);
  });

  test("held by a workout, notes its opening and its end, is left by no arrow, and from its results Back leads home", async () => {
    // With no previous view set, Back from the results has to lead to the home page instead of the
    // list of challenges.
    CONTROLLER.setVariable("previousView", "");
    const lesson = quizCalled("At the market", { type: "practice_game", quiz_close: String(Date.now() / 1000 + 900) });
    saveTree({
      subskill: { nid: "7", learning_flow: "0" },
      module: { nid: "8", learning_flow: "0" },
      workout: [
        { nid: "41", title: "Market", type: "Assessment", url: lesson.nid },
        { nid: "42", title: "Next", type: "html", description: "Read me" },
      ],
    });
    CONTROLLER.loadView("Resource", { catid: "71", groupid: "11", courseid: "7", chapterid: "8", resourceid: "41" });
    await eventually(() => expect(byId("cooldown_overlay")).not.toBeNull());
    expect(viewedItems("8", "chapter", "workout")).toMatchObject([{ resourceid: "41", duration: 1 }]);
    await pass(10);
    tap(".res-next-icon");
    await eventually(() => expect(message()).toBe(QUIT_GAME_MSG));
    press("Cancel");
    // Cancel must leave the game running, so that it still reaches its results on its own.
    await pass(40);
    await shows("ChallengeResult");
    expect(isWorkoutCompleted("8", "41")).toBe(true);
    CONTROLLER.onBack();
    await shows("HomePage");
  });

  test("a text that is refused keeps its clock, and is taken when the time is up", async () => {
    // The text "Short" has 5 of the 20 characters asked for, so Next refuses it. At the time limit
    // the same text is taken all the same, and is marked wrong.
    const essay = { type: "long_answer", language: [], max_score: 1, min_characters: 20, time_limit: 10 };
    answer(
      "/api/getquestionsforactivity",
      [1, 2, 3].map((place) => ({ ...essay, nid: `${SPRINT}0${place}` })),
    );
    await play(SPRINT);
    Object.assign(document.querySelector("textarea") ?? {}, { value: "Short" });
    press("Next");
    expect(message()).toContain("20 characters.");
    await pass(10);
    expect(text(".verdict")).toBe("Your last answer was wrong!");
  });
});

test("where all must be right, a player without lives watches the rest and is finished once", async () => {
  await play(LAST_ONE);
  await give("Mars");
  expect(text(".game_facts p")).toBe("You are out of this challenge!; Life Remaining : 0");
  // The attempt is handed in as soon as the lives are gone, though the game stays on screen.
  // `finalise` keeps the promise of that first hand-in, so the end of the game reuses it and the
  // count stays at 1.
  await eventually(() => expect(sent("/activity/finish")).toBe(1));
  await pass(13);
  await asks("2/3");
  // An answer from a player who is out must neither move the question on nor send a result.
  await give("The Sun");
  expect(text(".question_title")).toBe("Q 2/3");
  await pass(23);
  await shows("ChallengeResult");
  expect([sent("/activity/updateresult"), sent("/activity/finish")]).toEqual([1, 1]);
});

describe("who comes late", () => {
  test("gets the running question with its time left and fewer lives", async () => {
    await join(SPRINT, 26);
    await pass(1);
    await asks("2/3");
    // At second 27 the second question, open from 23 to 33, has 6 seconds left. The first was
    // passed by, which takes one of the two lives.
    expect(text(".counter_text, #game_life")).toBe("6; Life : 1");
  });

  test("back from the background, is where the others are", async () => {
    await play(SPRINT);
    await give("63");
    // The jump skips the whole second question (23 to 33) and lands in the third, open from 36.
    // The first was answered, so one life is lost, and a second later 8 of the 10 seconds remain.
    jumpTo(300 + 37);
    CONTROLLER.setVariable("onAppResume", "true");
    await pass(1);
    await asks("3/3");
    expect(text(".counter_text, #game_life")).toBe("8; Life : 1");
  });

  test("after the last question is told so, and gets no rank", async () => {
    // The last question closes at second 46, so at 50 `isGameActive` finds the game's end behind
    // it and submits instead of showing a question.
    jumpTo(300 + 50);
    beginQuiz(SPRINT, "game");
    await shows("ChallengeResult");
    expect(message()).toContain("The challenge has been completed!");
    await pass(9);
    expect(text("#content_wrapper")).toBe("No results to display");
  });
});

test("a flexible game goes on at the next question after a reload, and a second play changes no rank", async () => {
  await play(DASH);
  await pass(2);
  await give("Six");
  // Leaving the view and rebuilding the page stands for a reload. Leaving first stops the old game
  // from running on beside the new one.
  CONTROLLER.activeView?.leave();
  rebuildPage();
  await join(DASH);
  await pass(1);
  expect(text("#coolDown_text")).toBe("Get Ready! Next question starts in");
  await pass(9);
  await asks("2/3");
  expect(text("#game_life")).toBe("Life : 3");
  await give("Dolphin");
  await pass(13);
  await give("Cheetah");
  await shows("ChallengeResult");

  await play(DASH);
  for (const option of ["Eight", "Dolphin", "Cheetah"]) {
    await give(option);
    await pass(13);
  }
  await shows("ChallengeResult");
  // The first play scored 2 with a wrong answer that took 2 seconds. The second play was all
  // correct, yet the ranking must keep the first.
  expect(getFastestAttempts(DASH, 10, 0)).toMatchObject({ toppers: [{ rank: 1, score: 2, time_taken: 2 }] });
});

describe("a game that is broken off", () => {
  // Both rows wait 60 seconds in all, past the game's end. They differ in whether the wait falls
  // after or before the results are opened.
  test.each([
    ["awaits", 0, 60],
    ["opens later", 60, 0],
  ])("by a reload shows the answers that were given to a player who %s the results", async (_how, before, after) => {
    await play(SPRINT);
    await give("63");
    CONTROLLER.activeView?.leave();
    rebuildPage();
    CONTROLLER.setVariable("previousView", "ChallengeTab");
    await pass(before);
    CONTROLLER.loadView("ChallengeResult", { quiz: gameOf(SPRINT) });
    await pass(after);
    await eventually(() => expect(text("#own_score")).toContain("2/4"));
    press("VIEW ANSWERS");
    // One answer was right, none was wrong and the two questions never reached count as left out.
    await eventually(() => expect(text(".report .counts b")).toBe("1; 0; 2"));
    expect(text(".report")).toContain("50%");
  });

  test("with every answer given is handed in as soon as it is opened again", async () => {
    await play(DASH);
    for (const option of ["Eight", "Dolphin"]) {
      await give(option);
      await pass(13);
    }
    choose("Cheetah");
    // `give` would settle and so let the game hand itself in. Leaving straight after the press
    // keeps the last answer but no hand-in, which the zero count below confirms.
    press("Next");
    CONTROLLER.activeView?.leave();
    await settle();
    rebuildPage();
    expect(sent("/activity/finish")).toBe(0);
    beginQuiz(DASH, "practice_game");
    await shows("ChallengeResult");
    expect(getFastestAttempts(DASH, 10, 0)).toMatchObject({ toppers: [{ score: 3 }] });
  });

  test("Back leaves before there is an attempt, and asks once there is one", async () => {
    await join(SPRINT, -4);
    CONTROLLER.onBack();
    await shows("ChallengeTab");
    // Runs past the moment the first question would have opened, to show that the game that was
    // left no longer asks for an attempt.
    await pass(14);
    expect(sent("/activity/start")).toBe(0);

    await play(LAST_ONE);
    CONTROLLER.onBack();
    await eventually(() => expect(message()).toBe(QUIT_GAME_MSG));
    press("OK");
    await shows("ChallengeResult");
    expect(sent("/activity/finish")).toBe(1);
  });

  test("what the portal says of a game that was left counts for no other, and disturbs no list", async () => {
    const send = Platform.makeAsyncTaskCall;
    const starts: string[] = [];
    // Start requests are held back and only their callbacks are kept, so the test can reply late
    // and in its own order. Other calls go through as usual.
    vi.spyOn(Platform, "makeAsyncTaskCall").mockImplementation((request) => {
      if (request.includes("/activity/start")) starts.push(JSON.parse(request).callback);
      else send(request);
    });
    await join(DASH);
    await pass(6);
    CONTROLLER.onBack();
    await shows("ChallengeTab");
    await join(PERFECT);
    await pass(6);
    // The failure belongs to the game that was left, so it must raise no message in the second
    // one. The reply after it gives the second game its attempt, which is why Back then asks
    // first.
    phone.call(starts[0], { status: 500 });
    phone.call(starts[1], { status: 200, data: `{"resultid":"902"}` });
    await pass(4);
    await asks("1/3");
    expect(message()).toBe("");
    CONTROLLER.onBack();
    await eventually(() => expect(message()).toBe(QUIT_GAME_MSG));
  });

  test.each([
    ["with an attempt on the portal", 10, "ChallengeResult", "You are out of this challenge.We noticed"],
    ["before", 0, "ChallengeTab", "We noticed"],
  ])("a clock that is set back ends it, %s", async (_when, seconds, screen, words) => {
    await join(SPRINT);
    await pass(seconds);
    // The portal's time is fixed before the device's clock is moved back a minute, so the two
    // disagree. With an attempt on the portal, the game fetches this time again before it submits.
    answer("/api/gettime", [{ time: Date.now() / 1000 }]);
    jumpTo(300 + seconds - 60);
    await pass(1);
    await shows(screen);
    await settle();
    expect(message()).toBe(`${words} a change in device date and time!`);
  });

  test("an ended session leads to the sign-in with no timer left", async () => {
    await play(SPRINT);
    answer("/api/activity/updateresult", "", 403);
    await give("63");
    await shows("Signin");
    // A timer left behind would go on ticking for a game whose session is gone.
    expect(vi.getTimerCount()).toBe(0);
  });

  test("an answer that the portal refuses leads back to the challenges", async () => {
    await play(SPRINT);
    answer("/api/activity/updateresult", "", 500);
    await give("63");
    await eventually(() => expect(message()).toBe(ERROR_MESSAGE));
    press("OK");
    await shows("ChallengeTab");
  });

  test("an attempt that the portal refuses is told of beside the reason for the end", async () => {
    answer("/api/activity/finish", "", 500);
    await play(SPRINT);
    await give("56");
    await pass(23);
    await shows("ChallengeResult");
    // The refusal comes first and the reason for the end follows in the same message, so neither
    // replaces the other.
    expect(message()).toMatch(/^Something went wrong\..*You failed to provide an answer/);
  });

  test("without a network at its end, the attempt stays on the phone", async () => {
    await play(SPRINT);
    phone.online = false;
    for (const option of ["63", "30", "0.5"]) {
      await give(option);
      await pass(13);
    }
    await shows("HomePage");
    expect(message()).toBe(INTERNET_ERROR);
    // The attempt is marked on the phone itself, so the full score is there although the portal
    // received none of these answers.
    expect(storedAttempts(SPRINT)).toMatchObject([{ is_evaluated: 1, score: 100 }]);
  });
});
