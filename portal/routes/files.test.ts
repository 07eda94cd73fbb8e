/*
 * Signs a student in to the sample school and requests the download of its workouts, support
 * documents and books, with the address chosen by the kind of item. The session from the login
 * reply goes into each of these requests. The titles of items whose status is neither 200 nor 401
 * are collected, so a failure names the items that didn't open.
 */
import { expect, test } from "vitest";
import { schoolPortal } from "../../test/phone";
import { school } from "../school/school";
import type { Workout } from "../school/types";

test("every item that a student may open can be downloaded", () => {
  const portal = schoolPortal();
  const ask = (address: string, session = "", body = "") =>
    portal({ method: "GET", address, body, session, origin: "http://school.test" });
  const user = { email: "student@school.test", password: "learn2026" };
  const { session } = ask("/api/login/user", "", JSON.stringify(user));

  const download = ({ nid, type, filetype, url }: Workout) => {
    // An assessment is asked for by its `url`, which goes out as the quiz id, not by its own
    // `nid`.
    if (type === "Assessment") return ask(`/api/downloadactivity?quizid=${url}&auth=true`, session);
    const path = filetype === "pdf" ? "/api/downloadworkout/zip" : "/api/downloadworkout";
    return ask(`${path}?nid=${nid}&redirect=true&format=480&uid=9001&auth=true&download=true`, session);
  };
  const { workouts, supportdocs, books } = school(Date.now() / 1000);
  // A link has no file, unless it leads to a package.
  const items = [...workouts, ...supportdocs, ...books].filter(
    ({ source, type }) => source !== "Link" || type === "HTML5",
  );
  // 401: outside the student's subscriptions.
  expect(items.filter((item) => ![200, 401].includes(download(item).status)).map(({ title }) => title)).toEqual([]);
});
