import { expect, test } from "vitest";
import { readJson } from "./json";

test("a field with null is missing unless null says something, and ids are texts", () => {
  const attempt = { result_id: 9, time_end: null, 0: { question_result: { nid: 7, is_skipped: null } } };
  const record = {
    nid: 7,
    youtube_id: 2,
    parent: 3,
    group: [11, 12],
    title: null,
    description: null,
    learning_flow: null,
    max_score: null,
    duration: 60,
    breaks: { 5000: { 41: null } },
    topic: [null],
    quiz_result: [attempt],
  };
  const { description = "None", ...rest } = readJson<typeof record>(JSON.stringify(record));
  expect(description).toBe("None");
  expect(rest).toEqual({
    nid: "7",
    youtube_id: "2",
    parent: "3",
    group: ["11", "12"],
    title: "",
    learning_flow: null,
    max_score: null,
    duration: 60,
    breaks: { 5000: { 41: null } },
    topic: [null],
    quiz_result: [{ ...attempt, result_id: "9", 0: { question_result: { nid: "7", is_skipped: null } } }],
  });
  expect(readJson("null")).toBeNull();
});
