/*
 * Logs in as a student at a portal that serves the sample school's files from disk, and requests
 * the download of every workout, supporting document and book.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import type { PortalReply } from "../src/host/exchange";
import { createPortal } from "./answer";
import { school } from "./school/school";
import type { Workout } from "./school/types";

const sample = school(Date.now() / 1000);

/** The portal with the files of the sample school. */
const portal = createPortal({
  school: sample,
  password: "right",
  read(path) {
    try {
      // The path is relative, so the tests have to run from the folder that holds `portal`.
      return readFileSync(`portal/school/files/${path}`);
    } catch {
      return undefined;
    }
  },
});

test("every item that a student may open can be downloaded", () => {
  const ask = (address: string, session = "", body = ""): PortalReply =>
    portal({ method: "GET", address, body, session, origin: "http://portal.test" });
  const { session } = ask("/api/login/user", "", JSON.stringify({ email: "student@school.test", password: "right" }));

  const download = ({ nid, type, filetype, url }: Workout): PortalReply => {
    // An assessment has no file of its own: its url is a quiz id, and the quiz is downloaded
    // instead.
    if (type === "Assessment") return ask(`/api/downloadactivity?quizid=${url}&auth=true`, session);
    const path = filetype === "pdf" ? "/api/downloadworkout/zip" : "/api/downloadworkout";
    return ask(`${path}?nid=${nid}&redirect=true&format=480&uid=9001&auth=true&download=true`, session);
  };
  // The check compares titles with an empty list, so a failure names the items that can't be had.
  const items = [...sample.workouts, ...sample.supportdocs, ...sample.books];
  // 401: outside the student's subscriptions.
  expect(items.filter((item) => ![200, 401].includes(download(item).status)).map(({ title }) => title)).toEqual([]);
});
