import type { AnyId } from "../src/host/contract";
import type { Store } from "./store";

const TYPE = "scorm_result";

type Fields = Record<string, unknown>;

/**
 * What a SCORM package gets back at its start: the signed-in user's record, with the saves of the run before folded into
 * it. Each save holds all that the run had written until then, its time so far included.
 */
export function resumeData(store: Store, nid: AnyId): string {
  const uid = String(fields(store.get("currentuser", 1)).uid);
  const own = `${nid} ${uid}`;
  const saves = [...store.ofType(TYPE).keys()]
    .filter((id) => id.startsWith(`temp_scorm_${nid}_`) && String(fields(store.get(TYPE, id)).uid) === uid)
    .sort();
  const kept = store.get(TYPE, own) || store.get(TYPE, nid);
  if (saves.length === 0) return kept;

  const run: Fields = {};
  for (const id of saves) {
    const { data, attemptId } = fields(store.get(TYPE, id));
    Object.assign(run, data, attemptId === undefined ? {} : { attemptId });
    store.remove(TYPE, id);
  }
  const { exit, session_time, ...written } = run;
  const before = fields(store.get(TYPE, own));
  const total_time = (Number(before.total_time) || 0) + (Number(session_time) || 0);
  const record = JSON.stringify({ ...before, ...written, total_time, entry: exit === "suspend" ? "resume" : "", uid });
  store.save(TYPE, own, record);
  return record;
}

/** Nothing for a text that is no JSON. */
function fields(text: string): Fields {
  try {
    return Object(JSON.parse(text));
  } catch {
    return {};
  }
}
