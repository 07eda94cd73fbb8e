/*
 * Writes portal records into the phone's store as JSON, leaving out the fields that `SPARE` lists
 * for their store type while `LIMIT_BOOTSTRAP` is on.
 */
import { switches } from "../../edition/switches";

const PICTURES = ["image_small", "image_medium", "image_large"];
const OUTSIDE = ["external_id", "external_name"];

/** By store type: what the screens can do without on a small phone. */
const SPARE: Record<string, string[]> = {
  group: ["description", "parent"],
  skill: ["description", "price", "external_id"],
  subskill: ["description", "summary", ...OUTSIDE],
  module: ["description", "summary", ...OUTSIDE],
  workout: ["description", "format-type", "stream-type", "tags", "viewcount", "language", ...PICTURES, ...OUTSIDE],
  supportdocs: ["description", ...PICTURES, ...OUTSIDE],
  book: ["description", "viewcount", "language", "rank", ...PICTURES, ...OUTSIDE],
  activity: ["description", ...OUTSIDE],
  videoindex: ["description"],
};

/** Stores a record that the portal has sent. */
export function saveTrimmed(type: string, id: string, record: object): void {
  Platform.saveObject(type, id, "content", JSON.stringify(trimmed(type, record)));
}

function trimmed(type: string, record: object): object {
  if (!switches.LIMIT_BOOTSTRAP) return record;
  // Fields are taken from a shallow copy, so the caller's record keeps them all.
  const kept = { ...record };
  // A type that `SPARE` doesn't name loses nothing; a "group" loses `description` and `parent`,
  // and a field that the record lacks is passed over.
  for (const field of SPARE[type] ?? []) Reflect.deleteProperty(kept, field);
  return kept;
}
