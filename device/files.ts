import { type Unzipped, unzip } from "fflate";
import type { Table, Tables } from "./tables";

/** Where downloaded files are served, and the name of the phone's folders: a path below it is an address too. */
export const FOLDER = "/phone-files";

/** Keeps bytes for good. Paths are made safe before they get here. */
export interface FileStorage {
  read(path: string): Promise<Blob | undefined>;
  write(path: string, data: Blob): Promise<void>;
  remove(paths: string[]): Promise<void>;
  clear(): Promise<void>;
}

export interface FileEntry {
  /** The items that have asked for the file, each with its version. It goes with the last of them. */
  items: Record<string, string>;
  role: "content" | "poster" | "none";
  size: number;
  /** Media type. */
  type: string;
  /** What was unpacked from it. */
  members: string[];
}

/** Files that scripts read synchronously. */
const READ_AS_TEXT = /\.(quiz|toc)$/;

/**
 * The path without its folder, in one spelling; undefined for whatever lies outside the root, the root itself and the
 * content folders in it. Every path from the app or the portal goes through here.
 */
export function safePath(path: string): string | undefined {
  const parts = decoded(path.startsWith(`${FOLDER}/`) ? path.slice(FOLDER.length) : path)
    .split("/")
    .filter(Boolean);
  const isOutside = parts.some((part) => part === "." || part === ".." || /[\\\0]/.test(part));
  const isFolder = parts.length === 0 || (parts.length === 1 && !parts[0].includes("."));
  return isOutside || isFolder ? undefined : parts.join("/");
}

/** The one address under which a file is kept. */
export function fileAddress(path: string): string {
  return `${FOLDER}/${path.split("/").map(encodeURIComponent).join("/")}`;
}

function decoded(path: string): string {
  try {
    return decodeURIComponent(path);
  } catch {
    return path;
  }
}

/** The phone's files. A package is unpacked on arrival and counts as present under its own path. */
export class Files {
  private readonly entries: Table<FileEntry>;
  private readonly texts: Table<string>;

  constructor(
    tables: Tables,
    private readonly storage: FileStorage,
  ) {
    this.entries = tables.open("kept file");
    this.texts = tables.open("text");
  }

  has(path: string): boolean {
    const safe = safePath(path);
    return safe !== undefined && (this.entries.has(safe) || this.texts.has(safe));
  }

  get(path: string): FileEntry | undefined {
    return this.entries.get(safePath(path) ?? "");
  }

  all(): [path: string, entry: FileEntry][] {
    return [...this.entries];
  }

  /** The file of an item, or its poster. */
  ofItem(nid: string, role: FileEntry["role"]): (FileEntry & { version: string }) | undefined {
    for (const entry of this.entries.values())
      if (entry.role === role && nid in entry.items) return { ...entry, version: entry.items[nid] };
    return undefined;
  }

  async read(path: string): Promise<Blob | undefined> {
    const safe = safePath(path);
    return safe === undefined ? undefined : this.storage.read(safe);
  }

  text(path: string): string {
    return this.texts.get(safePath(path) ?? "") ?? "";
  }

  saveText(path: string, text: string): void {
    const safe = safePath(path);
    if (safe) this.texts.set(safe, text);
  }

  /** Keeps a photo under exactly this name, whatever its format. */
  async keepPhoto(path: string, photo: Blob): Promise<void> {
    await this.storage.write(path, photo);
    this.entries.set(path, { items: {}, role: "none", size: photo.size, type: photo.type, members: [path] });
  }

  /**
   * Keeps a file that has arrived, in place of earlier versions of it. `wanted` tells who still wants it by then;
   * `admit` sees what is about to be written, and may refuse it by throwing.
   */
  async keep(
    path: string,
    data: Blob,
    role: FileEntry["role"],
    wanted: () => FileEntry["items"],
    admit?: (files: Map<string, Blob>) => Promise<void>,
  ): Promise<void> {
    const isPackage = new TextDecoder().decode(await data.slice(0, 2).arrayBuffer()) === "PK";
    const files = isPackage ? await unpacked(path, data) : new Map([[withRightExtension(path, data), data]]);
    await admit?.(files);
    try {
      for (const [name, file] of files) {
        await this.storage.write(name, file);
        if (READ_AS_TEXT.test(name)) this.texts.set(name, await file.text());
      }
    } catch (failure) {
      this.drop([...files.keys()]);
      throw failure;
    }
    const asked = wanted();
    const before = this.entries.get(path);
    const items = { ...before?.items, ...asked };
    const type = [...files.values()][0]?.type ?? "";
    this.entries.set(path, { items, role, size: data.size, type, members: [...files.keys()] });
    this.drop(before?.members ?? []);
    if (role !== "none") for (const nid of Object.keys(asked)) this.release(nid, role, path);
    if (Object.keys(items).length === 0) this.remove(path);
  }

  remove(path: string): void {
    const safe = safePath(path);
    if (!safe) return;
    const entry = this.entries.get(safe);
    this.entries.delete(safe);
    this.drop(entry?.members ?? [safe]);
  }

  /** Deletes the file of an item. */
  removeItem(nid: string): void {
    this.release(nid, "content");
  }

  clear(): void {
    this.entries.clear();
    this.texts.clear();
    void this.storage.clear();
  }

  /** Takes an item off its files, but for the one at `kept`. */
  private release(nid: string, role: FileEntry["role"], kept?: string): void {
    for (const [path, entry] of this.entries) {
      if (path === kept || entry.role !== role || !(nid in entry.items)) continue;
      const { [nid]: _version, ...items } = entry.items;
      if (Object.keys(items).length > 0) this.entries.set(path, { ...entry, items });
      else this.remove(path);
    }
  }

  /** Two versions of a package lie in one folder: what the one that stays has brought is left alone. */
  private drop(members: string[]): void {
    if (members.length === 0) return;
    const inUse = new Set([...this.entries.values()].flatMap((entry) => entry.members));
    const paths = members.filter((path) => !inUse.has(path));
    for (const path of paths) this.texts.delete(path);
    void this.storage.remove(paths);
  }
}

/** What has arrived can't be unpacked. */
export class BrokenPackage extends Error {}

/** Files of a package by their paths beside it. */
async function unpacked(path: string, data: Blob): Promise<Map<string, Blob>> {
  const bytes = new Uint8Array(await data.arrayBuffer());
  const contents = await new Promise<Unzipped>((resolve, reject) =>
    unzip(bytes, (error, files) => (error ? reject(new BrokenPackage(error.message)) : resolve(files))),
  );
  const folder = path.slice(0, path.lastIndexOf("/") + 1);
  const files = new Map<string, Blob>();
  for (const [name, content] of Object.entries(contents)) {
    const member = name.endsWith("/") ? undefined : safePath(folder + name);
    if (member) files.set(member, new Blob([content], { type: mediaType(member) }));
  }
  return files;
}

/** A document may come under the name of a package without being one. */
function withRightExtension(path: string, data: Blob): string {
  return data.type.startsWith("application/pdf") ? path.replace(/\.zip$/, ".pdf") : path;
}

const MEDIA_TYPES: Record<string, string> = {
  css: "text/css",
  gif: "image/gif",
  htm: "text/html",
  html: "text/html",
  jpeg: "image/jpeg",
  jpg: "image/jpeg",
  js: "text/javascript",
  json: "application/json",
  mjs: "text/javascript",
  mp3: "audio/mpeg",
  mp4: "video/mp4",
  pdf: "application/pdf",
  png: "image/png",
  srt: "text/plain",
  svg: "image/svg+xml",
  txt: "text/plain",
  vtt: "text/vtt",
  webp: "image/webp",
  wasm: "application/wasm",
  webm: "video/webm",
  woff2: "font/woff2",
  xml: "text/xml",
};

export function mediaType(path: string): string {
  return MEDIA_TYPES[path.split(".").at(-1)?.toLowerCase() ?? ""] ?? "application/octet-stream";
}
