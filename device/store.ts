import type { AnyId, Numeric } from "../src/host/contract";
import type { Table, Tables } from "./tables";

/** Child id to position. A child without a position comes last. */
type Children = Map<string, number>;

/** Position of a child that was given none. Finite, so that positions can be subtracted. */
const LAST = Number.MAX_SAFE_INTEGER;

/** Records by type and id, and the ordered relations between them. */
export class Store {
  private readonly records = new Map<string, Table<string>>();
  private readonly relations: Table<Children>;

  constructor(private readonly tables: Tables) {
    for (const name of tables.names("record ")) this.records.set(name.slice("record ".length), tables.open(name));
    this.relations = tables.open("relation", (pairs) => new Map(pairs as [string, number][]));
  }

  get(type: string, id: AnyId): string {
    return this.records.get(type)?.get(String(id)) ?? "";
  }

  has(type: string, id: AnyId): boolean {
    return this.records.get(type)?.has(String(id)) ?? false;
  }

  save(type: string, id: AnyId, text: string): void {
    this.ofType(type).set(String(id), text);
  }

  /** As `save`, for what the portal delivers again and again. */
  renew(type: string, id: AnyId, text: string): void {
    if (this.get(type, id) !== text) this.save(type, id, text);
  }

  remove(type: string, id: AnyId): void {
    this.records.get(type)?.delete(String(id));
  }

  /** The type's records by id, in stored order. */
  ofType(type: string): Table<string> {
    let records = this.records.get(type);
    if (!records) {
      records = this.tables.open<string>(`record ${type}`);
      this.records.set(type, records);
    }
    return records;
  }

  /** Ids of the children that have a record, in order; or those of `among` that are such children. */
  children(parentType: string, parentId: AnyId, childType: string, among?: string[]): string[] {
    const children = this.relations.get(relation(parentType, parentId, childType));
    const records = this.records.get(childType);
    if (!children || !records) return [];
    return (among?.filter((id) => children.has(id)) ?? [...children.keys()]).filter((id) => records.has(id));
  }

  isChild(parentType: string, parentId: AnyId, childType: string, childId: AnyId): boolean {
    return this.childTest(parentType, parentId, childType)(String(childId));
  }

  /** `isChild` for many children of one parent. */
  childTest(parentType: string, parentId: AnyId, childType: string): (childId: string) => boolean {
    const children = this.relations.get(relation(parentType, parentId, childType));
    return (childId) => children?.has(childId) ?? false;
  }

  link(parentType: string, parentId: AnyId, childType: string, childId: AnyId, position?: Numeric): void {
    const key = relation(parentType, parentId, childType);
    const children = this.relations.get(key) ?? new Map<string, number>();
    const place = Number(position) || LAST;
    if (children.has(String(childId)) && place === LAST) return;
    children.set(String(childId), place);
    this.relations.set(key, place === LAST ? children : new Map([...children].sort(([, a], [, b]) => a - b)));
  }

  unlink(parentType: string, parentId: AnyId, childType: string, childId: AnyId): void {
    const key = relation(parentType, parentId, childType);
    const children = this.relations.get(key);
    if (children?.delete(String(childId))) this.relations.set(key, children);
  }

  /** Replaces the whole list of children. */
  setChildren(parentType: string, parentId: AnyId, childType: string, ids: Iterable<string>): void {
    const children = new Map([...ids].map((id, index) => [id, index + 1]));
    const key = relation(parentType, parentId, childType);
    if (children.size > 0) this.relations.set(key, children);
    else this.relations.delete(key);
  }

  /** Types of children that a record has. */
  childTypes(parentType: string, parentId: AnyId): string[] {
    return [...this.records.keys()].filter((type) => this.relations.has(relation(parentType, parentId, type)));
  }

  /** Gives a record another id; its relations follow and keep their places. */
  rename(type: string, from: string, to: string): void {
    if (from === to) return;
    this.ofType(type).rename(from, to);
    for (const [key, children] of [...this.relations]) {
      const [parentType, parentId, childType] = key.split("\t");
      if (childType === type && children.has(from)) this.relations.set(key, renamed(children, from, to));
      if (parentType === type && parentId === from) {
        this.relations.delete(key);
        this.relations.set(relation(type, to, childType), this.relations.get(key) ?? children);
      }
    }
  }

  /** `{"<name>": [...]}` of the records' texts. */
  list(name: string, type: string, ids: Iterable<string>): string {
    const texts: string[] = [];
    for (const id of ids) {
      const text = this.get(type, id);
      if (text) texts.push(text);
    }
    return `{${JSON.stringify(name)}:[${texts.join()}]}`;
  }
}

function relation(parentType: string, parentId: AnyId, childType: string): string {
  return `${parentType}\t${parentId}\t${childType}`;
}

function renamed(children: Children, from: string, to: string): Children {
  const others = [...children].filter(([id]) => id !== to);
  return new Map(others.map(([id, position]) => [id === from ? to : id, position]));
}

/** Whether a record is the user's, or anybody's where no user is named. */
export function isOf({ uid }: { uid: AnyId }, wanted?: string): boolean {
  return wanted === undefined || String(uid) === wanted;
}
