/*
 * Builds one sample portal around the current time and calls it as a plain function, with no
 * server between. Sessions come from signing in first, and the tests then read titles, counts and
 * statuses out of the replies to report requests.
 */
import { expect, test } from "vitest";
import { createPortal } from "../answer";
import { school } from "../school/school";

const sample = school(Date.now() / 1000);
const portal = createPortal({ school: sample, password: "learn2026" });
const origin = "http://school.test";

function signIn(email: string): string {
  const body = JSON.stringify({ email, password: "learn2026" });
  return portal({ method: "POST", address: "/api/login/user", body, session: "", origin }).session ?? "";
}

/**
 * `page` brings its own query and must end in "?" or "&" wherever a user_id is appended.
 */
function report(page: string, session: string) {
  return portal({ method: "GET", address: `/sites/school.test/dashboards/${page}`, body: "", session, origin });
}

const rosa = signIn("student@school.test");

test.each([
  ["pre-assessment.html?", ["Level Mapping Test 1", "Level Mapping Test 2"]],
  ["pre-assessment.html?quiz_nid=311010&", ["Level Mapping Test 2"]],
  [
    "subskill-level.html?",
    ["Level Mapping Test 1", "Angles and Turns", "Level Mapping Test 2", "Fractions of a Whole", "Market Day"],
  ],
  ["skill-level.html?", ["Maths", "Workshop"]],
])("%s lists where the student has results", (page, titles) => {
  const { data } = report(`${page}user_id=9001`, rosa);
  // The pattern stops at the next tag, so the note in the same cell stays out of the title.
  expect([...String(data).matchAll(/<th scope="row">([^<]*)/g)].map(([, title]) => title)).toEqual(titles);
});

test("every attempt counts in one week", () => {
  // Matches "1 quiz" as well as "3 quizzes".
  const counts = String(report("progress-effort.html?user_id=9001", rosa).data).matchAll(/(\d+) quiz/g);
  expect([...counts].reduce((sum, [, count]) => sum + Number(count), 0)).toBe(sample.users[0].attempts.length);
});

test("a report is its owner's alone", () => {
  const tom = signIn("second@school.test");
  expect(["", tom].map((session) => report("skill-level.html?user_id=9001", session).status)).toEqual([403, 403]);
  // Tom may open his own page, which has no rows and so shows the hint.
  expect(report("skill-level.html?user_id=9002", tom).data).toContain("Take a quiz");
});
