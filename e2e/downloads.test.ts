/*
 * Asks the portal's server for files directly, without the app: parts of a download, and paths
 * that lead out of its folders.
 */
import { expect } from "@playwright/test";
import { test } from "./portal";

test("a broken download goes on where it stopped", async ({ request }) => {
  const signIn = await request.post("/api/login/user", {
    headers: { "portal-envelope": "1" },
    data: { email: "student@school.test", password: "learn2026" },
  });
  const { session } = await signIn.json();
  // Without a range it fetches the whole file, against which the parts are measured.
  const download = (range?: string) =>
    request.get("/api/downloadactivity?quizid=221030&auth=true", {
      headers: { authorization: `Bearer ${session}`, ...(range ? { range } : {}) },
    });

  const whole = await (await download()).body();
  const rest = await download("bytes=100-");
  expect(rest.status()).toBe(206);
  expect(await rest.body()).toEqual(whole.subarray(100));
  // Bytes count from 0, so in a file of 500 the last is 499 and a range from 500 has nothing to
  // give.
  expect((await download(`bytes=${whole.length}-`)).status()).toBe(416);
});

test("the server gives no file from outside its folders", async ({ request }) => {
  for (const path of [
    "/..%2f..%2fpackage.json",
    "/sites/default/files/..%2fschool.ts",
    "/sites/default/files/%2e%2e%2fschool.ts",
  ]) {
    // The escaped slashes keep the client from resolving the dots itself, so the server gets the
    // path as written.
    expect((await request.get(path)).ok(), path).toBe(false);
  }
});
