import { expect, test } from "vitest";
import type { NoteRecord } from "../../src/host/contract";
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
