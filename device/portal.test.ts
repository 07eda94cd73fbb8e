/*
 * Posts to a portal double whose replies get lost, come late or never come, and checks how often
 * each deed counts. Posts go out through the blocking Platform call, while the handler given to
 * answerWith() decides what the portal does and what the phone hears. Each test signs in first,
 * and the result is read back from the portal's own lists or balance, not from the phone.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import type { PortalRequest } from "../src/host/exchange";
import { startSignedIn } from "../test/app";
import { answerWith, restartPhone, schoolPortal } from "../test/phone";

/**
 * The host returns an empty string when no reply came, which has to read as status 0 here instead
 * of failing in JSON.parse().
 */
const statusOf = (reply: string) => JSON.parse(reply || '{"status":0}').status;
const post = (path: string, body: object) => Platform.makeHttpPostCall(path, encodeURIComponent(JSON.stringify(body)));

/** The portal acts, but nobody hears of it. */
function postInVain(path: string, body: object, meanwhile = () => {}): void {
  // The portal handles the request before the throw, so the deed is done while ask() sees a
  // failure and keeps the post's number as unanswered.
  answerWith("*", (request) => {
    schoolPortal()(request);
    meanwhile();
    throw new Error("the reply is lost");
  });
  expect(statusOf(post(path, body))).toBe(0);
  answerWith("*", schoolPortal());
}

test.each([
  ["/api/update/forumtopic", { cid: "51", forumtopic: "Why?" }, "/api/getforumtopics"],
  ["/api/update/forumcomment", { nid: "200201", comment: "Why?" }, "/api/getforumtopics"],
  ["/api/blog/create", { title: "Why?", body: "So." }, "/api/getallblog"],
  ["/api/update/blogcomment", { nid: "200301", comment: "Why?" }, "/api/getallblog"],
  ["/api/set/userremarks", { reviewer_uid: "9003", remark: "Why?", tags: "51" }, "/api/get/userremarks"],
])("%s, sent again because no reply came, counts once; the next one counts again", (path, body, list) => {
  startSignedIn();
  const count = () => post(list, { tags: "51", all: "true" }).split("Why?").length - 1;
  postInVain(path, body);
  // The good reply clears just the repetition's own number. The lost one still travels with the
  // next post, which must count as new all the same.
  expect([statusOf(post(path, body)), count()]).toEqual([200, 1]);
  expect([statusOf(post(path, body)), count()]).toEqual([200, 2]);
});

test("a goodie whose reply was lost is paid once, also by a phone that was shut down meanwhile and reset", () => {
  const redeem = "/api/redempoints?nid=9401";
  const points = () => JSON.parse(JSON.parse(post("/api/getuserinfo?email=student@school.test", {})).data)[0].points;
  startSignedIn();
  // The restart falls between the deed and the lost reply. ask() writes the tables before it
  // calls, so the post's number is stored by then.
  postInVain(redeem, {}, restartPhone);
  Platform.deleteDatabase();
  startSignedIn();
  // The repetition succeeds without a second deduction, so 90 points remain. The request after it
  // is a new purchase, which 90 points can't pay.
  expect([statusOf(post(redeem, {})), points()]).toEqual([200, "90"]);
  expect([statusOf(post(redeem, {})), points()], "too dear").toEqual([409, "90"]);
});

test("a post that arrives after its repetition adds nothing, and the same a day later is a new one", () => {
  // Just the date is faked, so real timers go on running.
  vi.useFakeTimers({ toFake: ["Date"] });
  onTestFinished(() => void vi.useRealTimers());
  startSignedIn();
  const comment = ["/api/update/forumcomment", { nid: "200201", comment: "Why?" }] as const;
  const count = () => post("/api/getforumtopics", {}).split("Why?").length - 1;
  const onTheirWay: PortalRequest[] = [];
  answerWith("*", (request) => {
    onTheirWay.push(request);
    throw new Error("no reply yet");
  });
  post(...comment);
  answerWith("*", schoolPortal());
  post(...comment);
  // The first post reaches the portal after the second, which had named its number as unanswered.
  // It must add nothing, so the count stays 1.
  onTheirWay.forEach(schoolPortal());
  expect(count()).toBe(1);

  postInVain(...comment);
  vi.setSystemTime(Date.now() + 25 * 3_600_000);
  post(...comment);
  // One from before, one whose reply was lost and one from 25 hours later make 3. Within the day
  // the last would have passed for a repetition.
  expect(count()).toBe(3);
});
