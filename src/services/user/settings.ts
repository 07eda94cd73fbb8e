/*
 * Reads the stored languages, which needs no network, and asks the portal whether a feature is
 * open, which does.
 */
import { guarded } from "../../core/log";
import { portalGet } from "../../core/portal";
import type { LanguageRecord } from "../../core/records";
import { orSignIn } from "../../core/session";
import { storedRecords } from "../../core/store";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";

export function getAllLanguages(): { lang: LanguageRecord[] } | undefined {
  return guarded("getAllLanguages", () => storedRecords("lang"));
}

/** "true" when the feature is open to the user, else what to tell him. */
export function isFunctionalityExist(feature: string): string | undefined {
  return guarded("isFunctionalityExist", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const answer = portalGet<{ status: string; message: string }>("/api/isfunctionalityexist", { object: feature });
    const { status, data } = orSignIn(answer);
    if (status !== 200) return ERROR_MESSAGE;
    // This status is text inside the reply, apart from the HTTP status above; without data the
    // result is undefined.
    return data?.status === "true" ? "true" : data?.message;
  });
}
