import { CONTROLLER } from "../../core/controller";
import type { ActivityRecord } from "../../core/records";
import { storedRecord } from "../../core/store";
import { OBJECT_QUIZ, RESOURCE_TYPE_ASSESSMENT } from "../../edition/words";
import type { Id } from "../../host/contract";
import type { Item } from "./kinds";

/** The record whose file is meant: of an assessment the activity that it opens, if that can be had. */
export function fileOf(item: Item): Item | undefined {
  return item.type === RESOURCE_TYPE_ASSESSMENT && "url" in item ? activityOf(item.url ?? "") : item;
}

/** One that the phone doesn't hold yet is asked for. */
export function activityOf(nid: Id): ActivityRecord | undefined {
  const stored = storedRecord(OBJECT_QUIZ, nid);
  if (stored) return stored;
  const fetched = CONTROLLER.getService("Quiz").getQuiz(nid);
  return typeof fetched === "object" ? fetched : undefined;
}
