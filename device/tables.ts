/** Where the phone keeps its data for good. */
export interface Storage {
  /** What was kept so far: table, key, value. Read once, when the phone starts. */
  readonly rows: ReadonlyMap<string, ReadonlyMap<string, unknown>>;
  /** Keeps the changes of one turn of the event loop. `leavesNoTrace`: what they remove must not be found anywhere. */
  write(changes: Change[], leavesNoTrace: boolean): void;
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

  private write(): void {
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
export class Table<Value> extends Map<string, Value> {
  constructor(
    private readonly tables: Tables,
    rows: ReadonlyMap<string, unknown> = new Map(),
    read = (kept: unknown): Value => kept as Value,
  ) {
    super();
    for (const [key, value] of rows) super.set(key, read(value));
  }

  override set(key: string, value: Value): this {
    this.tables.note(this, key);
    return super.set(key, value);
  }

  override delete(key: string): boolean {
    const deleted = super.delete(key);
    if (deleted) this.tables.note(this, key);
    return deleted;
  }

  override clear(): void {
    for (const key of this.keys()) this.tables.note(this, key);
    super.clear();
  }

  /** Gives a row another key in the same place; a row that has the key already is replaced. */
  rename(from: string, to: string): void {
    const rows = [...this].filter(([key]) => key !== to);
    if (from === to || !this.has(from)) return;
    this.clear();
    for (const [key, value] of rows) this.set(key === from ? to : key, value);
  }
}
