import type { AnyId } from "../src/host/contract";
import type { Store } from "./store";

const TYPE = "scorm_result";

type Fields = Record<string, unknown>;

/** Keeps a save of a SCORM package together with those of the same run before it: many records slow every start. */
export function saveRun(store: Store, id: AnyId, text: string): void {
  const { nid, uid, data, ...save } = fields(text);
  const written = { ...takeRun(store, nid, uid), ...Object(data) };
  store.save(TYPE, id, JSON.stringify({ ...save, nid, uid, data: written }));
}

/**
 * What a SCORM package gets back at its start: the signed-in user's record, with the run before folded into it. The run
 * holds all that was written until its end, its time included.
 */
export function resumeData(store: Store, nid: AnyId): string {
  const { uid } = fields(store.get("currentuser", 1));
  const own = `${nid} ${uid}`;
  const run = takeRun(store, nid, uid);
  if (!run) return store.get(TYPE, own) || store.get(TYPE, nid);

  const { exit, session_time, ...written } = run;
  const before = fields(store.get(TYPE, own));
  const total_time = (Number(before.total_time) || 0) + (Number(session_time) || 0);
  const entry = exit === "suspend" ? "resume" : "";
  const record = JSON.stringify({ ...before, ...written, total_time, entry, uid: String(uid) });
  store.save(TYPE, own, record);
  return record;
}

/** What a student's run has written, which is taken out of the store; nothing when there was none. */
function takeRun(store: Store, nid: unknown, uid: unknown): Fields | undefined {
  let run: Fields | undefined;
  for (const id of [...store.ofType(TYPE).keys()].filter((id) => id.startsWith(`temp_scorm_${nid}_`)).sort()) {
    const save = fields(store.get(TYPE, id));
    if (String(save.uid) !== String(uid)) continue;
    const { data, attemptId } = save;
    run = Object.assign(run ?? {}, data, attemptId === undefined ? {} : { attemptId });
    store.remove(TYPE, id);
  }
  return run;
}

/** Nothing for a text that is no JSON. */
function fields(text: string): Fields {
  try {
    return Object(JSON.parse(text));
  } catch {
    return {};
  }
}
