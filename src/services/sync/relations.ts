/*
 * Links, unlinks and removes records in the phone's store. The functions for adding and removing
 * relations all end in one loop over parents and children, which passes over ids that name
 * nothing, so callers may hand in a record's lists unchecked.
 */
import { guarded } from "../../core/log";
import { OBJECT_GROUP } from "../../edition/words";
import type { AnyId, Id, Numeric } from "../../host/contract";

/** Records name a missing parent or child by null, "" or "null". */
type MaybeId = AnyId | null | undefined;
type Ids = readonly MaybeId[] | undefined;

/** Every parent gets the child at the same position. */
export function addManyToOneRelation(
  parentType: string,
  parentIds: Ids,
  childType: string,
  childId: MaybeId,
  withPosition = false,
  position: Numeric = "",
): void {
  eachPair("addManyToOneRelation", parentIds, [childId], (parent, child) =>
    Platform.addRelation(parentType, parent, childType, child, withPosition ? position : ""),
  );
}

/** A child's position is its place in the list. */
export function addOneToManyRelation(
  parentType: string,
  parentId: MaybeId,
  childType: string,
  childIds: Ids,
  withPosition = false,
): void {
  // A child that is passed over still counts: "5", null and "8" give the positions 1 and 3.
  eachPair("addOneToManyRelation", [parentId], childIds, (parent, child, position) => {
    // Without a position the argument is left out, whereas addManyToOneRelation passes "".
    if (withPosition) Platform.addRelation(parentType, parent, childType, child, position);
    else Platform.addRelation(parentType, parent, childType, child);
  });
}

export function addManyToManyRelation(parentType: string, parentIds: Ids, childType: string, childIds: Ids): void {
  // The children get no positions here. A missing list of parents links nothing.
  for (const parent of parentIds ?? []) addOneToManyRelation(parentType, parent, childType, childIds);
}

export function removeManyToOneRelation(parentType: string, parentIds: Ids, childType: string, childId: MaybeId): void {
  removeManyToManyRelation(parentType, parentIds, childType, [childId]);
}

export function removeOneToManyRelation(parentType: string, parentId: MaybeId, childType: string, childIds: Ids): void {
  removeManyToManyRelation(parentType, [parentId], childType, childIds);
}

export function removeManyToManyRelation(parentType: string, parentIds: Ids, childType: string, childIds: Ids): void {
  // Two parents and three children make up to six calls.
  eachPair("removeManyToManyRelation", parentIds, childIds, (parent, child) =>
    Platform.removeRelation(parentType, parent, childType, child),
  );
}

/** Unlinks a record from the groups that it has left. In the others it keeps its place. */
export function leaveGroups(type: string, nid: Id, before: string[] = [], now: string[] = []): void {
  // With 1, 2 and 3 before and 2 and 4 now, groups 1 and 3 are unlinked. Group 4 is not linked
  // here, which is left to the saving of the record. A missing new list counts as empty, so the
  // record leaves all its old groups.
  const left = before.filter((group) => !now.includes(group));
  removeManyToOneRelation(OBJECT_GROUP, left, type, nid);
}

/** The parsed record; "" when there is none. */
export function getObjectProperty(type: string, id: Id | null, property: "content"): unknown {
  return guarded("getObjectProperty", () => {
    const text = id === null ? "" : Platform.getObjectProperty(type, id, property);
    // An empty text is given back as it is, because JSON.parse would throw on it.
    return text && JSON.parse(text);
  });
}

export function removeObject(type: string, id: Id): void {
  guarded("removeObject", () => Platform.removeObject(type, id));
}

function eachPair(
  operation: string,
  parentIds: Ids,
  childIds: Ids,
  work: (parent: Id, child: Id, position: number) => void,
): void {
  for (const parent of parentIds ?? []) {
    for (const [index, child] of (childIds ?? []).entries()) {
      // Each pair is guarded by itself, not the loop as a whole. The position is the index plus
      // one, so it begins anew at 1 for the next parent.
      if (isId(parent) && isId(child)) guarded(operation, () => work(parent, child, index + 1));
    }
  }
}

function isId(id: MaybeId): id is Id {
  // The ids are compared one by one instead of tested for truth, so the number 0 counts as an id.
  return id !== undefined && id !== null && id !== "" && id !== "null";
}
