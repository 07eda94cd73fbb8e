import { alert } from "../core/dialogs";
import { onAccessDenied } from "../core/session";
import type { Refusal } from "../services/quiz/series";
import { showUserSubscriptionError } from "./download-dialogs";

/** Whether the portal has given what was asked about test collections. A refusal is told to the student. */
export function isGranted<T extends object>(reply: T | Refusal | undefined): reply is T {
  if (reply === 401) showUserSubscriptionError();
  else if (reply === 403) onAccessDenied();
  else if (typeof reply === "string") alert(reply);
  return typeof reply === "object";
}
