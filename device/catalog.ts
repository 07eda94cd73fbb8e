/*
 * Answers requests for records and their links out of one `Store`, which holds all the state; the
 * functions here keep none between calls. Id lists, paths and filters arrive as text or JSON and
 * are unpacked here, mostly by `idList`. A count goes from `walk` to `reached` to
 * `withoutIgnored`, so the path picks candidates, the groups narrow them and the filter drops
 * some. A search takes its candidates from `below` or from a whole type, narrows them by `reached`
 * and tests their text with `matcher` until the page is full.
 */
import type {
  AnyId,
  IgnoreFilter,
  Numeric,
  PlatformHost,
  RelationFilter,
  RelationPath,
  RelationSpec,
} from "../src/host/contract";
import { resumeData, saveRun } from "./scorm";
import type { Store } from "./store";

/** Types that `getObjectType` knows, the commonest first. */
const CONTENT_TYPES = ["workout", "book", "supportdocs", "activity", "module", "subskill", "skill", "group", "folder"];

/**
 * An id that stands under several types gets the one that comes first in `CONTENT_TYPES`; an id
 * under none of them gives "".
 */
function typeOf(store: Store, id: AnyId): string {
  return CONTENT_TYPES.find((type) => store.has(type, id)) ?? "";
}

/** Ids in one of three forms: "", one id, or several in double quotes joined by commas. */
export function idList(ids: AnyId): string[] {
  // `"12","13"` becomes 12 and 13. Splitting "" leaves one empty string, which the filter at the
  // end drops, so no ids means an empty list.
  return String(ids)
    .split(",")
    .map((id) => id.trim().replace(/^"|"$/g, ""))
    .filter(Boolean);
}

/** The records that one of the groups reaches; without a group, everything is reached. */
export function reached(store: Store, groups: AnyId, type: string, ids: string[]): string[] {
  // One test per group is made before the loop over the ids, and an id stays if any one of them
  // accepts it.
  const tests = idList(groups).map((group) => store.childTest("group", group, type));
  return tests.length === 0 ? ids : ids.filter((id) => tests.some((isChild) => isChild(id)));
}

/** Distinct ids at the end of a path below the roots. */
export function walk(store: Store, rootType: string, rootIds: string[], path: RelationPath): string[] {
  let type = rootType;
  let ids = rootIds;
  for (const step of path) {
    const wanted = step.object_id === undefined ? undefined : idList(step.object_id);
    // A child found under two parents is kept once, at its first place. With an empty path the
    // loop doesn't run and the roots come back as they were given.
    const found = new Set<string>();
    for (const parent of ids) for (const id of store.children(type, parent, step.object_type, wanted)) found.add(id);
    type = step.object_type;
    ids = [...found];
  }
  return ids;
}

/** Drops the items that the filter names. */
export function withoutIgnored(store: Store, type: string, ids: string[], ignore: string): string[] {
  if (!ignore) return ids;
  // Only the first entry of the filter counts, and an item goes only if both `filetype` and `type`
  // equal its values.
  const [ignored]: IgnoreFilter = JSON.parse(ignore);
  return ids.filter((id) => {
    const item = JSON.parse(store.get(type, id));
    return item.filetype !== ignored.filetype || item.type !== ignored.type;
  });
}

/** The operations on records and relations. */
export function catalogOperations(store: Store) {
  const related = (parentType: string, parentId: AnyId, childType: string, filter?: string): string[] => {
    const children = store.children(parentType, parentId, childType);
    if (!filter) return children;
    // The filter's first entry names the groups; an empty `object_id` there leaves the children
    // unrestricted.
    const [{ object_id }]: RelationFilter = JSON.parse(filter);
    return reached(store, object_id, childType, children);
  };

  const ofType = (type: string): string => {
    const ids = store.ofType(type);
    // With no records the answer is "", not an empty list.
    return ids.size > 0 ? store.list(type, type, ids.keys()) : "";
  };

  return {
    getObjectProperty: (type, id) => (type === "scorm_result" ? resumeData(store, id) : store.get(type, id)),
    // Only a `scorm_result` whose id begins with "temp_" goes to `saveRun`; one with any other id
    // is saved like an ordinary record.
    saveObject: (type, id, _property, text) =>
      type === "scorm_result" && String(id).startsWith("temp_") ? saveRun(store, id, text) : store.save(type, id, text),
    removeObject(type, id) {
      // Takes several ids joined by plain commas: "4, 5" removes 4 and 5.
      for (const one of String(id).split(",")) store.remove(type, one.trim());
    },
    getObjectsOfType: ofType,
    getObjects: ofType,
    getObjectType: (id) => typeOf(store, id),

    addRelation: (parentType, parentId, childType, childId, position) =>
      store.link(parentType, parentId, childType, childId, position),
    addMultipleRelation(relations) {
      for (const { objecttype, objectid, relobjecttype, relobjectid } of JSON.parse(relations) as RelationSpec[]) {
        store.link(objecttype, objectid, relobjecttype, relobjectid);
      }
    },
    // Unlinks the pair in both directions, so it doesn't matter which of the two was named as the
    // parent.
    removeRelation(parentType, parentId, childType, childId) {
      store.unlink(parentType, parentId, childType, childId);
      store.unlink(childType, childId, parentType, parentId);
    },
    removeRelationOfType: (parentType, parentId, childType) => store.setChildren(parentType, parentId, childType, []),
    getRelatedObjects: (parentType, parentId, childType) =>
      store.list(childType, childType, related(parentType, parentId, childType)),
    getRelatedObjectsFilter: (parentType, parentId, childType, filter) =>
      store.list(childType, childType, related(parentType, parentId, childType, filter)),
    getRelatedObjectByOffset(parentType, parentId, childType, childId, filter) {
      // Counts from 1, so the third child has offset 3. A child that isn't found gives -1 + 1 = 0,
      // which is falsy and leads to "".
      const offset = related(parentType, parentId, childType, filter).indexOf(String(childId)) + 1;
      return offset ? JSON.stringify({ ...JSON.parse(store.get(childType, childId)), offset }) : "";
    },
    getRelationsOfType(parentType, parentId, childType) {
      const ids = related(parentType, parentId, childType);
      return ids.length > 0 ? JSON.stringify(ids) : "";
    },
    getObjectFromRelations(childType, childId, parentType) {
      // Tests every record of the parent type, so the work grows with their number. Without a
      // parent the answer still has its key, with an empty list.
      const parents = [...store.ofType(parentType).keys()].filter((id) =>
        store.isChild(parentType, id, childType, childId),
      );
      return JSON.stringify({ [parentType]: parents.map((objectid) => ({ objectid })) });
    },
    getRelationObjectCount(group, rootType, rootId, path, ignore = "") {
      const steps: RelationPath = JSON.parse(path);
      // The ids that `walk` returns are of the last step's type, or still the roots when the path
      // is empty. The group test and the filter need that type.
      const type = steps.at(-1)?.object_type ?? rootType;
      const ids = reached(store, group, type, walk(store, rootType, idList(rootId), steps));
      return withoutIgnored(store, type, ids, ignore).length;
    },
    searchObject(
      text: string,
      type: string,
      limit: Numeric,
      first: Numeric,
      scope: AnyId,
      _group?: AnyId,
      rootType?: string,
      rootId: AnyId = "",
      path?: string,
    ) {
      // Five arguments: `scope` is a filter and `first` an index. More: `scope` is the user and `first` a page,
      // and the screen chooses among the groups.
      const inTree = rootType !== undefined;
      const groups = inTree ? "" : scope && JSON.parse(String(scope))[0].object_id;
      // With a limit of 20, a `first` of 2 means hit 40 in a tree, but hit 2 otherwise.
      const from = Number(first) * (inTree ? Number(limit) : 1);
      const ids = inTree
        ? below(store, type, rootType, idList(rootId), JSON.parse(path ?? "[]"))
        : [...store.ofType(type).keys()];
      const matches = matcher(text);
      const hits: string[] = [];
      for (const id of reached(store, groups, type, ids)) {
        // Hits before the page must be collected too, since only matches count towards `from`. For
        // page 2 of 20 the loop ends at 60 hits and the last 20 are returned; records after that
        // aren't read.
        if (hits.length >= from + Number(limit)) break;
        if (matches(store.get(type, id))) hits.push(id);
      }
      return store.list("search", type, hits.slice(from));
    },
  } satisfies Partial<PlatformHost>;
}

/** Records of a type, any way down from the object that the path names, else from the roots, else all of them. */
function below(store: Store, type: string, rootType: string, rootIds: string[], path: RelationPath): string[] {
  // The first step with an `object_id` replaces the roots as the starting point. Its `object_type`
  // isn't used: `typeOf` looks the type up in the store.
  const inner = path.find((step) => step.object_id)?.object_id;
  if (!inner && rootIds.length === 0) return [...store.ofType(type).keys()];
  const found = new Set<string>();
  const descend = (parentType: string, ids: string[]): void => {
    for (const childType of ["subskill", "module", "workout", "book", "supportdocs", "activity"]) {
      const children = ids.flatMap((id) => store.children(parentType, id, childType));
      // Children of the wanted type are collected and not entered; other types are only passed
      // through. The set absorbs what is reached by two ways. Links between the passed types must
      // not form a circle, or the descent wouldn't end.
      if (childType === type) for (const id of children) found.add(id);
      else if (children.length > 0) descend(childType, children);
    }
  };
  if (inner) descend(typeOf(store, inner), [inner]);
  else descend(rootType, rootIds);
  return [...found];
}

/** Tells whether a record's title or description holds every word of the text. */
function matcher(text: string): (record: string) => boolean {
  // An empty text gives one empty word, which every record contains, so it finds everything.
  const words = text.toLowerCase().split(/\s+/);
  // JSON writes letters and digits as they are, so most records are ruled out without being parsed.
  const plain = (text.match(/[a-z\d]+/gi) ?? []).map((run) => new RegExp(run, "i"));
  return (record) => {
    // This looks at the raw JSON, field names and tags included, so passing it proves nothing yet;
    // the words are checked below.
    if (!plain.every((run) => run.test(record))) return false;
    const { title = "", description = "" } = JSON.parse(record);
    // Tags become spaces so that the words around them don't run together: "one<br>two" is
    // searched as "one two". Title and description form one string, so the words may be spread
    // over both.
    const searched = `${title} ${String(description).replace(/<[^>]*>/g, " ")}`.toLowerCase();
    // Parts of words count as well: "art" also finds "party".
    return words.every((word) => searched.includes(word));
  };
}
