/*
 * Runs the test-collection calls against the simulated phone and portal as a signed-in student.
 * Some cases compare the replies, others the address of the last request; the fault cases replace
 * an answer or cut the network before they call.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { startSignedIn } from "../../../test/app";
import { answer, phone } from "../../../test/phone";
import { getServerClientOffset } from "../../core/clock";
import { ERROR_MESSAGE } from "../../edition/messages";
import * as series from "./series";

beforeEach(() => startSignedIn());

/**
 * Looks at the newest request when it is called, so it must follow directly on the call it checks.
 */
const asked = () => phone.requests.at(-1)?.address;
const RESULT = "/api/test_collection/result/";

test("the four lists agree with the counts", () => {
  const lists = [
    series.getActiveQuizzes,
    series.getUpcomingQuizzes,
    series.getAttemptedQuizzes,
    series.getMissedQuizzes,
  ];
  const lengths = lists
    .map((list) => list("190201", "11"))
    .map((reply) => typeof reply === "object" && reply.quiz.length);
  expect(lengths).toEqual([3, 1, 1, 2]);
  expect(series.getTestSeriesCount("190201", "11")).toEqual({ active: 3, upcoming: 1, attempted: 1, missed: 2 });
});

test("only what is given goes into the address, page 0 too", () => {
  expect(series.getActiveQuizzes("190201", ["11", "12"], 0, 2)).toMatchObject({ quiz: { length: 2 } });
  expect(asked()).toBe("/api/test_collection/activeactivity?auth=true&uid=9001&nid=190201&groups=11,12&page=0&limit=2");
  // An empty result id becomes undefined in the query, so the address ends after `quiznid`.
  series.getQuizzesComparisonChart("190220", "");
  expect(asked()).toBe(`${RESULT}comparisonchart?quiznid=190220`);
});

test("a test that wasn't taken has no report, and some reports don't tell why", () => {
  const reason = JSON.stringify({ message: "You have not finished this test yet." });
  // The chart is read by `explained`, which keeps status 201 and its text; the two reports below
  // are read by `wrapped`, which turns the same status into the general error.
  expect(series.getQuizzesComparisonChart("190210")).toEqual({ status: 201, data: reason });
  expect([series.getTopicWiseReport("190210"), series.getLevelWiseReport("190210")]).toEqual([
    ERROR_MESSAGE,
    ERROR_MESSAGE,
  ]);
});

test("another student's attempt can't be asked for by its id", () => {
  expect(series.getAttemptedQuizzesScorecard("190210", "1900011902101")).toMatchObject({ status: 201 });
});

test("the tests of another class are refused as not subscribed", () => {
  startSignedIn("second@school.test");
  expect(series.getMissedQuizzes("190202", "12")).toBe(401);
});

test.each(["no JSON", "no network"])("%s reaches the callback once, wherever that stands", async (fault) => {
  answer(`${RESULT}timemanagement`, "<html>");
  phone.online = fault !== "no network";
  const callback = vi.fn();
  // The callback stands third, behind an empty result id and a number, and must still be found;
  // the direct return value is then undefined.
  expect(series.getQuizzesTimeManagementChart("190220", "", 3, callback)).toBeUndefined();
  await vi.waitFor(() => expect(callback.mock.calls).toEqual([[ERROR_MESSAGE]]));
});

test("the portal's clock can be asked for without a callback", () => {
  // The portal gives seconds and the offset is in milliseconds: 3600 s ahead is 3,600,000 ms,
  // which divided by 3,600,000 gives about 1.
  answer("/api/gettime", [{ time: Date.now() / 1000 + 3600 }]);
  expect(Number(getServerClientOffset()) / 3_600_000).toBeCloseTo(1);
});
