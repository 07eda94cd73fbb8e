import type { AirReply } from "../../src/host/air";
import type { DownloadRequest, ServerReply } from "../../src/host/contract";
import { type Files, safePath } from "../files";
import { admit, admittedPath, type Owner } from "./admission";
import { type AirLine, textOf } from "./air-line";

interface VisitSurroundings {
  air: AirLine;
  files: Files;
  /** The version of an item's file that its record names. */
  currentVersion(nid: string): string | undefined;
  /** The item's file is there: the portal's is no longer needed. */
  onArrived(nid: string): void;
  callPage(name: string, reply: Pick<ServerReply, "status">): void;
}

interface Wanted {
  /** Path and query on the sender's server. */
  address: string;
  localurl: string;
  /** None for a picture of the catalog. */
  record?: DownloadRequest;
  callback?: string;
}

const [DONE, REFUSED, MISSING, FAILED] = [200, 403, 404, 500];

/** A receiving phone's time in another's network. Files come one after the other, and are kept only when whole. */
export class Visit {
  private hasLeft = false;
  private queue = Promise.resolve();
  /** Paths and statuses since the last report. */
  private readonly untold = new Map<string, number>();

  constructor(
    readonly pass: string,
    private readonly around: VisitSurroundings,
  ) {}

  /** The reply, or undefined when nothing came back. */
  ask(address: string): ServerReply | undefined {
    const reply = this.around.air.now({ operation: "ask", key: this.pass, address });
    return reply.status === 0 ? undefined : { status: reply.status, data: textOf(reply) };
  }

  /**
   * Of a package's files only the last names a callback, so a report tells the worst status since the one before. Its
   * zip is asked for twice, with its record and as a listed file, and comes once.
   */
  download(wanted: Wanted): void {
    this.queue = this.queue.then(async () => {
      const place = safePath(wanted.localurl) ?? wanted.localurl;
      if (!this.hasLeft && !this.untold.has(place)) this.untold.set(place, await this.copy(wanted).catch(failed));
      if (this.hasLeft || !wanted.callback) return;
      const statuses = [...this.untold.values()];
      const status = statuses.find((each) => each !== DONE && each !== MISSING) ?? Math.max(...statuses);
      this.untold.clear();
      // A page that fails must not stop the queue.
      const { callback } = wanted;
      queueMicrotask(() => this.around.callPage(callback, { status }));
    });
  }

  /** What has not arrived yet is dropped without a report: that would count into the next transfer. */
  leave(): void {
    this.hasLeft = true;
    this.around.air.now({ operation: "leave", key: this.pass });
  }

  private async copy({ address, localurl, record }: Wanted): Promise<number> {
    const { files } = this.around;
    const owner: Owner = { nid: String(record?.objectid ?? ""), role: record?.type ?? "none" };
    const version = String(record?.youtubeid ?? "");
    const asked = admittedPath(localurl, owner);
    if (!asked) return REFUSED;
    // A second try goes on where the first has ended.
    if (record ? this.isUpToDate(owner, version) : files.has(asked)) return DONE;

    const first = await this.piece(address, 0);
    if (first.status !== DONE) return first.status;
    const path = record ? admittedPath(first.file?.path ?? "", owner) : asked;
    if (!path) return REFUSED;
    const whole = await this.rest(address, first);
    await files.keep(
      path,
      whole,
      owner.role,
      () => ({ [owner.nid]: version }),
      async (members) => {
        await admit(files, path, members, owner);
        if (this.hasLeft) throw new Error("The network was left");
      },
    );
    if (owner.role === "content") this.around.onArrived(owner.nid);
    return DONE;
  }

  /** The phone has the file as the sender does, or as its own record asks for it. A picture goes with its content. */
  private isUpToDate({ nid, role }: Owner, version: string): boolean {
    const { files, currentVersion } = this.around;
    const own = files.ofItem(nid, role);
    const content = files.ofItem(nid, "content")?.version;
    return own !== undefined && (own.version === version || (content !== version && content === currentVersion(nid)));
  }

  private async rest(address: string, { file, data = "" }: AirReply): Promise<Blob> {
    let whole = new Blob([data], { type: file?.type });
    while (!this.hasLeft && whole.size < Number(file?.size)) {
      const next = await this.piece(address, whole.size);
      if (next.status !== DONE || !next.data?.length || next.file?.size !== file?.size) break;
      whole = new Blob([whole, next.data], { type: whole.type });
    }
    if (whole.size !== file?.size) throw new Error("The file was cut off");
    return whole;
  }

  private piece(address: string, from: number): Promise<AirReply> {
    return new Promise((then) => this.around.air.send({ operation: "ask", key: this.pass, address, from }, then));
  }
}

function failed(error: unknown): number {
  console.info(`A file from another phone was not kept: ${error}`);
  return FAILED;
}
