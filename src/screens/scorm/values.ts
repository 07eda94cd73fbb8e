// What is tracked of a package, and the record in which it travels between the frame page and the app.

export type ScormVersion = "1.2" | "2004";

/** Stands for an exit value or a navigation request that the package hasn't written; "" is a written one. */
export const NONE = "_none_";

export class Comment {
  comment = "";
  location = "";
  timestamp = 0;
}

export class Interaction {
  id = "";
  type = "";
  timestamp = 0;
  weighting = 0;
  learner_response = "";
  result = "";
  latency = 0;
  description = "";
  objectives: string[] = [];
  correct_responses: string[] = [];
}

export class Objective {
  id = "";
  success_status = "";
  completion_status = "";
  progress_measure = 0;
  description = "";
  score_min = 0;
  score_max = 0;
  score_raw = 0;
  score_scaled = 0;
}

/** One set of fields behind both versions' elements. Times are seconds. */
export class Values {
  learner_id = "";
  learner_name = "";
  launch_data = "";
  entry = "ab-initio";
  credit = "credit";
  mode = "normal";
  max_time_allowed = 0;
  time_limit_action = "continue,no message";
  completion_threshold = 0;
  scaled_passing_score = 0;
  total_time = 0;

  location = "";
  suspend_data = "";
  completion_status = "incomplete";
  success_status = "unknown";
  progress_measure = 0;
  score_min = 0;
  score_max = 0;
  score_scaled = 0;
  score_raw = 0;
  pref_audio = 0;
  pref_lang = "";
  pref_speed = 0;
  pref_caption = 0;
  exit = NONE;
  session_time = 0;
  adl_nav_request = NONE;

  interactions: Interaction[] = [];
  comments: Comment[] = [];
  lms_comments: Comment[] = [];
  objectives: Objective[] = [];
}

/** The fields that every record holds, in its order. */
const TRACKED = [
  "location",
  "suspend_data",
  "completion_status",
  "success_status",
  "progress_measure",
  "score_min",
  "score_max",
  "score_scaled",
  "score_raw",
  "pref_audio",
  "pref_lang",
  "pref_speed",
] as const;

/** What only the saved data can supply. */
const SUPPLIED = [
  "learner_id",
  "learner_name",
  "launch_data",
  "entry",
  "credit",
  "mode",
  "max_time_allowed",
  "time_limit_action",
  "total_time",
  "scaled_passing_score",
  "pref_caption",
] as const;

/** What the learner has written, as JSON. Empty lists are left out, also inside an interaction. */
export function formatData(values: Values): string {
  const { exit, session_time, interactions, comments, objectives } = values;
  const record = {
    ...picked(values, TRACKED),
    exit: exit === NONE ? undefined : exit,
    session_time: session_time > 0 ? session_time : undefined,
    interactions,
    comments,
    objectives,
  };
  return JSON.stringify(record, (_key, value) => (Array.isArray(value) && value.length === 0 ? undefined : value));
}

/** Lays a saved record over the values. A text that is no JSON object changes nothing. */
export function initData(values: Values, text: string): void {
  const saved = parsed(text);
  Object.assign(values, picked(saved, [...TRACKED, ...SUPPLIED]));
  values.interactions.push(...entries(saved.interactions, Interaction));
  values.comments.push(...entries(saved.comments, Comment));
  values.lms_comments.push(...entries(saved.lms_comments, Comment));
  values.objectives.push(...entries(saved.objectives, Objective));
}

function parsed(text: string): Record<string, unknown> {
  try {
    return Object(JSON.parse(text));
  } catch {
    return {};
  }
}

function entries<Entry extends object>(list: unknown, Kind: new () => Entry): Entry[] {
  if (!Array.isArray(list)) return [];
  return list.map((saved) => {
    const entry = new Kind();
    return Object.assign(entry, picked(Object(saved), Object.keys(entry)));
  });
}

function picked(from: object, keys: readonly string[]): object {
  return Object.fromEntries(keys.filter((key) => key in from).map((key) => [key, Reflect.get(from, key)]));
}
