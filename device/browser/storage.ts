import { type FileStorage, fileAddress } from "../files";
import { type Change, type Storage, Unread } from "../tables";
import { apply, costOf, dropLost, type Entry, type Rows, toEntry } from "./log-entries";

/** Entries after which the log is written anew, or fewer that are long. */
const LONGEST_LOG = 500;
/** Key of changes that a reload has cut off. */
const LATE = "phone's last changes";
/** Key of the mark that a reset is among them. */
const LATE_RESET = "phone's last reset";
/** Milliseconds before changes that found no room are written again. */
const TRY_AGAIN = 5000;

const FULL = "The phone's storage is full. Your latest work can't be kept until you make room.";
const CLOSED = "Your latest work can't be kept at the moment. Please leave the app open.";

/**
 * The phone's tables as a log in the browser's database: what one turn of the event loop changes is one entry, written
 * in a transaction that is committed at once. This survives a reload or a crash right afterwards, as a queue of single
 * rows does not, and few large entries are read many times faster than many small ones. `tell` says why news could not be
 * written; they stay in memory and go with the next ones. `readAhead` brings into memory what nobody has asked for yet.
 */
export async function openStorage(tell: (text: string) => void): Promise<Storage & { readAhead(): Promise<void> }> {
  let database = await openDatabase();
  const entries = await done<Entry[]>(database.transaction("log").objectStore("log").getAll());
  const rows: Rows = new Map();
  const unread = entries.flatMap((entry) => apply(rows, entry));
  await dropLost(rows, unread);
  const readAhead = async (): Promise<void> => {
    for (const batch of unread) await batch.readAhead();
    unread.length = 0;
  };

  let length = entries.slice(1).reduce((sum, entry) => sum + costOf(entry), 1);
  const unfinished = new Set<{ changes: Change[]; wipes: boolean; isRetry: boolean }>();
  let failed: Change[] = [];
  /** The log holds rows that must leave no trace, or lacks some. */
  let isStale = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const write = (news: Change[], leavesNoTrace = false): void => {
    apply(rows, news);
    const changes = [...failed.map((change) => asNow(rows, change)), ...news];
    const wipes = leavesNoTrace || isStale;
    // A new log needs every value, and a page that is being left can't read any.
    const isAnew = wipes || (length >= LONGEST_LOG && unread.length === 0);
    const begun = { changes, wipes, isRetry: failed.length > 0 };
    [failed, isStale] = [[], false];
    clearTimeout(timer);

    const putOff = (): void => {
      unfinished.delete(begun);
      failed = failed.concat(changes);
      isStale ||= wipes;
      clearTimeout(timer);
      timer = setTimeout(() => write([]), TRY_AGAIN);
    };
    const entry = toEntry(isAnew ? snapshot(rows) : changes);
    const transaction = begin(database);
    if (!transaction) {
      putOff();
      return;
    }
    const log = transaction.objectStore("log");
    if (isAnew) log.clear();
    log.add(entry);
    transaction.commit();
    length = isAnew ? 1 : length + costOf(entry);
    unfinished.add(begun);
    transaction.oncomplete = () => {
      unfinished.delete(begun);
      if (unfinished.size + failed.length === 0) forgetCopy();
    };
    transaction.onabort = () => {
      putOff();
      if (news.length > 0) tell(FULL);
    };
  };

  /** The browser closes a database that it clears or can't use. What the log held may be gone. */
  const onClose = () => setTimeout(reopen, TRY_AGAIN);
  const reopen = async (): Promise<void> => {
    try {
      await readAhead();
      database = await openDatabase();
      database.onclose = onClose;
      isStale = true;
      write([]);
    } catch {
      tell(CLOSED);
      onClose();
    }
  };
  database.onclose = onClose;

  // A reload drops what still waits behind a large entry or for room. It goes through the page's small, synchronous storage.
  failed = JSON.parse(localStorage.getItem(LATE) ?? "[]");
  apply(rows, failed);
  isStale = localStorage.getItem(LATE_RESET) !== null;
  if (isStale || failed.length > 0) write([]);
  window.addEventListener("pagehide", () => {
    if (isStale || [...unfinished].some(({ wipes }) => wipes)) localStorage.setItem(LATE_RESET, "");
    // What is being written now survives, unless it finds no room once more.
    const waiting = [...unfinished].filter(({ isRetry }, at) => isRetry || at > 0);
    // JSON knows no undefined: the change that removes a row ends before its value.
    const changes = [...failed, ...waiting.flatMap((begun) => begun.changes)].map((change) =>
      asNow(rows, change).filter((part) => part !== undefined),
    );
    if (changes.length > 0) localStorage.setItem(LATE, JSON.stringify(changes));
  });
  return { rows, write, readAhead };
}

/** The copy has done its work when nothing waits any more. */
function forgetCopy(): void {
  localStorage.removeItem(LATE);
  localStorage.removeItem(LATE_RESET);
}

/** Undefined when the browser has closed the database. */
function begin(database: IDBDatabase): IDBTransaction | undefined {
  try {
    return database.transaction("log", "readwrite");
  } catch {
    return undefined;
  }
}

function snapshot(rows: Rows): Change[] {
  return [...rows].flatMap(([table, values]) => [...values.keys()].map((key) => asNow(rows, [table, key])));
}

/** A row that could not be written may have been changed, and written, since. */
function asNow(rows: Rows, [table, key]: Change): Change {
  const value = rows.get(table)?.get(key);
  return [table, key, value instanceof Unread ? value.valueAt(key) : value];
}

function openDatabase(): Promise<IDBDatabase> {
  const request = indexedDB.open("phone", 1);
  request.onupgradeneeded = () => request.result.createObjectStore("log", { autoIncrement: true });
  return done(request);
}

function done<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

/** Files in the browser's cache, under the addresses at which the service worker serves them. */
export async function openFileStorage(): Promise<FileStorage> {
  const cache = await caches.open("files");
  const served = whenServed();
  return {
    read: async (path) => (await cache.match(fileAddress(path)))?.blob(),
    async write(path, data) {
      await served;
      const headers = { "content-type": data.type, "content-length": String(data.size) };
      return cache.put(fileAddress(path), new Response(data, { headers }));
    },
    async remove(paths) {
      await Promise.all(paths.map((path) => cache.delete(fileAddress(path))));
    },
    async clear() {
      await Promise.all((await cache.keys()).map((request) => cache.delete(request)));
    },
  };
}

/** Milliseconds after which a service worker is given up, unless it is still fetching the app's files. */
const WORKER_LIMIT = 30_000;

/** On a first visit nothing serves stored files until the service worker is there: the app must not find one before. */
async function whenServed(): Promise<void> {
  const workers = navigator.serviceWorker;
  if (!workers || workers.controller) return;
  const takenOver = new Promise<unknown>((done) => {
    workers.addEventListener("controllerchange", done);
    const giveUp = async (): Promise<void> => {
      if ((await workers.getRegistration())?.installing) setTimeout(giveUp, WORKER_LIMIT);
      else done(undefined);
    };
    setTimeout(giveUp, WORKER_LIMIT);
  });
  if ((await workers.getRegistration())?.active?.state !== "activated") await takenOver;
}
