/*
 * Prepares test records for display: dates and durations become text, and skill ids become a
 * joined list of titles. Each test is copied with its new fields, so the records passed in stay
 * unchanged.
 */
import { numberformatter as padLeft } from "../../core/dates";
import { getAllCategories } from "../../services/catalog/skills";
import type { TestSeriesQuizEntry } from "../../services/quiz/series-records";

/** Adds to each test the texts that its panel shows. */
export function formatQuizDetails(tests: TestSeriesQuizEntry[]) {
  const skills = getAllCategories()?.skill ?? [];
  // An unknown id yields an empty list, which `flatMap` drops, so no stray separator appears in
  // the joined titles.
  const titleOf = (id: string) => skills.find(({ tid }) => tid === id)?.title ?? [];
  return tests.map((test) => ({
    ...test,
    valid_till: Number(test.quiz_always) === 1 ? "Open" : dayAndTime(test.quiz_close),
    start_date: dayAndTime(test.quiz_open),
    duration: durationOf(Number(test.time_limit) || 0),
    subjectstitles: (test.skill ?? []).flatMap(titleOf).join(" , "),
  }));
}

/** Such as "05/03/2024 14:30". */
function dayAndTime(seconds = "0"): string {
  const date = new Date(Number(seconds) * 1000);
  // `getMonth` counts from 0, hence the added 1.
  const day = [date.getDate(), date.getMonth() + 1, date.getFullYear()].map(padLeft).join("/");
  return `${day} ${padLeft(date.getHours())}:${padLeft(date.getMinutes())}`;
}

function durationOf(seconds: number): string {
  const hours = Math.floor(seconds / 3600);
  // 5400 seconds give "1 hour(s) 30 minutes", and 1800 give "30 minutes" without an hours part.
  return `${hours ? `${hours} hour(s) ` : ""}${Math.floor(seconds / 60) % 60} minutes`;
}
