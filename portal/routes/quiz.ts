import type { PortalReply } from "../../src/host/exchange";
import { closeAttempt, isFinished, type QuizAttempt, seconds, takeBack, waitsForTeacher } from "../attempts";
import type { Delivered } from "../catalog";
import { isOver, isTemplate } from "../games";
import { json, type Routes, type SignedInCall, secondsNow, status } from "../route";
import { reaches } from "./content";
import { paged } from "./series";

/** Quizzes and the attempts at them. */
export const quizRoutes: Routes = {
  "/api/getquestionsforactivity": getQuestions,
  "/api/getQuestionFromId": ({ portal, query }) => json([portal.catalog.question(query("nid"))].filter(Boolean)),
  "/api/getallactivity": getAllActivity,
  "/api/getallsubskillactivity": getSubskillActivities,
  "/api/getactivityofday": (call) => json(activities(call).slice(0, 1)),
  "/api/getquizattempts": getQuizAttempts,
  "/api/getquizresults": (call) => json(resultsOf(call, call.query("quiz_id"))),
  "/api/getquizresultfromid": (call) => withAttempt(call, call.query("resultid"), json),
  "/api/getactivityreview": (call) => withAttempt(call, call.query("result_id"), json),
  "/api/activity/start": startAttempt,
  "/api/activity/updateresult": saveAnswer,
  "/api/activity/finish": finishAttempt,
  "/api/deleteactivityresults": deleteAttempts,
};

function getQuestions(call: SignedInCall): PortalReply {
  const activity = call.portal.catalog.activity(call.query("nid"));
  return activity && reaches(call, activity.nid) ? json(activity.questions) : status(404);
}

/** The quizzes in the lessons of the user's groups, in the school's order. */
function activities(call: SignedInCall): Delivered[] {
  const { school, catalog } = call.portal;
  const own = school.activities
    .filter(({ nid }) => catalog.subskillsWith(nid).length > 0 && reaches(call, nid))
    .map(({ nid }) => nid);
  return catalog.records("activity", own);
}

function templates(call: SignedInCall): Delivered[] {
  const { school, catalog } = call.portal;
  const ids = school.activities.filter(isTemplate).map(({ nid }) => nid);
  return catalog.records("activity", ids).filter(({ nid }) => reaches(call, nid));
}

/** Content groups, type and search text narrow the list; `limit` and `page` (from 0) cut it. */
function getAllActivity(call: SignedInCall): PortalReply {
  const { query, portal } = call;
  // Batches hold no quizzes of their own: one that is named stands for all that its students see.
  const asked = query("groups").split(",");
  const groups = portal.school.groups
    .filter(({ nid, type }) => type === "content" && asked.includes(nid))
    .map(({ nid }) => nid);
  const text = query("search_text").toLowerCase();
  const found = [...activities(call), ...(query("type") === "game" ? templates(call) : [])].filter(
    (activity) =>
      (!groups.length || activity.group.some((group) => groups.includes(group))) &&
      (!query("type") || activity.type === query("type")) &&
      (query("always_available") !== "true" || activity.quiz_always === "1") &&
      String(activity.title).toLowerCase().includes(text),
  );
  return json(paged(call, found));
}

function getSubskillActivities(call: SignedInCall): PortalReply {
  const { school } = call.portal;
  const all = activities(call)
    .filter(({ type }) => type === "practice" || type === "certificate")
    .map((quiz): Delivered => ({ ...quiz, attempts_count: String(resultsOf(call, quiz.nid).length) }));
  return json(
    school.subskills.flatMap(({ nid, title }) => {
      const quizes = all.filter(({ courses }) => Array.isArray(courses) && courses[0] === nid);
      return quizes.length ? [{ course_title: title, quizes }] : [];
    }),
  );
}

function resultsOf({ account }: SignedInCall, quiz: string): QuizAttempt[] {
  return account.results.filter(({ nid }) => nid === quiz);
}

function getQuizAttempts(call: SignedInCall): PortalReply {
  const attempts = resultsOf(call, String(call.body.quizid));
  return json({
    total_attempts: attempts.length,
    quiz_attempt_data: attempts.map(
      ({ result_id, is_evaluated, time_start, time_end, macaddress = "", source = "" }) => ({
        result_id,
        is_evaluated: Number(is_evaluated) || 0,
        time_start: seconds(time_start),
        time_end: seconds(time_end),
        macaddress,
        source,
      }),
    ),
  });
}

function withAttempt({ account }: SignedInCall, id: string, work: (attempt: QuizAttempt) => PortalReply): PortalReply {
  const attempt = account.results.find(({ result_id }) => result_id === id);
  return attempt ? work(attempt) : status(404);
}

/** A new attempt, or with "resume" the one that was left open. */
function startAttempt(call: SignedInCall): PortalReply {
  const { portal, account, query } = call;
  const activity = portal.catalog.activity(query("quizid"));
  if (!activity || !reaches(call, activity.nid)) return status(404);
  const open = resultsOf(call, activity.nid).findLast((attempt) => !isFinished(attempt));
  if (open && query("resume") === "true") return json({ resultid: open.result_id });
  const attempt: QuizAttempt = {
    result_id: portal.accounts.newId(),
    nid: activity.nid,
    vid: activity.vid,
    uid: account.uid,
    time_start: secondsNow(portal),
    time_end: 0,
    score: "",
    is_invalid: "",
    is_evaluated: 0,
    time_left: "",
    source: "android",
    macaddress: call.device,
  };
  account.results.push(attempt);
  return json({ resultid: attempt.result_id });
}

function saveAnswer(call: SignedInCall): PortalReply {
  const { portal, body, query } = call;
  return withAttempt(call, query("resultid"), (attempt) => {
    const activity = portal.catalog.activity(attempt.nid);
    // No fault of the phone's: the game has closed during the question.
    if (activity && isOver(portal, activity)) return json([false]);
    const at = activity?.questions.findIndex(({ nid }) => nid === String(body.nid)) ?? -1;
    if (at < 0 || isFinished(attempt)) return status(409);
    attempt[String(at)] = { question_result: body };
    return json([true]);
  });
}

function finishAttempt(call: SignedInCall): PortalReply {
  const { portal, account, query } = call;
  return withAttempt(call, query("resultid"), (attempt) => {
    const questions = portal.catalog.activity(attempt.nid)?.questions ?? [];
    closeAttempt(account, attempt, questions, secondsNow(portal));
    return json({ eval_completed: String(!waitsForTeacher(attempt, questions)) });
  });
}

function deleteAttempts({ account, body }: SignedInCall): PortalReply {
  takeBack(account, String(body.resultid ?? "").split(","));
  return json([true]);
}
