/*
 * Plays whole games against a portal whose clock and storage the tests hold in variables. Moving
 * `now` stands in for waiting, and calling `start` again stands in for a restart, since the new
 * portal reads the same shelf. The helpers log users in, send answers and read the rankings, so
 * that each test is mostly a list of moments and what they must bring.
 */
import { beforeEach, expect, test } from "vitest";
import { createPortal, type SchoolPortal } from "./answer";
import { school } from "./school/school";

/**
 * Months count from zero, so this is 4 March 2026, 15:00 UTC.
 */
const BEGIN = Date.UTC(2026, 2, 4, 15) / 1000;
/** "Last One Standing": three questions; the last closes 46 seconds after its start, and the results come at 59. */
const GAME = "160002";
const START = BEGIN + 600;
const [ROSA, TOM, LENA] = ["student", "second", "lena"];

let portal: SchoolPortal;
let now: number;
let shelved: string | undefined;
let sessions: Record<string, string>;

// The variables must be reset before the portal is made, because it reads the clock and the shelf
// through them.
beforeEach(() => {
  [now, shelved, sessions] = [BEGIN, undefined, {}];
  start();
});

/**
 * The school is always built for BEGIN, whatever `now` says, so a restart doesn't shift the times
 * of its games.
 */
function start(): void {
  const shelf = {
    read: () => shelved,
    write(text: string) {
      shelved = text;
    },
  };
  portal = createPortal({ school: school(BEGIN), password: "right", now: () => now * 1000, shelf });
}

function send(address: string, session: string, body?: object) {
  const method = body ? "POST" : "GET";
  return portal({
    method,
    address,
    body: body ? encodeURIComponent(JSON.stringify(body)) : "",
    session,
    origin: "http://portal.test",
  });
}

/** The reply's data, or its status when that isn't 200. */
function ask(user: string, address: string, body?: object) {
  // Logs a user in on first use only. Sessions stay in use across a restart within a test, so the
  // portal has to honour them afterwards.
  sessions[user] ??= send("/api/login/user", "", { username: `${user}@school.test`, password: "right" }).session ?? "";
  const { status, data } = send(`/api/${address}`, sessions[user], body);
  return status === 200 ? JSON.parse(String(data)) : status;
}

/** Plays: 1 for a right answer and 0 for a wrong one, each after so many seconds. */
function play(user: string, answers: number[], seconds = 3, finishes = true): string {
  // The attempt begins at `now`, which doesn't move while answering; the time spent is only what
  // each answer reports.
  const { resultid } = ask(user, `activity/start?quizid=${GAME}`);
  answers.forEach((right, at) => {
    const answer = { nid: `${GAME}0${at + 1}`, is_correct: right, points_awarded: right, time_taken: seconds };
    ask(user, `activity/updateresult?resultid=${resultid}`, answer);
  });
  if (finishes) ask(user, `activity/finish?resultid=${resultid}`);
  return resultid;
}

const names = (kind: string) =>
  ask(ROSA, `activity/get${kind}attempts?nid=${GAME}`).toppers.map(
    ({ rank, first_name }: Record<string, unknown>) => `${rank} ${first_name}`,
  );

// A question without an answer counts as not right, so Tom's single right answer wins nothing. In
// the last case both have 3 marks in 9 seconds and share rank 1.
test.each([
  ["nobody", [1, 1, 0], [1], []],
  ["one", [1, 1, 1], [1, 0], ["1 Rosa"]],
  ["both", [1, 1, 1], [1, 1, 1], ["1 Rosa", "1 Tom"]],
])("where all must be right, %s can win", (_who, rosa, tom, winners) => {
  now = START;
  play(ROSA, rosa);
  play(TOM, tom);
  expect(names("completed")).toEqual(winners);
  expect(ask(TOM, `activity/getcompletedattempts?nid=${GAME}`).user.is_winner).toBe(winners.length === 2);
});

test("an attempt that is left open ends with the game; one begun too early or too late has no rank", () => {
  // Two seconds of leeway are granted before the start. This attempt is one second too early; if
  // it counted, Tom would have 3 marks.
  now = START - 3;
  play(TOM, [1, 1, 1], 1);
  now = START - 2;
  const open = play(ROSA, [1, 1], 5, false);
  play(TOM, [1, 1], 4);
  expect(ask(TOM, `activity/getactiveattemptdetails?nid=${GAME}`)).toEqual({ total_attempts: 2, active_attempts: 1 });
  // Play ends at 46, or 48 with the leeway, so Lena is too late.
  now = START + 49;
  play(LENA, [1, 1, 1]);
  // From two seconds before the results at 59, open attempts are ranked too. Both have 2 marks,
  // Tom in 8 seconds and Rosa in 10.
  now = START + 57;
  expect(names("fastest")).toEqual(["1 Tom", "2 Rosa"]);
  // Past 59 and the leeway the game is over. Rosa's third right answer would put her first, but it
  // no longer counts, and her attempt ends at 59.
  now = START + 62;
  ask(ROSA, `activity/updateresult?resultid=${open}`, { nid: `${GAME}03`, is_correct: 1, points_awarded: 1 });
  expect(names("fastest")).toEqual(["1 Tom", "2 Rosa"]);
  expect(ask(ROSA, `getquizresultfromid?resultid=${open}`)).toMatchObject({ is_evaluated: 1, time_end: START + 59 });
});

test("an attempt without an answer gives way to the next; one with an answer counts, however the next ends", () => {
  now = START;
  play(ROSA, [], 3, false);
  play(TOM, [0], 3, false);
  // Rosa's first attempt is empty, so this one replaces it. Tom's has a wrong answer and stays the
  // one that counts, with no marks.
  for (const user of [ROSA, TOM]) play(user, [1, 1, 1]);
  now = START + 62;
  expect(ask(ROSA, `activity/getfastestattempts?nid=${GAME}`).toppers).toMatchObject([
    { first_name: "Rosa", score: 3 },
    { first_name: "Tom", score: 0 },
  ]);
});

test("a student's challenge reaches only those who accept, and outlives a restart", () => {
  const copy = (template: string, time: number, title = "Ours") =>
    ask(ROSA, `activity/replicate?quiz_id=${template}&start_time=${time}&end_time=${time + 60}&quiz_title=${title}`);
  const hasIt = (user: string) => JSON.stringify(ask(user, "get/createdchallenge")).includes("Ours");
  // This game has a time of its own, so it is no template and can't be copied.
  expect(copy(GAME, START)).toBe(404);
  // Refused are a start in the past, one absurdly far ahead and a title of 200 characters.
  const odd = [copy("160011", BEGIN - 1), copy("160011", 1e15), copy("160011", START, "Ours".repeat(50))];
  expect(odd).toEqual([400, 400, 400]);
  const { nid } = copy("160011", START);
  const invite = (uid: string) =>
    ask(TOM, `create/userchallenge?invited_uid=9001&challenged_uid=${uid}&quiz_id=${nid}`);
  const [{ challenge_id }] = invite("9002");
  const answer = (user: string, state: string) =>
    ask(user, `update/userchallenge?challenge_id=${challenge_id}&state=${state}`);
  // Rosa can't answer the invitation that went to Tom, and "won" is no state that an answer may
  // set.
  expect([invite("190001"), answer(ROSA, "accepted"), answer(TOM, "won")]).toEqual([400, 404, 400]);
  answer(TOM, "ignored");
  // Inviting again after Tom has ignored it gives the same challenge, not a second one.
  expect(invite("9002")).toEqual([{ challenge_id }]);
  expect(ask(TOM, "get/invitesreceived")).toMatchObject([{ template_id: nid, first_name: "Rosa" }]);
  // Being invited isn't enough: Tom gets the game only once he accepts.
  expect([ROSA, TOM].map(hasIt)).toEqual([true, false]);
  answer(TOM, "accepted");
  // The new portal knows the copy and Tom's consent only from the shelf.
  start();
  expect([ROSA, TOM, LENA].map(hasIt)).toEqual([true, true, false]);
  expect(ask(TOM, `getquestionsforactivity?nid=${nid}`)).toHaveLength(3);
});
