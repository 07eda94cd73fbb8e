import { expect, test } from "vitest";
import { getUrlVars } from "./address";
import { convertToMinutes, getFormattedDate } from "./dates";
import { sortByRank } from "./lists";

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
