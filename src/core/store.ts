import type { AnyId, Id, RelationFilter } from "../host/contract";
import { readJson } from "./json";
import type { StoreRecords } from "./records";

type StoreType = keyof StoreRecords;

/** Records of one type under the name of that type: `{module: [...]}`. */
export type ListOf<T extends StoreType> = { [Type in T]: StoreRecords[Type][] };

/** The record of a type and id; undefined when none is stored. */
export function storedRecord<T extends StoreType>(type: T, id: AnyId): StoreRecords[T] | undefined {
  const text = Platform.getObjectProperty(type, id, "content");
  return text ? readJson(text) : undefined;
}

/** The same as the portal has sent it: the sync compares it with what comes later. */
export function storedAsSent<T extends StoreType>(type: T, id: Id): StoreRecords[T] | undefined {
  const text = Platform.getObjectProperty(type, id, "content");
  return text ? JSON.parse(text) : undefined;
}

/** All records of a type in stored order; undefined when there is none. */
export function storedRecords<T extends StoreType>(type: T): ListOf<T> | undefined {
  const text = Platform.getObjectsOfType(type);
  return text ? readJson(text) : undefined;
}

/** Stores a record, in place of the one that has this type and id. */
export function saveRecord<T extends StoreType>(type: T, id: AnyId, record: StoreRecords[T]): void {
  Platform.saveObject(type, id, "content", JSON.stringify(record));
}

/** The children of one type in display order; with a group, only those that the group reaches too. */
export function relatedRecords<T extends StoreType>(
  parentType: string,
  parentId: Id,
  childType: T,
  groupId: Id = "",
): ListOf<T> {
  return readJson(
    groupId === ""
      ? Platform.getRelatedObjects(parentType, parentId, childType)
      : Platform.getRelatedObjectsFilter(parentType, parentId, childType, groupFilter(groupId, childType)),
  );
}

/** The filter text that keeps a read to objects which the group reaches; with an id, through that one object. */
export function groupFilter(groupId: Id, type: string, id?: Id): string {
  const filter: RelationFilter = [
    {
      object_type: "group",
      object_id: groupId,
      relation_object_type: type,
      relation_object_id: id,
    },
  ];
  return JSON.stringify(filter);
}
