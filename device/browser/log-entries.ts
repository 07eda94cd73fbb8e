import { type Change, Unread } from "../tables";

/** Table, key, value. */
export type Rows = Map<string, Map<string, unknown>>;

/**
 * An entry of the phone's log. Reading costs by the byte and a first screen needs few rows, so a table's many rows go in
 * batches, of which the start reads only the keys.
 */
export type Entry = (Change | Batch)[];

interface Batch {
  table: string;
  keys: string[];
  /** A JSON list, in the order of the keys. */
  values: Blob;
}

/** Rows in a batch: so many are read when one of them is asked for. */
const BATCH_SIZE = 1000;

export function toEntry(changes: Change[]): Entry {
  const entry: Entry = [];
  let run: Change[] = [];
  for (const change of changes) {
    const [table, , value] = change;
    if (value === undefined || table !== run[0]?.[0]) entry.push(...run.splice(0));
    (value === undefined ? entry : run).push(change);
    if (run.length < BATCH_SIZE) continue;
    const values = new Blob([JSON.stringify(run.map((row) => row[2]))]);
    entry.push({ table, keys: run.map(([, key]) => key), values });
    run = [];
  }
  return [...entry, ...run];
}

/** Characters that take a start as long as one more entry. */
const HEAVY = 40_000;

/** How many small entries take a start as long as this one. It leaves batches unread. */
export function costOf(entry: Entry): number {
  let characters = 0;
  for (const part of entry) if (Array.isArray(part) && typeof part[2] === "string") characters += part[2].length;
  return 1 + characters / HEAVY;
}

/** Brings the rows up to date with an entry. Gives the batches that it has left unread. */
export function apply(rows: Rows, entry: Entry): UnreadBatch[] {
  const unread: UnreadBatch[] = [];
  for (const part of entry) {
    const name = Array.isArray(part) ? part[0] : part.table;
    const table = rows.get(name) ?? new Map<string, unknown>();
    rows.set(name, table);
    if (!Array.isArray(part)) {
      const batch = new UnreadBatch(part);
      for (const key of part.keys) table.set(key, batch);
      unread.push(batch);
    } else if (part[2] === undefined) table.delete(part[1]);
    else table.set(part[1], part[2]);
  }
  return unread;
}

/** Takes off the rows those whose values the browser has lost: the next sync brings them anew. */
export async function dropLost(rows: Rows, unread: UnreadBatch[]): Promise<void> {
  const canRead = (batches: UnreadBatch[]): Promise<boolean> =>
    new Blob(batches.map(({ firstByte }) => firstByte)).arrayBuffer().then(
      () => true,
      () => false,
    );
  // One look at all of them takes half the time of many.
  if (await canRead(unread)) return;
  for (const batch of unread) if (!(await canRead([batch]))) batch.dropFrom(rows);
}

class UnreadBatch extends Unread {
  private values?: Map<string, unknown>;

  constructor(private readonly batch: Batch) {
    super();
  }

  override valueAt(key: string): unknown {
    this.values ??= this.parse(readAtOnce(this.batch.values));
    return this.values.get(key);
  }

  get firstByte(): Blob {
    return this.batch.values.slice(0, 1);
  }

  dropFrom(rows: Rows): void {
    const { table, keys } = this.batch;
    console.info(`${keys.length} rows of "${table}" can't be read any more`);
    for (const key of keys) if (rows.get(table)?.get(key) === this) rows.get(table)?.delete(key);
    this.values = new Map();
  }

  async readAhead(): Promise<void> {
    if (this.values) return;
    const text = await this.batch.values.text();
    this.values ??= this.parse(text);
  }

  private parse(text: string): Map<string, unknown> {
    const values: unknown[] = JSON.parse(text);
    return new Map(this.batch.keys.map((key, index) => [key, values[index]]));
  }
}

/** A host call can't wait, and a request is a page's only way to read a blob without waiting. */
function readAtOnce(blob: Blob): string {
  const address = URL.createObjectURL(blob);
  try {
    const request = new XMLHttpRequest();
    request.open("GET", address, false);
    request.send();
    return request.responseText;
  } finally {
    URL.revokeObjectURL(address);
  }
}
