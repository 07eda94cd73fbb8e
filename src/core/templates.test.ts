import Handlebars from "handlebars/runtime";
import { expect, test } from "vitest";
import "./templates";

test.each([
  ["extractDescription", ["a".repeat(49)], "a".repeat(49)],
  ["extractDescription", ["a".repeat(50)], `${"a".repeat(50)}..`],
  ["extractDescription", [undefined], ""],
  ["mapSubjectTitle", ["Maths"], "MATHS"],
  ["extractparam", ["page"], "7"],
  ["extractparam", ["age"], ""],
  ["convertToMinutes", [3605], "01 hr 05 sec"],
  ["getMatchUserAnswer", [[{ match_id: "3", answer: "Three" }], "4"], ""],
  ["getMatchUserAnswerStatus", [{ match_id: "3" }, "3"], "correct"],
])("the helper %s writes for %j: %j", (name, values, expected) => {
  window.history.replaceState(null, "", "?page=7");
  expect(Reflect.apply(Handlebars.helpers[name], {}, values)).toBe(expected);
});
