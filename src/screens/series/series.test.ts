/*
 * Drives the screens of test series as a student would, against a pretended phone and school
 * portal. The helpers build on one another: a list is opened, a test in it is started, its
 * questions are answered and it is handed in, and then a row of the summary opens a report.
 * Screens fill only after the portal has answered, so the helpers wait for an element or a view
 * before they go on. CONTROLLER, `state`, `switches` and `phone` are shared by the tests, which is
 * why variables are reset before a test and the quiz timer is stopped after it.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { chooseGeneric, open, startPage, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, answerWith, phone, restartPhone, schoolPortal } from "../../../test/phone";
import { choose, shown, solve } from "../../../test/quiz";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { setUserProductType, stopQuizTimer } from "../../core/session";
import { state } from "../../core/state";
import {
  ERROR_MESSAGE,
  INTERNET_ERROR,
  QUIZ_ALREADY_STARTED_MSG,
  RESOURCE_ERROR,
  USER_SUBSCRIPTION_ERROR,
} from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_TEST_COLLECTION } from "../../edition/words";
import { getQuizAttempts, getQuizResultFromResultId, storedAttempts } from "../../services/quiz/attempt-calls";
import { getAttemptedQuizzesScorecard, getQuizzesComparisonChart } from "../../services/quiz/series";
import type { ListKind } from "../../services/quiz/series-records";
import { callTestCollection } from "../../shell/openers";
import type { QuizView } from "../quiz/quiz-view";
import { getGroupInfo, getSubscribedTestCollections } from "./collections";
import { ReducedTestSummaryView } from "./reduced-summary-view";

const SPRING = "190210";
const AUTUMN = "190220";

beforeEach(() => {
  chooseGeneric();
  startSignedIn();
  // CONTROLLER is one object for the whole file, so a value left by one test would steer the next.
  // A `contextView` of "course", for one, makes the reports ask for the last stored attempt.
  CONTROLLER.setVariables({
    activegroupid: "11",
    quizType: "",
    chosenClass: undefined,
    notificationType: "",
    contextView: "",
  });
  // Vitest calls a function that `beforeEach` returns once the test is over, so no countdown runs
  // on into the next test.
  return stopQuizTimer;
});

/**
 * The indicator must be gone as well, because a screen's frame can stand before its content is
 * drawn. `waitUntil` rejects when time runs out, so waiting is a check in itself.
 */
const stands = (selector: string) => vi.waitUntil(() => document.querySelector(selector) && !phone.shown.progress);
const isOn = (view: string) => vi.waitUntil(() => CONTROLLER.activeViewName === view && !phone.shown.progress);
/**
 * Joins a row's cells with spaces: "Easy 2 2 0 0 4 4" is a name and six figures.
 */
const rows = () => all("tbody tr").map((row) => [...row.children].map(({ textContent }) => textContent).join(" "));
/**
 * A canvas has no text to read, so the charts are checked by their labels.
 */
const figures = () => all("canvas").map((canvas) => canvas.getAttribute("aria-label"));

async function openList(id: ListKind, nid = "190201"): Promise<void> {
  // Forgets the list that was shown last, so that the `id` passed below decides. The markup in the
  // title is there to be seen again as plain text in the heading.
  CONTROLLER.setVariable("quizType", "");
  await open("TestSeries", { nid, title: "Term <i>Tests</i>", id });
  await stands("#testseries_list");
}

/**
 * Without a collection, `undefined` brings in the default of `openList`, 190201.
 */
async function start(nid: string, collection?: string): Promise<void> {
  await openList("active", collection);
  tap(`.start_test[data-nid="${nid}"]`);
  await stands("#quiz_instructions");
  press("Continue");
}

/** Loads the page anew and taps the test again. */
async function takeUp(nid: string, collection?: string): Promise<void> {
  startPage();
  setUserProductType();
  await openList("active", collection);
  // Unlike `start`, this presses no Continue: a test that is taken up goes straight to its
  // question, and a refused one ends in a dialog.
  tap(`.start_test[data-nid="${nid}"]`);
}

/** One answer for each question: "" skips it, and a "?" before it marks it for later. */
async function take(nid: string, answers: string[]): Promise<void> {
  await start(nid);
  await answerAll(answers);
}

async function answerAll(answers: string[]): Promise<void> {
  for (const [at, given] of answers.entries()) {
    // Waits for the counter, so that the choice falls on the new question and not on the one
    // before. For "?36" in third place of six it waits for "3/6", chooses 36, taps the mark and
    // goes on.
    await shown(`${at + 1}/${answers.length}`);
    if (given) choose(given.replace("?", ""));
    if (given.startsWith("?")) tap("#revise_back");
    press("Next");
  }
  await stands(".quiz_submit");
  tap(".quiz_submit");
}

async function openReport(row: string, selector: string): Promise<void> {
  await stands("#testsummary_wrapper_id");
  tap(`#${row}`);
  await stands(selector);
}

/**
 * The pretended portal already holds an attempt at the autumn test, so its summary opens without
 * taking it first.
 */
async function openSummary(): Promise<void> {
  await openList("attempted");
  tap(`.view_report[data-nid="${AUTUMN}"]`);
  await isOn("TestSummary");
}

describe("a test of a series", () => {
  test("is reported on as it was answered, and moves to the attempted ones", async () => {
    // Three answers are right, two are wrong and one is skipped. That makes 5 of 6 attempted, and
    // an accuracy of 3 out of 5, or 60%.
    await take(SPRING, ["90", "60", "?36", "True", "", "Its roots"]);
    await openReport("score_card", ".score_card");
    expect(text(".score_card li")).toContain(
      "4 My Rank; 6 Number of Students; 5/14 My Marks; 60% My Accuracy; 5/6 Attempted Questions",
    );
    CONTROLLER.onBack();
    await openReport("test_s_accuracy", "#accracychart_div");
    tap(".ts_ac_row");
    // The first tap unfolds a chart for one subject below the total. Maths has Angles with 1 right
    // and 1 wrong and Fractions with 1 right, hence 2, 1 and 0. The second tap folds it away
    // again.
    expect(figures()).toEqual(["Correct 3, Incorrect 2, Unattempted 1", "Correct 2, Incorrect 1, Unattempted 0"]);
    tap(".ts_ac_row");
    expect(figures()).toHaveLength(1);
    CONTROLLER.onBack();
    await openReport("topicwise_report", "table");
    // The fifth figure is the marks: 1 + 3 + 2 - 1 gives the 5 of the score card. The levels below
    // must add up to the same, 4 - 1 + 2.
    expect(rows()).toEqual([
      "Maths Angles 2 1 1 0 1 4",
      "- Fractions 1 1 0 0 3 3",
      "Science Water 1 1 0 0 2 2",
      "- Plants 2 0 1 1 -1 2",
    ]);
    CONTROLLER.onBack();
    await openReport("levelwise_report", "table");
    expect(rows()).toEqual(["Easy 2 2 0 0 4 4", "Medium 2 0 1 1 -1 1", "Hard 2 1 1 0 2 6", "Total 6 3 2 1 5 11"]);
    CONTROLLER.onBack();
    await openReport("test_question_list", ".listed_question");
    const marks = all(".listed_question [role=img]").map((mark) => mark.getAttribute("aria-label"));
    expect(marks).toEqual(["correct", "wrong", "correct", "correct", "skipped", "wrong"]);

    // The third question was marked for later but has an answer, so it must not be stored as
    // skipped. Only the fifth was left empty.
    const kept = getQuizResultFromResultId(storedAttempts(SPRING)[0].result_id);
    expect(kept).toMatchObject({
      2: { question_result: { is_skipped: 0 } },
      4: { question_result: { is_skipped: 1 } },
    });
    await openList("attempted");
    expect(text(".test_panel h2")).toBe("Spring Test; Autumn Test");
  });

  test("loses a rank when another student does better", async () => {
    // A function, because the portal has to be asked anew after the second student's attempt.
    const standing = () => [getAttemptedQuizzesScorecard(SPRING), getQuizzesComparisonChart(SPRING)];
    await take(SPRING, ["90", "70", "36", "True", "Carbon", ""]);
    await isOn("TestSummary");
    expect(standing()).toMatchObject([
      { quiz: { user_rank: 1 } },
      { quiz: { best: { marks: 11 }, average: { marks: 7.5 } } },
    ]);
    startSignedIn("second@school.test");
    await take(SPRING, ["90", "70", "36", "True", "Carbon", "Pores"]);
    await isOn("TestSummary");
    startSignedIn();
    // The second student also answers the last question and gets 14 marks. With the six students
    // of the score card above, the average of 7.5 stands for 45 marks; 59 marks among seven then
    // make 8.4.
    expect(standing()).toMatchObject([
      { quiz: { user_rank: 2 } },
      { quiz: { best: { marks: 14 }, average: { marks: 8.4 } } },
    ]);
  });

  // The same phone goes on without the switch. Another phone may do so only if the switch is
  // "true", and is otherwise told that the test has already begun.
  test.each([
    ["the same phone", undefined, true],
    ["another phone", "true", true],
    ["another phone", undefined, false],
  ] as const)("goes on after a reload on %s, with ALLOW_ONLINE_RESUME %s: %s", async (where, allowed, resumes) => {
    switches.ALLOW_ONLINE_RESUME = allowed;
    await start(SPRING);
    await solve("1/6", "90");
    await shown("2/6");
    // The old page's countdown must not run on beside the new one. The await below gives promises
    // that are already settled their turn before the phone restarts.
    stopQuizTimer();
    await Promise.resolve();
    restartPhone();
    Platform.getClientName = () => "generic";
    // The hardware address is what makes this another phone to the portal.
    if (where === "another phone") Platform.getDeviceMacAddress = () => "02:00:00:00:00:01";
    await takeUp(SPRING);
    if (resumes) await shown("2/6");
    else await vi.waitFor(() => expect(message()).toBe(QUIZ_ALREADY_STARTED_MSG));
    // One attempt is counted in each case: neither going on nor being refused may use up a second.
    expect(getQuizAttempts(SPRING)).toMatchObject({ attempts: { total_attempts: 1 } });
  });

  test.each(["reply", "request"])(
    "keeps its answers, once, when it is reloaded after its start's %s was lost",
    async (lost) => {
      await openList("active");
      // With "request" the portal never hears of the start. With "reply" it does, but the page
      // never learns of the answer. Both leave the phone with an attempt that has no id from the
      // portal yet.
      const refuse = () => {
        throw new Error("no network");
      };
      answerWith("/api/activity/start", lost === "request" ? refuse : schoolPortal());
      // The reply to the start finds nobody.
      phone.page = {};
      tap(`.start_test[data-nid="${SPRING}"]`);
      await stands("#quiz_instructions");
      press("Continue");
      await solve("1/6", "90");
      await shown("2/6");
      stopQuizTimer();
      // The page can be reached again and the portal answers before the reload, so the start can
      // now be made good.
      phone.page = globalThis;
      answerWith("/api/activity/start", schoolPortal());
      await takeUp(SPRING);
      await shown("2/6");
      // An array in `toMatchObject` must also match in length, so this rules out a second copy of
      // the attempt. The digits show that it now bears an id from the portal, and the line after
      // it that the first answer came along.
      await vi.waitFor(() =>
        expect(storedAttempts(SPRING)).toMatchObject([{ result_id: expect.stringMatching(/^\d+$/) }]),
      );
      expect(getQuizResultFromResultId(storedAttempts(SPRING)[0].result_id)).toHaveProperty("0");
    },
  );

  test("is handed in without an answer that was cleared", async () => {
    await start(SPRING);
    await solve("1/6", "90");
    await shown("2/6");
    press("Previous");
    await shown("1/6");
    press("Clear Response");
    // Leaving the quiz and confirming with OK hands it in. The cleared 90 was the right answer and
    // would have earned marks, so a score of 0 shows that it wasn't sent.
    (CONTROLLER.activeView as QuizView).QuizOnBack();
    press("OK");
    await isOn("TestSummary");
    expect(getQuizResultFromResultId(storedAttempts(SPRING)[0].result_id)).toMatchObject({ score: 0 });
  });

  test("goes on with an answer that the portal had refused, and the portal gets it then", async () => {
    await start(SPRING);
    await solve("1/6", "90");
    await shown("2/6");
    // Only the second answer meets the failure, since the first is sent before it.
    answer("/api/activity/updateresult", "", 500);
    choose("60");
    press("Next");
    await shown("3/6");
    stopQuizTimer();
    // Lets the phone try again while the portal still refuses, and waits until that run is over.
    // The answer has to outlast this failure too, to be there for the reload.
    Platform.startBackGroundJOB(true);
    await vi.waitFor(() => expect(Platform.isDataSyncHappening()).toBe("0"));
    answerWith("/api/activity/updateresult", schoolPortal());
    await takeUp(SPRING);
    await shown("3/6");
    // Answers are keyed from 0, so "1" is the second question, the one that was refused.
    expect(getQuizResultFromResultId(storedAttempts(SPRING)[0].result_id)).toHaveProperty("1");
  });

  // The first test shows the student's own figures at its end, the second only the date of the
  // results. Opened from the list of attempted tests, both show just the date.
  test.each([
    [
      "190230",
      ".user_statistics",
      /Attempted Questions 1 Unattempted Questions 1 Correct Answers 1 Incorrect Answers 0 Total Time.*1\. Your/,
    ],
    ["190240", "#end_dtate_message", /Results will be announced after \w{3} \w{3} \d\d \d{4} [\d:]{8} [AP]M$/],
  ])("whose results are not out shows no report: %s", async (nid, selector, expected) => {
    await take(nid, ["70", ""]);
    await stands(selector);
    expect(text(selector)).toMatch(expected);
    expect(getAttemptedQuizzesScorecard(nid)).toMatchObject({ status: 201 });
    CONTROLLER.onBack();
    await stands("#testseries_list");

    await openList("attempted");
    tap(`.view_report[data-nid="${nid}"]`);
    await stands("#end_dtate_message");
    CONTROLLER.onBack();
    await stands("#testseries_list");
    // Seven days in milliseconds. It moves the portal's time past the date of the results, and the
    // same tap now opens the summary.
    state.SERVER_CLIENT_OFFSET = 7 * 86_400_000;
    tap(`.view_report[data-nid="${nid}"]`);
    await isOn("TestSummary");
  });

  test("sends an answer that was faster than the attempt's id", async () => {
    // Requests are held back from here on, so the first answer is given while the attempt has no
    // id. They are let go in their order further down, and the answer must still reach the portal.
    const send = Platform.makeAsyncTaskCall;
    const held: string[] = [];
    Platform.makeAsyncTaskCall = (request) => void held.push(request);
    await start(SPRING);
    await solve("1/6", "90");
    await shown("2/6");
    held.forEach(send);
    await vi.waitUntil(() => phone.requests.some(({ address }) => address.includes("updateresult")));
  });

  test("for practice goes on where it was left, as the same attempt, and has its report in the list's place", async () => {
    await start("190280", "190202");
    await solve("1/2", "70");
    await shown("2/2");
    await takeUp("190280", "190202");
    await shown("2/2");
    // Still 0, because taking the test up continues the attempt and doesn't count as a further
    // one.
    expect((CONTROLLER.activeView as QuizView).allQuestions.attempts).toBe(0);
    await solve("2/2", "True");
    await stands(".report");
    // The heading is still the list's: the report of a practice test takes the place of the list,
    // with no summary between them. One Back therefore leads to the list, even with the details
    // open.
    expect(text("h1")).toBe("Term <i>Tests</i>");
    tap("#showdetails");
    CONTROLLER.onBack();
    await stands("#testseries_list");
    await openList("attempted", "190202");
    tap(".view_report");
    await stands(".report");
    CONTROLLER.onBack();
    await stands("#testseries_list");
  });

  test.each([
    [404, "#quiz_instructions", ""],
    [401, "dialog", USER_SUBSCRIPTION_ERROR],
    [500, "dialog", RESOURCE_ERROR.slice(0, 30)],
  ])("that the phone knows asks the portal first: %i", async (status, selector, said) => {
    // Makes the test known to the phone. Without a record the gate gives no answer, and
    // `startTest` would go on without looking at the status.
    CONTROLLER.getService("Quiz").getQuiz(SPRING);
    answer("/api/downloadworkout", [], status);
    await openList("active");
    tap(".start_test");
    await stands(selector);
    // Any text contains the empty string, so for 404 the line below is the real check.
    expect(message()).toContain(said);
    expect(CONTROLLER.activeViewName).toBe(said ? "TestSeries" : "Certificatequiz");
  });

  test.each([
    [200, "Certificatequiz"],
    [403, "Signin"],
  ])("after a 403 starts only if the silent sign-in works: %i", async (status, view) => {
    // A 403 leads to the silent sign-in, and the status of the redirect decides what follows: with
    // 200 the test starts, with 403 the student lands on the sign-in screen.
    switches.SAML_LOGIN = "true";
    Platform.setPreference("samlLogin", "true");
    CONTROLLER.getService("Quiz").getQuiz(SPRING);
    answer("/api/downloadworkout", [], 403);
    answer("/api/login/redirect", [], status);
    await openList("active");
    tap(".start_test");
    await isOn(view);
  });

  test("on a phone that lives on cards asks for the card before its report, and then needs no network", async () => {
    const quizzes = CONTROLLER.getService("Quiz");
    // Reads the quiz and its questions while there is still a network. The phone's file system
    // hands the same questions back below.
    quizzes.getQuiz(AUTUMN);
    const { question } = quizzes.getQuestionsForQuiz(AUTUMN) || {};
    await openList("attempted");
    state.USER_PRODUCT_TYPE = "offline";
    CONTROLLER.setVariables({ activecatid: "71", activecourseid: "22" });
    // The product's table says that course 22 lies on card SD2, which gives the 2 in the message.
    const cards: Record<string, object> = { "product.toc": [{ Maths: [{ nid: 22, sdcard: "SD2" }] }] };
    Platform.getDataFromExternalFileSystem = (name) => JSON.stringify(cards[name] ?? {});
    tap(`.view_report[data-nid="${AUTUMN}"]`);
    await vi.waitFor(() => expect(message()).toBe("Please insert SD card 2 to view this."));

    press("OK");
    // The card's own table can now be read, as if the card had been put in. Going offline after
    // that shows that a phone with cards is held up by its card and not by the network.
    cards["content.toc"] = { Maths: [{ nid: 22 }] };
    Platform.isContentAvailable = () => JSON.stringify({ filestatus: "Available", version: "new", youtubeid: "1" });
    Platform.getDataFromInternalFileSystem = () => JSON.stringify(question);
    phone.online = false;
    tap(`.view_report[data-nid="${AUTUMN}"]`);
    await isOn("TestSummary");
  });

  test("that a collection's workout holds is noted as such, and sent at its end", async () => {
    const sync = vi.spyOn(Platform, "startBackGroundJOB");
    CONTROLLER.loadView("Resource", { resourceid: "180300", courseid: "18010", quizid: "190240" });
    await stands("#quiz_instructions");
    press("Continue");
    await answerAll(["70", ""]);
    await stands("#end_dtate_message");
    expect(state.OBJECT_VIDEO_DETAILS).toMatchObject({ type: OBJECT_TEST_COLLECTION });
    // The last call counts, because earlier steps may start the sync as well.
    expect(sync).toHaveBeenLastCalledWith(true);
  });
});

describe("the lists", () => {
  test("show each test's dates, length and subjects, and a start only where there is one", async () => {
    await openList("upcoming");
    expect(text("h1")).toBe("Term <i>Tests</i> - Upcoming");
    expect(text(".test_panel")).toMatch(
      /^Summer Test \d\d\/\d\d\/\d{4} \d\d:\d\d Duration 1 hour\(s\) 30 minutes Subjects Maths , Science$/,
    );
    await openList("missed");
    // Of the two missed tests, the first can still be started and the second has no button.
    expect(all(".test_panel").map((panel) => all("button", panel).length)).toEqual([1, 0]);
  });

  test.each([
    ["no network", 200, INTERNET_ERROR, "HomePage"],
    ["a failure", 500, ERROR_MESSAGE, "TestSeries"],
    ["no JSON", 200, ERROR_MESSAGE, "TestSeries"],
    ["an ended session", 403, "", "Signin"],
  ])("leave no indicator after %s", async (fault, status, said, view) => {
    // Starts from another screen, so that `isOn` can't be satisfied by a view that was there
    // before. The reply is "<html>" in each case; only the status and the network differ.
    await open("ChooseClass");
    answer("/api/test_collection/activeactivity", "<html>", status);
    phone.online = fault !== "no network";
    CONTROLLER.loadView("TestSeries", { nid: "190201", title: "", id: "active" });
    await isOn(view);
    expect(message()).toBe(said);
  });

  test("of collections show samples only to those who have none of their own", async () => {
    switches.GROUP_TC_BY_SUBSCRIPTION = "true";
    await open("TestCollection");
    await stands(".test_collection_row");
    // "Get Ready", which the test of the group tabs lists as well, is left out here because the
    // student has a collection of their own.
    expect(text("h2, .test_collection_row")).toBe("My Tests; Term Tests7 Tests");
    await open("TestCollection", [{ nid: "1", title: "Try", quiz_count: 1, subscription: "0" }]);
    await stands(".test_collection_row");
    expect(text("h2")).toBe("Sample Tests");
    await open("TestCollection", []);
    await stands(".notice");
    expect(text(".notice")).toBe("No Tests to take");
  });

  test("of collections follow the group's tab, unless the portal refuses that group", async () => {
    state.OBJECT_USER_GROUPS = ["11", "12"];
    await open("TestCollection");
    await stands(".test_collection_row");
    const listed = () => [CONTROLLER.getVariable("activegroupid"), text(".test_collection_row strong")];
    expect(listed()).toEqual(["11", "Term Tests; Get Ready"]);
    tap("#group_12");
    await isOn("TestCollection");
    expect(listed()).toEqual(["12", "Term Tests"]);
    answer("/api/getalltest_collection", [], 500);
    tap("#group_11");
    await stands("dialog");
    // The tab goes with the list: after the refusal both still belong to group 12, so the page
    // never shows one group's tests under another's name.
    expect(listed()).toEqual(["12", "Term Tests"]);
  });

  test("can be narrowed to the collections of a combined product", () => {
    const tests = ["Main & Adv 1", "Main 2"].map((title) => ({
      nid: title,
      title,
      quiz_count: 1,
      product: "Main & Adv",
    }));
    const groups = getGroupInfo(["404", "11"]);
    // Both entries have the same product and differ only in name, and just the one named after the
    // combined product is kept.
    expect(getSubscribedTestCollections({ tests, groups, test_collection: [] }).test_collection).toEqual([tests[0]]);
  });
});

describe("a link", () => {
  test("asks a student of many groups for the class", async () => {
    callTestCollection("http://school.test/link?tcid=1");
    await stands(".class_row");
    tap('.class_row[data-nid="12"]');
    await stands(".test_collection_row");
    expect(text(".test_collection_row strong")).toBe("Term Tests");
    CONTROLLER.onBack();
    await isOn("ChooseClass");
    // The choice outlives Back to the list of classes, and is dropped once the student goes on to
    // the home page.
    expect(CONTROLLER.getVariable("chosenClass")).toBe("12");
    CONTROLLER.onBack();
    await isOn("HomePage");
    expect(CONTROLLER.getVariable("chosenClass")).toBeUndefined();
  });

  test("opens the collection that it names, and Back leads home", async () => {
    // This student isn't asked for a class, so there is no list of classes for Back to return to.
    startSignedIn("second@school.test");
    callTestCollection("http://school.test/link?tcid=1");
    await stands(".ts_selection_wrapper");
    expect(text("h1, #missed small")).toBe("Term Tests; 3 Tests");
    CONTROLLER.onBack();
    await isOn("HomePage");
  });
});

describe("the reports", () => {
  test("tell times and how the others did, and each question has its solution", async () => {
    await openSummary();
    await openReport("test_time_management", "#timemanagement_div");
    // The chart counts seconds: 63 + 72 + 25 make 160, which is 00:02:40.
    expect([text(".chart_total"), ...figures()]).toEqual([
      "Time Taken: 00:02:40",
      "Correct 63, Incorrect 72, Unattempted 25",
    ]);
    CONTROLLER.onBack();
    await openReport("test_question_list", ".listed_question");
    expect(text(".listed_question:nth-child(3) dd")).toBe("; 72 sec; 58 sec; 50%");
    // Index 2 is the third question again, now with the student's wrong 14 cm beside the right 28
    // cm.
    all(".show_answer")[2].click();
    await stands(".wrongAnswer");
    expect(text("#sub_title, .wrongAnswer span, .missed span")).toBe("Solutions; 14 cm; 28 cm");
    CONTROLLER.onBack();
    await stands(".listed_question");
    expect(all(".listed_question")).toHaveLength(5);
    CONTROLLER.onBack();
    await openReport("score_card", ".score_card");
  });

  test("list the questions in the language that is chosen", async () => {
    await take(SPRING, ["90", "", "", "", "", ""]);
    await isOn("TestSummary");
    // Changes the report in place, before the list is opened, so that it offers two languages to
    // choose from.
    Object.assign(CONTROLLER.getVariable("quizreport")?.report ?? {}, { language: ["1", "2"] });
    await openReport("test_question_list", "#selectedLang");
    const [choice] = all<HTMLSelectElement>("#selectedLang");
    choice.value = "2";
    choice.dispatchEvent(new Event("change"));
    // The first question changes to Spanish while a later one still begins in English, so a
    // question may keep its text when another language is chosen.
    await vi.waitFor(() => expect(text(".listed_body")).toMatch(/^¿Cuántos grados.*; Mia draws/));
  });

  test("show what the portal sends as text, and a dash for what it lacks", async () => {
    const user = { time_taken: 0, accuracy: undefined };
    await open("ComparisonChart", {
      quiz: { user, average: { time_taken: "<b>1</b>", accuracy: 75 }, best: { accuracy: "" } },
    });
    // A time of 0 is a value and stays 0. Undefined, an empty string and an absent field become a
    // dash, and only a real accuracy gets its percent sign.
    expect(rows()).toEqual(["Time taken 0 <b>1</b> -", "Accuracy - 75% -"]);
    await open("Accuracy", {
      quiz: { questions_count: 2, chart_data: '[{"label":"Incorrect","value":2},{"label":"Other","value":9}]' },
    });
    // The chart's data arrives as JSON in a string. "Other" is ignored, and the two labels that
    // the data lacks count as 0.
    expect(figures()).toEqual(["Correct 0, Incorrect 2, Unattempted 0"]);
    await open("LevelWiseReport", { quiz: {} });
    expect(text(".notice")).toBe("No reports available");
  });

  // With 201, three of the reports pass on the portal's own words, while the topics show the
  // general message. A 401 speaks of the subscription.
  test.each([
    ["score_card", "scorecard", 201, { message: "Not yet" }, "Not yet"],
    ["comparison_chart", "comparisonchart", 201, { message: "Not yet" }, "Not yet"],
    ["test_question_list", "questionslist", 201, ["Not yet"], "Not yet"],
    ["topicwise_report", "topicwisereport", 201, { message: "Not yet" }, ERROR_MESSAGE],
    ["score_card", "scorecard", 401, [], USER_SUBSCRIPTION_ERROR],
    ["comparison_chart", "comparisonchart", 401, [], USER_SUBSCRIPTION_ERROR],
  ])("stay closed when the portal gives none: %s, %s, %i", async (row, path, status, reply, said) => {
    await openSummary();
    answer(`/api/test_collection/result/${path}`, reply, status);
    await openReport(row, "dialog");
    // The seven rows are still there, so the student can go on to another report after closing the
    // message.
    expect([message(), all(".test_summary_row").length]).toEqual([said, 7]);
  });

  test("in a sub-skill are on the last stored attempt, and lead back there", async () => {
    // "course" makes `chosenResultId` name the last stored attempt; in a series it yields an empty
    // id. Renaming the content below gives the quiz the place on the page that it has in a
    // sub-skill.
    CONTROLLER.setVariables({ previousView: "", contextView: "course", activecourseid: "22" });
    const content = document.querySelector("#content_wrapper");
    if (content) content.id = "quiz_wrapper";
    CONTROLLER.loadView("Certificatequiz", { nid: AUTUMN });
    await openReport("comparison_chart", "table");
    expect(phone.requests.at(-1)?.address).toContain(`resultid=${storedAttempts(AUTUMN)[0].result_id}`);
    CONTROLLER.onBack();
    await isOn("TestSummary");
    CONTROLLER.onBack();
    await isOn("Course");
  });

  test("open from the reduced summary only when its edition asks", async () => {
    await openSummary();
    const summary = new ReducedTestSummaryView();
    summary.render();
    tap("#test_s_accuracy");
    // This summary binds no rows, so the tap asks nothing of the portal and no indicator appears.
    expect(phone.shown.progress).toBeUndefined();
    // The order matters. The first `onBack` is called on the question list, where the summary's
    // wrapper isn't on the page, and leads to the summary. The second finds the wrapper and leads
    // to the list.
    for (const [opener, view] of [
      ["renderAccuracyChart", "Accuracy"],
      ["renderComparisonChart", "ComparisonChart"],
      ["renderTimeManagementChart", "TimeManagement"],
      ["renderQuestionListView", "QuestionList"],
      ["onBack", "TestSummary"],
      ["onBack", "TestSeries"],
    ] as const) {
      summary[opener]();
      await isOn(view);
    }
  });
});
