import { expect, vi } from "vitest";
import { CONTROLLER } from "../src/core/controller";
import { all } from "../src/core/dom";
import { state } from "../src/core/state";
import type { ViewedItem } from "../src/host/contract";
import type { QuizRecord } from "../src/services/quiz/records";
import { open } from "./app";
import { found, press } from "./page";

/** A quiz of the sample school, if need be with other rules. */
export function quizCalled(title: string, rules: Partial<QuizRecord> = {}): QuizRecord {
  const { activity }: { activity: QuizRecord[] } = JSON.parse(Platform.getObjectsOfType("activity"));
  const record = activity.find((quiz) => quiz.title === title);
  if (!record) throw new Error(`the school has no quiz "${title}"`);
  const quiz = { ...record, ...rules };
  Platform.saveObject("activity", quiz.nid, "content", JSON.stringify(quiz));
  return quiz;
}

/** Opens it; its first question stands after the instructions. */
export async function begin(quiz: QuizRecord): Promise<void> {
  await openQuiz(quiz);
  press("Continue");
}

/** Opens one that shows no instructions, as it goes on where it was left or can't begin. */
export async function openQuiz({ nid, type }: QuizRecord): Promise<void> {
  const content = document.querySelector("#content_wrapper");
  if (content) content.id = "quiz_wrapper";
  await open(type === "practice" ? "Practicequiz" : "Certificatequiz", { nid });
}

/** The next quiz is the one that a workout holds. Gives what the phone then knows of that workout. */
export function holdInWorkout(): () => Partial<ViewedItem> {
  const resourceid = "7";
  state.QUIZ_RESOURCE_PARAMS = { resourceid, courseid: "22", catid: "71", chapterid: "221", groupid: "11" };
  CONTROLLER.setVariable("activeresourceid", resourceid);
  return () => JSON.parse(Platform.getVideoViewHistory(JSON.stringify({ uid: state.OBJECT_USER_ID, resourceid })));
}

/** Waits for a question, such as "2/3". */
export function shown(title: string): Promise<void> {
  return vi.waitFor(() => expect(document.querySelector(".question_title")?.textContent).toBe(`Q ${title}`));
}

/** Taps the options that hold these texts. */
export function choose(...texts: string[]): void {
  for (const text of texts) {
    const row = all(".option_selected").find(({ textContent }) => textContent?.includes(text));
    found(row?.querySelector("input"), `an option "${text}"`).click();
  }
}

/** Answers a question once it is there, and goes on. */
export async function solve(title: string, ...texts: string[]): Promise<void> {
  await shown(title);
  choose(...texts);
  press("Next");
}
