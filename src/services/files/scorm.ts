import { guarded } from "../../core/log";
import { state } from "../../core/state";
import type { Id } from "../../host/contract";

/** What a SCORM package has kept of this user: its data model's elements and their values. */
export function getScormData(resourceid: Id): Record<string, unknown> | undefined {
  return guarded("getScormData", () => {
    const { uid, ...data } = JSON.parse(Platform.getObjectProperty("scorm_result", resourceid, "content") || "{}");
    return uid === undefined || String(uid) === state.OBJECT_USER_ID ? data : {};
  });
}

/** One commit of a SCORM package. */
interface ScormResultRecord {
  /** The workout, under both names. */
  id: Id;
  nid: Id;
  /** The frame in which it ran. */
  containerid: string;
  containertype: string;
  uid: Id;
  /** Values by the elements of the package's data model. */
  data: Record<string, unknown>;
  attemptId?: unknown;
}

/** Characters. The frame page around a package refuses a little earlier, and tells the package so. */
const LONGEST_RESULT = 2 ** 20;

/** Keeps one commit of a SCORM package, or throws; the phone adds it to what it has of the package. */
export function setScormData(result: ScormResultRecord): void {
  const text = JSON.stringify(result);
  if (text.length > LONGEST_RESULT) throw new Error(`package ${result.nid} wants to keep ${text.length} characters`);
  Platform.saveObject("scorm_result", `temp_scorm_${result.nid}_${Date.now()}`, "content", text);
}
