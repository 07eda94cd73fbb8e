/** Under these keys, and under ids, null says something: it counts as 0, which a missing field doesn't. */
const TELLING = /^(\d+|learning_flow|max_score|eval_completed)$/;
/** Keys of ids; the last ones stand in questions of the forum and in notifications. An assessment's `url` is its quiz. */
const ID = /(?<!inval)id$|^(groups|parent|url|subject|category|course|video|quiz)$/;
/** Every record has these, be they empty; screens look into them for words. */
const TEXT = /^(title|type)$/;

/**
 * Reads records as screens and services want them: a field with null is missing, and an id is a text. In attempts and
 * their answers null stays, since it says something there.
 */
export function readJson<T>(text: string): T {
  const value = JSON.parse(text);
  tidy(value, false);
  return value;
}

/** A field is emptied and not deleted, which would make all further reading of its record slow. */
function tidy(value: unknown, keepsNull: boolean): void {
  if (Array.isArray(value)) {
    for (let at = 0; at < value.length; at++) {
      // Numbers in a list are ids.
      if (typeof value[at] === "number") value[at] = String(value[at]);
      else tidy(value[at], keepsNull);
    }
  } else if (typeof value === "object" && value !== null) {
    const record = value as Record<string, unknown>;
    const isAttempt = keepsNull || "result_id" in record;
    for (const key in record) {
      const field = record[key];
      if (field === null) {
        if (!isAttempt && !TELLING.test(key)) record[key] = TEXT.test(key) ? "" : undefined;
      } else if (typeof field === "number") {
        if (ID.test(key)) record[key] = String(field);
      } else if (typeof field === "object") tidy(field, isAttempt);
    }
  }
}
