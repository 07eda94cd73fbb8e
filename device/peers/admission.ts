import { type FileEntry, type Files, safePath } from "../files";
import { isCommonFile } from "./shared-files";

/** For whom a file comes: an item, or "" for the catalog. */
export interface Owner {
  nid: string;
  role: FileEntry["role"];
}

/** The path in the phone's spelling, if another phone may bring a file there for this owner. */
export function admittedPath(named: string, { nid, role }: Owner): string | undefined {
  const path = safePath(named);
  // What is decoded once more further on must stay the same path.
  if (!path || safePath(path) !== path) return undefined;
  if (role === "none") return isCommonFile(path) ? path : undefined;
  const [top, folder] = path.split("/");
  const isId = (name: string): boolean => /^\d+$/.test(name);
  return top === "video" && isId(nid) && (folder === nid || !isId(folder)) ? path : undefined;
}

/**
 * Throws unless all that a file unpacks to may be written. Several items may share a file, so one that another item has
 * is admitted, but only when it changes nothing.
 */
export async function admit(files: Files, path: string, members: Map<string, Blob>, owner: Owner): Promise<void> {
  const refusal = new Error(`${path} is not for another phone to write`);
  if (members.size === 0 || [...members.keys()].some((name) => admittedPath(name, owner) !== name)) throw refusal;
  for (const [place, entry] of files.all()) {
    const [first, ...others] = Object.keys(entry.items);
    if (entry.role === owner.role && first === owner.nid && others.length === 0) continue;
    if (place === path && (entry.role !== owner.role || entry.members.some((name) => !members.has(name))))
      throw refusal;
    for (const name of entry.members) {
      const brought = members.get(name);
      if (brought && !(await isSame(brought, await files.read(name)))) throw refusal;
    }
  }
}

async function isSame(one: Blob, other: Blob | undefined): Promise<boolean> {
  if (one.size !== other?.size) return false;
  const [these, those] = [new Uint8Array(await one.arrayBuffer()), new Uint8Array(await other.arrayBuffer())];
  return these.every((byte, index) => byte === those[index]);
}
