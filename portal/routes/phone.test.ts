import { expect, test } from "vitest";
import type { NoteRecord, VideoViewHistoryRecord } from "../../src/host/contract";
import type { PhoneReport, UserContent } from "../../src/host/exchange";
import { createPortal } from "../answer";
import { school } from "../school/school";

const AUTUMN = "190220";
const portal = createPortal({ school: school(Date.now() / 1000), password: "learn2026" });

/** A student's phone. */
function phoneOf(email: string, device: string) {
  const line = { origin: "http://school.test", device };
  const signIn = JSON.stringify({ email, password: "learn2026" });
  const { session = "" } = portal({ ...line, method: "POST", address: "/api/login/user", body: signIn, session: "" });
  const get = (address: string) => portal({ ...line, method: "GET", address, body: "", session });
  return {
    get,
    send: (report: Partial<PhoneReport>) =>
      portal({ ...line, method: "POST", address: "/api/phone/sync", body: JSON.stringify(report), session }),
    content: (): UserContent => JSON.parse(String(get("/api/phone/content").data)),
  };
}

test("notes that two phones took at one second are two, and each is changed and deleted on either", () => {
  const phones = [phoneOf("student@school.test", "02:01"), phoneOf("student@school.test", "02:02")];
  const taken = (note: string): NoteRecord => ({
    uid: "9001",
    resourceid: "10",
    nid: "temp_notes_10_9",
    duration: 9,
    note,
    delete: 0,
  });
  const notes = () =>
    phones.map((phone) => phone.content().notes.filter(({ resourceid, delete: gone }) => resourceid === "10" && !gone));
  phones.forEach((phone, at) => void phone.send({ notes: [taken(`${at + 1}`)] }));
  const [one = [], other = []] = notes();
  const texts = (list: NoteRecord[]) => list.map(({ note }) => note);
  expect([texts(one), texts(other)]).toEqual([
    ["1", "2"],
    ["1", "2"],
  ]);
  expect([one[0]?.nid, other[1]?.nid], "a phone's own keep their names there").toEqual([
    "temp_notes_10_9",
    "temp_notes_10_9",
  ]);

  phones[1]?.send({ notes: other.slice(0, 1).map((note) => ({ ...note, note: "1, changed" })) });
  phones[0]?.send({ notes: one.slice(1).map((note) => ({ ...note, delete: 1 })) });
  expect(notes().map(texts)).toEqual([["1, changed"], ["1, changed"]]);
});

test("a contest and a review earn their points once, and from a teacher alone", () => {
  const phone = phoneOf("student@school.test", "");
  const points = () => JSON.parse(String(phone.get("/api/getuserinfo?email=student@school.test").data))[0].points;
  const { contests: [contest] = [], quizResults } = phone.content();
  if (!contest) throw new Error("the sample has no contest");
  const review = { id: "temp_review", uid: "9001", resultid: String(quizResults[0]?.result_id), points: 50 };
  for (const [teacher, earned] of [
    ["9001", "240"],
    ["9003", "305"],
    ["9003", "305"],
  ]) {
    phone.send({ contests: [{ ...contest, status: "1", trainer_uid: teacher }] });
    phone.send({ reviews: [{ ...review, reviewer_uid: teacher }] });
    expect(points()).toBe(earned);
  }
});

test("what was seen before a sub-skill's reset doesn't come back with a late report, and other students keep theirs", () => {
  const phones = [phoneOf("student@school.test", ""), phoneOf("second@school.test", "")];
  portal.resetSubskill("9001", "22");
  const view = { resourceid: "zz", courseid: "22", session: "1", starttime: Math.floor(Date.now() / 1000) - 100 };
  for (const phone of phones) phone.send({ viewHistory: [view as unknown as VideoViewHistoryRecord] });
  expect(phones.map((phone) => phone.content().viewHistory.some(({ resourceid }) => resourceid === "zz"))).toEqual([
    false,
    true,
  ]);
  const commands = phones.map((phone) => String(phone.get("/api/getobjectsmodified?timestamp=0").data));
  expect(commands.map((text) => text.includes("video_view_history_delete"))).toEqual([true, false]);
});

test("an attempt with answers that are none, and figures without an end, spoils nobody's report", () => {
  const attempt = {
    result_id: "temp_quiz_1",
    nid: AUTUMN,
    is_evaluated: 1,
    time_start: 1e300,
    score: "1e999",
    0: { question_result: null },
    1: null,
    2: "x",
    3: { question_result: { is_skipped: 0, is_correct: 1, points_awarded: "1e999", time_taken: 1e300 } },
  };
  const tom = phoneOf("second@school.test", "");
  expect(tom.send({ quizResults: [attempt] }).status).toBe(200);
  expect(tom.get("/dashboards/progress-effort.html?user_id=9002").status).toBe(200);
  const rosa = phoneOf("student@school.test", "");
  const report = (name: string) => JSON.parse(String(rosa.get(`/api/test_collection/result/${name}`).data));
  expect(report(`scorecard?quiznid=${AUTUMN}`)).toMatchObject({ total_users: 7 });
  const { average } = report(`comparisonchart?quiznid=${AUTUMN}`);
  expect([average.marks, average.seconds_taken].map((figure) => figure > 0 && figure < 1000)).toEqual([true, true]);
});
