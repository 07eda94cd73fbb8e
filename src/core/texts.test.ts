import { expect, test, vi } from "vitest";
import { getUrlVars } from "./address";
import {
  convertSecondsToHHMMSS,
  convertToMinutes,
  dateDiffInDays,
  getFormattedDate,
  getFormattedDateWithTime,
} from "./dates";
import { sortByRank } from "./lists";
import { time_ago } from "./time-ago";

test.each([
  [0, "00 sec"],
  ["75", "01 min 15 sec"],
  [3605, "01 hr 05 sec"],
  [359_999, "99 hr 59 min 59 sec"],
  [59.9, "59 sec"],
])("%s seconds read %s", (seconds, text) => {
  expect(convertToMinutes(seconds)).toBe(text);
});

test("a link's values are found by their whole names and decoded", () => {
  const link = "http://school.test/link?psid=9&sid=5&path=a%20b%26c&empty=#sid=7";
  expect(["sid", "path", "empty", "cid"].map((name) => getUrlVars(link, name))).toEqual(["5", "a b&c", "", null]);
});

test("ranks sort as numbers, and a day reads as one", () => {
  expect(sortByRank([{ rank: "10" }, { rank: "2" }, { rank: 1 }]).map(({ rank }) => rank)).toEqual([1, "2", "10"]);
  expect(getFormattedDate(Date.UTC(2024, 2, 5, 12) / 1000)).toBe("5 March 2024");
});

test.each([
  [1, "1 seconds ago"],
  [119, "1 minute ago"],
  [120, "2 minutes ago"],
  [-36 * 3600, "Tomorrow"],
  [8 * 86_400, "1 week ago"],
  [30 * 86_400, "1 month ago"],
  [-800 * 86_400, "2 years from now"],
])("a time %s seconds ago reads %s", (seconds, text) => {
  vi.useFakeTimers({ now: 1e12 });
  expect(time_ago(Date.now() - seconds * 1000)).toBe(text);
  vi.useRealTimers();
});

test("times of day, durations and days between dates", () => {
  const at = (...parts: [number, number, number]) => new Date(2024, 2, 5, ...parts).getTime() / 1000;
  expect(getFormattedDateWithTime(at(0, 30, 5))).toBe("Tue Mar 05 2024 00:30:05 AM");
  expect(getFormattedDateWithTime(at(12, 0, 0))).toBe("Tue Mar 05 2024 12:00:00 PM");
  expect(getFormattedDateWithTime(at(21, 5, 7))).toBe("Tue Mar 05 2024 09:05:07 PM");
  expect([3661, 60 * 3600, 65.5].map(convertSecondsToHHMMSS)).toEqual(["01:01:01", "00:00:00", "00:01:05.5"]);
  expect(dateDiffInDays(new Date(2024, 2, 30, 23, 59), new Date(2024, 2, 31, 0, 1))).toBe(1);
});
