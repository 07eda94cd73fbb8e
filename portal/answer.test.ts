/*
 * Drives the whole portal in memory over the sample school and judges it by statuses, by the data
 * that comes back and by what lands on the shelf. Before each test a new portal starts with an
 * empty shelf and a clock that stands still, so times, points and scores can be compared exactly.
 * Requests go through one helper that builds them as a client would, and smaller helpers sign in,
 * sign addresses and unpack replies. A test that starts the portal again keeps the shelf, so the
 * new portal goes on from what the old one saved.
 */
import { strFromU8, unzipSync } from "fflate";
import { beforeEach, expect, test } from "vitest";
import type { PortalReply, UserContent } from "../src/host/exchange";
import { md5, tokenFor } from "./accounts";
import { createPortal, type SchoolPortal } from "./answer";
import { school } from "./school/school";

/**
 * Months count from 0 here, so this is 4 March 2026, 15:00 UTC. The value is in milliseconds; the
 * sample school takes seconds, hence the divisions by 1000.
 */
const NOW = Date.UTC(2026, 2, 4, 15);
const ORIGIN = "http://portal.test";

/**
 * Replaced by `start`, and by one test that needs a changed school. The helpers look it up at the
 * time of the request, so closures made before a restart talk to the new portal.
 */
let portal: SchoolPortal;

/**
 * The text that the portal last saved. It outlives a call of `start`, which is what makes a second
 * call a restart and not a new beginning.
 */
let shelved: string | undefined;

beforeEach(() => {
  // Has to come before `start`: the new portal would otherwise recall the users and attempts of
  // the test before.
  shelved = undefined;
  start(NOW);
});

/**
 * Puts a portal with the clock at `now`, in milliseconds, over the present shelf. The sample
 * school is built for the same moment, so its dates move along when a test starts the portal
 * later.
 */
function start(now: number): void {
  portal = createPortal({
    shelf: {
      read: () => shelved,
      write(text) {
        shelved = text;
      },
    },
    school: school(now / 1000),
    password: "right",
    now: () => now,
    // Stands in for the school's files. A playlist has a single segment, and the content of
    // another file is its own path, so no media has to be on disk.
    read: (path) => new TextEncoder().encode(path.endsWith(".m3u8") ? "#EXTM3U\n#EXTINF:6,\na_0.mpegts\n" : path),
  });
}

/**
 * Sends a request as GET when there is no body and as POST otherwise. Even `{}` or an empty string
 * makes it a POST, since both are encoded as JSON: `""` travels as `%22%22`, and the portal reads
 * that as a body without fields. An empty session means none, and then a token in the address may
 * stand for it.
 */
function ask(address: string, session = "", body?: unknown, streamAuth?: string): PortalReply {
  return portal({
    method: body === undefined ? "GET" : "POST",
    address,
    body: body === undefined ? "" : encodeURIComponent(JSON.stringify(body)),
    session,
    origin: ORIGIN,
    streamAuth,
  });
}

/**
 * Checks the status first, so that a refused request fails here with its status and not later with
 * a puzzling parse error. `T` is taken on trust and not checked.
 */
function read<T>(reply: PortalReply): T {
  expect(reply.status).toBe(200);
  return JSON.parse(String(reply.data));
}

function signIn(email: string, password = "right"): PortalReply {
  return ask("/api/login/user?useractive=true&auth=true", "", { username: email, email, password });
}

/**
 * The token is made from the session, the method and the address as it is before the token joins
 * it. The address must have a query already, because the token is added with `&`.
 */
function signed(address: string, session: string, method = "GET"): string {
  return `${address}&token=${tokenFor(session, method, new URL(address, ORIGIN))}`;
}

/**
 * A failed sign-in yields an empty string, so what follows is then asked without a session and
 * gets 403.
 */
function sessionOf(email: string): string {
  return signIn(email).session ?? "";
}

/**
 * Points travel as text, so the tests compare with "245" and not with 245. The session has to be
 * the student's own.
 */
function pointsOf(session: string): string {
  const [profile] = read<[{ points: string }]>(ask("/api/getuserinfo?username=student@school.test", session));
  return profile.points;
}

test.each([
  ["student@school.test", "right", 200],
  ["STUDENT@school.test", "right", 200],
  ["student@school.test", "wrong", 401],
  ["nobody@school.test", "right", 404],
])("%s with the %s password gets %i", (email, password, status) => {
  // Capitals in the address make no difference. A wrong password gives 401 and an unknown address
  // 404, and neither reply may carry a session.
  const reply = signIn(email, password);
  expect(reply.status).toBe(status);
  expect(Boolean(reply.session)).toBe(status === 200);
});

test("a forgotten password is sent to the parents, unless the user is unknown, blocked or has none", () => {
  const sample = school(NOW / 1000);
  portal = createPortal({
    school: { ...sample, users: sample.users.map((user) => (user.uid === "9002" ? { ...user, blocked: true } : user)) },
    password: "right",
  });
  const forgot = (email: string) => ask("/api/forgot/password", "", { email, username: email }).status;
  expect(forgot("student@school.test")).toBe(200);
  expect(forgot("nobody@school.test")).toBe(404);
  // The teacher is the user without parents to write to: 405, as distinct from 404 for an unknown
  // address and 401 for a blocked user.
  expect(forgot("teacher@school.test")).toBe(405);
  expect(forgot("second@school.test")).toBe(401);
  expect(signIn("second@school.test").status).toBe(401);
});

test("what is asked without a session, with another's, or after its end gets 403", () => {
  const address = "/api/phone/content?uid=9001";
  const student = sessionOf("student@school.test");
  expect(ask(address, student).status).toBe(200);
  expect(ask(address).status).toBe(403);
  const second = sessionOf("second@school.test");
  expect(ask(address, second).status).toBe(403);
  // The session is valid, but the uid in the body is another user's. A route has to compare the
  // two, as being signed in isn't enough.
  expect(ask("/api/edituser", second, { uid: "9001", first_name: "Rosa" }).status).toBe(403);

  // The same session got 200 above, so the 403 that follows can only come from its end.
  portal.endSession(student);
  expect(ask(address, student).status).toBe(403);
});

test("a quiz that a phone hands in, with its times in milliseconds, completes the task that asks for it", () => {
  const student = sessionOf("student@school.test");
  const pending = () => ask("/api/gettaskofuser?cid=22&status=0", student).data;
  expect(pending()).toContain("190103");
  // `NOW` is left in milliseconds, as a phone sends it, while the school counts in seconds.
  // Compared without conversion, the attempt would seem to lie far in the future.
  const attempt = { result_id: "temp_quiz_1", nid: "221030", is_evaluated: 1, time_end: NOW };
  ask("/api/phone/sync", student, { quizResults: [attempt] });
  expect(pending()).not.toContain("190103");
});

test("a restart of the portal keeps attempts, new users and sessions as they were, and gives no id again", () => {
  // Two sessions of one student: the first has to survive the restart, and the second, logged out
  // below, has to stay ended.
  const [student, ended] = [sessionOf("student@school.test"), sessionOf("student@school.test")];
  const results = () =>
    read<UserContent>(ask("/api/phone/content?uid=9001", student)).quizResults.map(({ result_id }) => result_id);
  const newAttempt = () => ask("/api/activity/start?quizid=221030&resume=false&uid=9001", student).data;
  const upload = () =>
    ask("/api/phone/sync", student, { quizResults: [{ result_id: "temp_quiz_1", nid: "221030", is_evaluated: 1 }] });
  const receipt = upload();
  const id = newAttempt();
  // Taken after the upload and the new attempt, so that both have to come back.
  const before = results();
  ask("/api/createuser", "", { email: "new@school.test", password: "secret" });
  ask("/api/logout", ended, {});
  // A new user's password must not stand on the shelf as plain text.
  expect(shelved).not.toContain("secret");

  start(NOW);
  // A reply with text makes the portal save. The second restart thus reads what a restarted portal
  // has written, which shows that nothing gets lost between recalling and saving.
  ask("/api/gettime");
  start(NOW);
  expect(upload()).toEqual(receipt);
  expect(results()).toEqual(before);
  // If the counter for ids began afresh, the first attempt after a restart would get an id that is
  // taken.
  expect(newAttempt()).not.toBe(id);
  expect(ask("/api/user/isloggedin", ended).status).toBe(403);
  expect(signIn("new@school.test", "secret").status).toBe(200);
});

test("a token opens the request that it was made for and no other", () => {
  const student = sessionOf("student@school.test");
  const address = signed("/api/downloadworkout?nid=22101&format=480", student);
  expect(ask(address).status).toBe(200);
  // The token stays the same while the nid or the path changes, so both requests have to fail.
  const others = [address.replace("22101", "23141"), address.replace("downloadworkout", "phone/content")];
  expect(others.map((other) => ask(other).status)).toEqual([403, 403]);
  // The same address as a POST: the method is part of the token.
  expect(ask(address, "", {}).status).toBe(403);
  expect(ask(signed("/api/user/isloggedin?uid=9001", student, "POST"), "", {}).status).toBe(200);
  portal.endSession(student);
  expect(ask(address).status).toBe(403);
});

// Spellings that could all lead to the one document. `%66` is an f and `%2f` a slash, and `URL`
// leaves both encoded in the path, so the check has to work on the decoded name and without regard
// to capitals.
test.each(["fractions.pdf", "fractions.pd%66", "fractions.pdf%2f.", "fractions.PDF", "fractions.pdf%2fx%2f.."])(
  "%s doesn't open without a session",
  (name) => expect(ask(`/sites/default/files/documents/${name}`).status).toBe(403),
);

test("a user without subscriptions changes class, with his password or in his session", () => {
  const user = { email: "new@school.test", password: "secret" };
  const [one, other] = school(NOW / 1000).groups.map(({ nid }) => nid);
  ask("/api/createuser", "", user);
  expect(ask("/api/createuser", "", { ...user, password: "other" }).status).toBe(409);
  expect(ask("/api/retag/usergroups", "", { ...user, password: "wrong", groups: one }).status).toBe(401);
  expect(read(ask("/api/retag/usergroups", "", { ...user, groups: one }))).toMatchObject([{ groups: [one] }]);
  // Goes by the session alone, with no password in the body. A sign-in that failed gives
  // `undefined`, which becomes the empty session.
  const change = (session = "") => ask("/api/change/class_stream", session, { groups: other });
  expect(read(change(signIn(user.email, "secret").session))).toMatchObject([{ groups: [other] }]);
  // The sample student has subscriptions, so the class can't be changed this way, even in a valid
  // session.
  expect(change(sessionOf("student@school.test")).status).toBe(401);
  expect(read(ask("/api/get/password", "", user))).toEqual([{ password: md5("secret") }]);
  expect(ask("/api/get/password", "", { email: user.email }).status).toBe(401);
});

test("a new password takes the place of the old one", () => {
  const student = sessionOf("student@school.test");
  // The new password holds quotes and a bare percent sign. The body must be decoded exactly once,
  // because decoding `100%` a second time would throw.
  const change = (currentpassword: string) =>
    ask("/api/chgpwd", student, { uid: "9001", currentpassword, newpassword: 'a "new" 100%' });
  expect(change("wrong").status).toBe(422);
  const { session } = change("right");
  // The change ends the session in which it was asked for, and its reply brings the one to go on
  // with.
  expect([student, session].map((one) => ask("/api/user/isloggedin", one).status)).toEqual([403, 200]);
  expect(signIn("student@school.test").status).toBe(401);
  expect(signIn("student@school.test", 'a "new" 100%').status).toBe(200);
});

test("a goodie that costs more than the student has is refused", () => {
  const student = sessionOf("student@school.test");
  const buy = (nid: string) => ask(`/api/redempoints?nid=${nid}`, student, {}).status;
  // The student starts with 240 points. 9402 costs more than that; 9401 takes 150 and leaves 90,
  // too few to buy it again. A refused purchase takes nothing.
  expect([buy("9402"), buy("9401"), buy("9401")]).toEqual([409, 200, 409]);
  expect(pointsOf(student)).toBe("90");
});

test("a teacher's passcode opens a student's phone for eight hours", () => {
  const student = sessionOf("student@school.test");
  // Doesn't use `ask`, because the passcode addresses are sent plain JSON here, without
  // percent-encoding. The teacher's credentials go in the body, while the session is the
  // student's.
  const post = (path: string, body: object) =>
    portal({ method: "POST", address: path, body: JSON.stringify(body), session: student, origin: ORIGIN });
  const teacher = { email: "teacher@school.test", password: "right" };
  const { passcode } = read<{ passcode: string }>(post("/api/2.0/user/passcode/generate", teacher));
  const verify = () => post("/api/2.0/user/passcode/verify", { passcode }).status;
  expect(verify()).toBe(200);
  // Nine hours later, one more than a passcode lasts. The passcode and the student's session both
  // come back from the shelf, so the 410 is due to age alone.
  start(NOW + 9 * 3_600_000);
  expect(verify()).toBe(410);
});

test("the sign-in redirect goes by its own session and stays on the portal", () => {
  const redirect = (query: string, session: string) => ask(`/api/login/redirect?${query}&auth=true`, session);
  const student = sessionOf("student@school.test");
  expect(redirect("uid=9001&path=", student).status).toBe(200);
  expect(redirect("uid=&email=student@school.test&path=", student).status).toBe(200);
  // An email address in the query doesn't stand for a session.
  expect(redirect("uid=&email=student@school.test&path=", "").status).toBe(403);
  expect(redirect("uid=&email=second@school.test&path=", student).status).toBe(403);

  // No session goes along: the token in the address opens the redirect. The page is encoded
  // because it may have a query of its own.
  const open = (page: string) => ask(signed(`/api/login/redirect?uid=9001&path=${encodeURIComponent(page)}`, student));
  // The target gets a new token, made for its own address, as the one of the redirect wouldn't
  // open it.
  expect(open(`${ORIGIN}/faq?dialog=true`)).toMatchObject({
    status: 302,
    location: signed(`${ORIGIN}/faq?dialog=true`, student),
  });
  expect(open("http://other.test/faq").status).toBe(400);
  // An address that begins with two slashes names a host, so it leads off the portal just as the
  // one above does.
  expect(open("//other.test/faq").status).toBe(400);
});

test("a stranger learns nothing of a user but the masked address of the parents", () => {
  // The empty string as a body makes this a POST without fields.
  const profile = (session: string) =>
    read<Record<string, unknown>[]>(ask("/api/getuserinfo?auth=true&email=student@school.test", session, ""))[0];
  expect(profile("")).toEqual({ parent_mail: "ma********er@school.test" });
  expect(profile(sessionOf("second@school.test"))).toHaveProperty("parent_mail", "ma********er@school.test");
  expect(profile(sessionOf("student@school.test"))).toMatchObject({ uid: "9001", points: "240", grade: "6" });
});

test("each student's phone gets the content of the own groups, all of it linked", () => {
  const contentOf = (uid: string, email: string) =>
    read<UserContent>(ask(`/api/phone/content?uid=${uid}`, sessionOf(email)));
  const first = contentOf("9001", "student@school.test");
  const second = contentOf("9002", "second@school.test");
  const skills = ({ records }: UserContent) => records.filter(({ type }) => type === "skill").map(({ id }) => id);
  expect(skills(first)).toEqual(["71", "180001", "72", "73", "140002"]);
  expect(skills(second)).toEqual(["72"]);

  for (const { records, links } of [first, second]) {
    // A record is known by type and id together, as the same number may occur under different
    // types. A link is broken if either of its ends is missing.
    const known = new Set(records.map(({ type, id }) => `${type} ${id}`));
    const broken = links.filter(
      ([parent, id, type, child]) => !known.has(`${parent} ${id}`) || !known.has(`${type} ${child}`),
    );
    // A supporting document's captions hang below a "workout" of its id.
    expect(broken.filter(([, , type]) => type !== "clipping_caption")).toEqual([]);
  }
  const quiz = first.records.find(({ type, id }) => type === "activity" && id === "221030");
  expect(quiz?.content, "its skill by term id").toMatchObject({ skill: ["171"] });
  const workouts = first.links.filter(([type, id, child]) => type === "module" && id === "221" && child === "workout");
  // Compares the order too: the phone has to get the workouts as the module lists them.
  expect(workouts.map(([, , , id]) => id)).toEqual(
    school(NOW / 1000).modules.find(({ nid }) => nid === "221")?.workout,
  );
});

test("an attempt runs from its start to its score", () => {
  const student = sessionOf("student@school.test");
  const questions = school(NOW / 1000).activities.find(({ nid }) => nid === "221030")?.questions ?? [];
  const marks = questions.reduce((sum, question) => sum + Number(question.max_score), 0);
  const start = (resume: boolean) =>
    read<{ resultid: string }>(ask(`/api/activity/start?quizid=221030&resume=${resume}&uid=9001`, student)).resultid;
  const id = start(false);
  const answer = (nid: string | undefined, points_awarded: number) =>
    ask(`/api/activity/updateresult?quizid=221030&resultid=${id}&uid=9001`, student, { nid, points_awarded }).status;
  // A quarter of the marks for one answer and nothing for the others, hence the score of 25 below.
  expect(answer(questions[0]?.nid, marks / 4)).toBe(200);
  expect(answer("no such question", 1)).toBe(409);
  // Asking to resume gives back the open attempt and doesn't begin another.
  expect(start(true)).toBe(id);

  const finish = () => read(ask(`/api/activity/finish?quizid=221030&resultid=${id}&uid=9001`, student));
  finish();
  expect(answer(questions[0]?.nid, marks)).toBe(409);
  // Neither asking again nor the phone's report earns more.
  finish();
  ask("/api/phone/sync?uid=9001", student, { quizResults: [{ result_id: id, nid: "221030", is_evaluated: 1 }] });
  // 240 points at the start and 5 for one finished attempt, however often its end is reported.
  expect(pointsOf(student)).toBe("245");
  expect(read(ask(`/api/getquizresultfromid?resultid=${id}&uid=9001`, student))).toMatchObject({
    is_evaluated: 1,
    time_end: NOW / 1000,
    score: 25,
  });
  const count = () =>
    read<{ total_attempts: number }>(ask("/api/getquizattempts?auth=true", student, { uid: "9001", quizid: "221030" }));
  // One is an attempt that the sample school already holds, the other is from this test. Deleting
  // the latter leaves 1.
  expect(count().total_attempts).toBe(2);
  read(ask("/api/deleteactivityresults?auth=true", student, { resultid: id }));
  expect(count().total_attempts).toBe(1);
});

test("questions of half a mark count", () => {
  portal.change(({ activities }) => {
    const quiz = activities.find(({ nid }) => nid === "221030");
    // `scoreOf` rounds marks down, so these add up to 0 and it falls back on `marksOf`. Without
    // that the score would be 0 and not 100.
    for (const question of quiz?.questions ?? []) question.max_score = "0.5";
  });
  const student = sessionOf("student@school.test");
  const quiz = "quizid=221030&uid=9001";
  const { resultid } = read<{ resultid: string }>(ask(`/api/activity/start?${quiz}&resume=false`, student));
  const about = `${quiz}&resultid=${resultid}`;
  const { questions = [] } = school(NOW / 1000).activities.find(({ nid }) => nid === "221030") ?? {};
  for (const { nid } of questions) ask(`/api/activity/updateresult?${about}`, student, { nid, points_awarded: 0.5 });
  ask(`/api/activity/finish?${about}`, student);
  expect(read(ask(`/api/getquizresultfromid?${about}`, student))).toMatchObject({ score: 100 });
});

test("an attempt that the phone uploads again keeps its id and is stored once", () => {
  const student = sessionOf("student@school.test");
  const attempt = { result_id: "temp_quiz_221030_1", nid: "221030", uid: "9001", is_evaluated: 1, score: 50 };
  const upload = () =>
    read<{ quizResults: Record<string, string> }>(
      ask("/api/phone/sync?uid=9001", student, { quizResults: [attempt], viewHistory: [] }),
    ).quizResults;
  const receipt = upload();
  // The receipt maps the phone's temporary id to the portal's own, which consists of digits.
  expect(receipt[attempt.result_id]).toMatch(/^\d+$/);
  expect(upload()).toEqual(receipt);
  const results = read<unknown[]>(ask("/api/getquizresults?quiz_id=221030&uid=9001", student));
  expect(results.filter((result) => Object(result).score === 50)).toHaveLength(1);
  expect(pointsOf(student)).toBe("245");
});

test("a collection of tests names the next one and can be opened like any item", () => {
  const student = sessionOf("student@school.test");
  expect(read(ask("/api/downloadworkout?nid=180300", student))).toEqual([
    { attempts: 0, quiznid: "180301", videourl: {} },
  ]);
});

test("a video is open to subscribers, and its stream only with the right signature", () => {
  const student = sessionOf("student@school.test");
  const access = (nid: string) =>
    ask(`/api/downloadworkout?nid=${nid}&format=240,480,720&stream=m3u8&uid=9001&courseid=&cat_id=`, student);
  expect(access("25101").status).toBe(401);
  expect(access("none").status).toBe(404);
  const [{ videourl }] = read<[{ videourl: Record<string, string> }]>(access("22101"));
  // Keys that look like whole numbers are listed in ascending order by the language, so this
  // checks which formats there are, not their order in the reply.
  expect(Object.keys(videourl)).toEqual(["240", "480", "720"]);

  // The addresses carry what they need: no session goes with them.
  const request = (address: string, signature?: string) => ask(address.slice(ORIGIN.length), "", undefined, signature);
  // Follows the chain as a player does: the last line of the first playlist is the address of the
  // next one, whose last line is a segment.
  const list =
    String(request(videourl["480"] ?? "").data)
      .trim()
      .split("\n")
      .at(-1) ?? "";
  // The number stands before the dash and again at the end of the hashed text. What is hashed is
  // the address without its origin, percent-encoded as a whole.
  const sign = (address: string) =>
    `1700000000-${md5(`${encodeURIComponent(address.slice(ORIGIN.length))}1700000000`)}`;
  expect(request(list).status).toBe(403);
  // A well-formed signature, but made for an address with one character more.
  expect(request(list, sign(`${list}1`)).status).toBe(403);
  const segment =
    String(request(list, sign(list)).data)
      .trim()
      .split("\n")
      .at(-1) ?? "";
  expect(request(segment, sign(segment))).toMatchObject({ status: 200, type: "video/mp2t" });
  // Token and signature are both right here, but the second student has no subscription to this
  // video, so the status is 401 and not 403.
  const foreign = ORIGIN + signed("/api/gettsm3u8?nid=22101&format=480&segment=0", sessionOf("second@school.test"));
  expect(request(foreign, sign(foreign)).status).toBe(401);
});

test("a quiz's package holds its questions, encoded twice, and their pictures", () => {
  const files = unzipSync(
    ask("/api/downloadactivity?quizid=421020&auth=true", sessionOf("student@school.test")).data as Uint8Array,
  );
  const names = Object.keys(files);
  // The first file in the package is the list of questions: JSON text that was itself put into
  // JSON as a string, hence two parses.
  const list = JSON.parse(JSON.parse(strFromU8(files[names[0] ?? ""] ?? new Uint8Array())));
  // Pictures are packed under their path without origin and leading slash, so the captured part
  // has to be a file name in the package.
  const picture = /http:\/\/portal\.test\/(sites[^"]+)/.exec(list[0].body)?.[1];
  expect(names).toContain(picture);
});
