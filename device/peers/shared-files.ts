import { zipSync } from "fflate";
import type { AirQuestion, AirReply } from "../../src/host/air";
import type { PeerContentListEntry, PeerFileListEntry } from "../../src/host/contract";
import { type FileEntry, type Files, safePath } from "../files";

/** Bytes in one answer, which must have arrived within seconds. */
const PIECE = 1024 * 1024;
/** The one rendition that this phone keeps. */
const FORMAT = "480";

/** Pictures of the catalog. Those of users lie among them, and are nobody else's business. */
export function isCommonFile(path: string): boolean {
  return /^(sites|modules)\//.test(path) && !path.startsWith("sites/default/files/users/");
}

/** What a sending phone answers: the files of its items, their posters and the catalog's pictures, and nothing else. */
export class SharedFiles {
  /** Every piece of a package must come from the same zip. */
  private readonly zips = new WeakMap<FileEntry, Promise<Blob>>();

  constructor(private readonly files: Files) {}

  /** Lists come at once, files later. */
  answer({ address, pass, from }: AirQuestion): AirReply | Promise<AirReply> {
    const [path, search] = address.split("?");
    const query = new URLSearchParams(search);
    if (path === "/api/getlistofcontenttodownload")
      return query.get("pass") === pass ? listed(this.contents()) : { status: 403 };
    if (path === "/api/getlistoffilestodownload") return listed(this.filesBelow(query.get("path") ?? ""));
    return this.piece(safePath(path) ?? "", from).catch(() => ({ status: 500 }));
  }

  private contents(): PeerContentListEntry[] {
    return this.files.all().flatMap(([path, entry]) =>
      Object.entries(entry.role === "content" ? entry.items : {}).map(([objectid, youtubeid]) => ({
        objectid,
        youtubeid,
        format: FORMAT,
        content_path: encoded(isPacked(path, entry) ? path : entry.members[0]),
        posterpath: encoded(this.ofItem(objectid, "poster")?.[0] ?? ""),
      })),
    );
  }

  /** A package goes as the one zip that it came as. */
  private filesBelow(folder: string): PeerFileListEntry[] {
    const [, nid] = /^video\/([^/]+)$/.exec(folder) ?? [];
    const own = nid && this.ofItem(nid, "content");
    const paths = own ? [`${folder}/${own[0].split("/").at(-1)}`] : this.commonFiles().map(([path]) => path);
    return paths.filter((path) => path.startsWith(`${folder}/`)).map((path) => ({ localurl: encoded(path) }));
  }

  /** An item's file is asked for under a name made from its id, and lies elsewhere. The reply tells where. */
  private async piece(asked: string, from: number): Promise<AirReply> {
    const [folder, nid, name] = asked.split("/");
    const found =
      folder === "video"
        ? this.ofItem(nid, name === "medium.jpg" ? "poster" : "content")
        : this.commonFiles().find(([path]) => path === asked);
    const file = found && (await this.whole(...found));
    if (!file) return { status: 404 };
    const data = new Uint8Array(await file.slice(from, from + PIECE).arrayBuffer());
    return { status: 200, file: { path: encoded(found[0]), size: file.size, type: file.type }, data };
  }

  private whole(path: string, entry: FileEntry): Promise<Blob | undefined> {
    if (!isPacked(path, entry)) return this.files.read(entry.members[0]);
    const zip = this.zips.get(entry) ?? this.pack(path, entry);
    this.zips.set(entry, zip);
    return zip;
  }

  private async pack(path: string, { members }: FileEntry): Promise<Blob> {
    const contents: Record<string, Uint8Array> = {};
    for (const member of members) {
      const file = await this.files.read(member);
      if (!file) throw new Error(`${member} is gone`);
      contents[member.slice(path.lastIndexOf("/") + 1)] = new Uint8Array(await file.arrayBuffer());
    }
    return new Blob([zipSync(contents, { level: 0 })], { type: "application/zip" });
  }

  private ofItem(nid: string, role: FileEntry["role"]): [string, FileEntry] | undefined {
    return this.files.all().find(([, entry]) => entry.role === role && Object.hasOwn(entry.items, nid));
  }

  /** A photo belongs to no item. */
  private commonFiles(): [string, FileEntry][] {
    return this.files.all().filter(([path, { items }]) => isCommonFile(path) && Object.keys(items).length > 0);
  }
}

/** A document lies beside the name of a package without being one. */
function isPacked(path: string, { members }: FileEntry): boolean {
  return members.length !== 1 || ![path, path.replace(/\.zip$/, ".pdf")].includes(members[0]);
}

function encoded(path: string): string {
  return path.split("/").map(encodeURIComponent).join("/");
}

function listed(entries: object[]): AirReply {
  return { status: 200, data: JSON.stringify(entries) };
}
