import type { FileStorage } from "../files";
import type { Change, Storage } from "../tables";

type Row = [order: number, value: unknown];

/**
 * The phone's tables in the browser's database. All changes of a turn go in one transaction that is committed at once:
 * this survives a reload or a crash right afterwards, a queue of single transactions does not.
 */
export async function openStorage(): Promise<Storage> {
  const database = await openDatabase();
  const store = database.transaction("rows").objectStore("rows");
  const [keys, values] = await Promise.all([done(store.getAllKeys()), done<Row[]>(store.getAll())]);

  // Keys come back sorted; each row knows its place.
  const places = new Map<string, number>();
  const rows = new Map<string, Map<string, unknown>>();
  const order = values.map((_, index) => index).sort((a, b) => values[a][0] - values[b][0]);
  for (const index of order) {
    const [place, value] = values[index];
    const full = String(keys[index]);
    const split = full.indexOf("\n");
    const table = full.slice(0, split);
    places.set(full, place);
    if (!rows.has(table)) rows.set(table, new Map());
    rows.get(table)?.set(full.slice(split + 1), value);
  }

  let next = (order.length > 0 ? values[order[order.length - 1]][0] : 0) + 1;
  return {
    rows,
    write(changes: Change[]) {
      const transaction = database.transaction("rows", "readwrite");
      const written = transaction.objectStore("rows");
      for (const [table, key, value] of changes) {
        const full = `${table}\n${key}`;
        if (value === undefined) {
          places.delete(full);
          written.delete(full);
        } else {
          const place = places.get(full) ?? next++;
          places.set(full, place);
          written.put([place, value], full);
        }
      }
      transaction.commit();
    },
  };
}

function openDatabase(): Promise<IDBDatabase> {
  const request = indexedDB.open("phone", 1);
  request.onupgradeneeded = () => request.result.createObjectStore("rows");
  return done(request);
}

function done<Result>(request: IDBRequest<Result>): Promise<Result> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

/** Files in the browser's cache, under the addresses at which the service worker serves them. */
export async function openFileStorage(folder: string): Promise<FileStorage> {
  const cache = await caches.open("files");
  const address = (path: string): string => `${folder}/${path.split("/").map(encodeURIComponent).join("/")}`;
  return {
    read: async (path) => (await cache.match(address(path)))?.blob(),
    write(path, data) {
      const headers = { "content-type": data.type, "content-length": String(data.size) };
      return cache.put(address(path), new Response(data, { headers }));
    },
    async remove(paths) {
      await Promise.all(paths.map((path) => cache.delete(address(path))));
    },
    async clear() {
      await Promise.all((await cache.keys()).map((request) => cache.delete(request)));
    },
  };
}
