/** Where the phone keeps its data for good. */
export interface Storage {
  /** What was kept so far: table, key, value or `Unread`. Read once, when the phone starts. */
  readonly rows: ReadonlyMap<string, ReadonlyMap<string, unknown>>;
  /** Keeps the changes of one turn of the event loop. `leavesNoTrace`: what they remove must not be found anywhere. */
  write(changes: Change[], leavesNoTrace: boolean): void;
}

/** Stands for values that the storage reads when the first of them is asked for. */
export abstract class Unread {
  abstract valueAt(key: string): unknown;
}

/** The value is JSON; undefined removes the row. */
export type Change = [table: string, key: string, value?: unknown];

/** Tables in memory that are written behind: what one turn of the event loop changes goes to the storage at once. */
export class Tables {
  private readonly opened = new Map<string, Table<unknown>>();
  private readonly changed = new Map<Table<unknown>, Set<string>>();
  private isWiped = false;

  constructor(private readonly storage: Storage) {}

  /** Names of the tables that begin so. */
  names(start: string): string[] {
    return [...new Set([...this.storage.rows.keys(), ...this.opened.keys()])].filter((name) => name.startsWith(start));
  }

  /** A table whose values are maps names how they are read; they are kept as lists of pairs. */
  open<Value>(name: string, read?: (kept: unknown) => Value): Table<Value> {
    let table = this.opened.get(name);
    if (!table) {
      table = new Table(this, this.storage.rows.get(name), read);
      this.opened.set(name, table);
    }
    return table as Table<Value>;
  }

  /** Empties all tables but these, for good. */
  wipe(kept: string[]): void {
    this.isWiped = true;
    for (const name of this.names("")) if (!kept.includes(name)) this.open(name).clear();
  }

  note(table: Table<unknown>, key: string): void {
    if (this.changed.size === 0) queueMicrotask(() => this.write());
    let keys = this.changed.get(table);
    if (!keys) {
      keys = new Set();
      this.changed.set(table, keys);
    }
    keys.add(key);
  }

  /** Keeps at once what has changed, for what must outlive a phone that is shut down before the turn ends. */
  write(): void {
    if (this.changed.size === 0) return;
    const changes: Change[] = [];
    for (const [name, table] of this.opened) {
      for (const key of this.changed.get(table) ?? []) {
        const value = table.get(key);
        changes.push([name, key, value instanceof Map ? [...value] : value]);
      }
    }
    this.changed.clear();
    this.storage.write(changes, this.isWiped);
    this.isWiped = false;
  }
}

/** A map that is kept. Change a value by setting it again. */
export class Table<Value> {
  private readonly rows = new Map<string, Value | Unread>();

  constructor(
    private readonly tables: Tables,
    kept: ReadonlyMap<string, unknown> = new Map(),
    private readonly read = (value: unknown): Value => value as Value,
  ) {
    kept.forEach((value, key) => {
      this.rows.set(key, value instanceof Unread ? value : read(value));
    });
  }

  get size(): number {
    return this.rows.size;
  }

  has(key: string): boolean {
    return this.rows.has(key);
  }

  get(key: string): Value | undefined {
    const row = this.rows.get(key);
    return row === undefined ? undefined : this.resolve(key, row);
  }

  keys(): Iterable<string> {
    return this.rows.keys();
  }

  *values(): Iterable<Value> {
    for (const [, value] of this) yield value;
  }

  *[Symbol.iterator](): Iterator<[string, Value]> {
    for (const [key, row] of this.rows) yield [key, this.resolve(key, row)];
  }

  set(key: string, value: Value): void {
    this.tables.note(this, key);
    this.rows.set(key, value);
  }

  /** As `set`, but what is there already isn't written again. */
  renew(key: string, value: Value): void {
    if (JSON.stringify(this.get(key)) !== JSON.stringify(value)) this.set(key, value);
  }

  delete(key: string): void {
    if (this.rows.delete(key)) this.tables.note(this, key);
  }

  /** Deletes a row unless it has been set anew since it had this value. */
  deleteIf(key: string, value: Value | undefined): void {
    if (this.get(key) === value) this.delete(key);
  }

  clear(): void {
    for (const key of this.keys()) this.delete(key);
  }

  /** Gives a row another key in the same place; a row that has the key already is replaced. */
  rename(from: string, to: string): void {
    if (from === to || !this.has(from)) return;
    const rows = [...this].filter(([key]) => key !== to);
    this.clear();
    for (const [key, value] of rows) this.set(key === from ? to : key, value);
  }

  private resolve(key: string, row: Value | Unread): Value {
    if (!(row instanceof Unread)) return row;
    const value = this.read(row.valueAt(key));
    this.rows.set(key, value);
    return value;
  }
}
