import type { DownloadCounter, DownloadRequest } from "../src/host/contract";
import { BrokenPackage, type FileEntry, type FileStorage, type Files, safePath } from "./files";
import type { Table, Tables } from "./tables";

/** An item's wish for a file. Several items may share one. */
interface Order {
  nid: string;
  version: string;
  message: string;
  onComplete: string;
  /** Keys of the counters that it belongs to. */
  counters: string[];
}

/** A file on its way. What has arrived is kept piece by piece, so that it goes on from there. */
interface Download {
  orders: Order[];
  role: FileEntry["role"];
  url: string;
  /** How often it has arrived broken. */
  faults: number;
  isPaused: boolean;
  pieces: number;
  /** Bytes. */
  done: number;
  /** Bytes; 0 until the first reply. */
  total: number;
  /** Media type. */
  type: string;
}

/** A skill in its group, or a sub-skill. */
type Counted = Pick<DownloadCounter, "categoryid" | "groupid" | "courseid">;

interface Surroundings {
  files: Files;
  /** Keeps the pieces. */
  storage: FileStorage;
  isOnline(): boolean;
  /** Contents that download at the same time. */
  most: number;
  /** Asks for the file from this byte on. */
  fetch(url: string, from: number, signal: AbortSignal): Promise<Response>;
  toast(text: string): void;
  callPage(name: string): void;
}

/** A piece is kept when it has this many bytes or milliseconds, so that little is lost with a slow network. */
const PIECE = 256 * 1024;
const PIECE_TIME = 1000;
const MOST_PICTURES = 4;
/** Milliseconds before a failed download is tried again. */
const REST = 5000;
/** A package that arrives broken so often is broken at the portal. */
const MOST_FAULTS = 3;

const NOTHING_YET = { pieces: 0, done: 0, total: 0, type: "" };

const FAILED = "Download failed. Please try again later.";
const REFUSED = "This file can't be downloaded.";
const NO_ROOM = "Download failed: the phone's storage is full.";

/** The download queue. It goes on after a restart and after a lost network. */
export class Downloads {
  private readonly queue: Table<Download>;
  private readonly counters: Table<DownloadCounter>;
  private readonly running = new Map<string, AbortController>();
  private readonly resting = new Set<string>();
  /** Pictures that the portal doesn't have: lists ask for them at every drawing. */
  private readonly missing = new Set<string>();

  constructor(
    tables: Tables,
    private readonly around: Surroundings,
  ) {
    this.queue = tables.open("queued file");
    this.counters = tables.open("counter");
  }

  add(request: DownloadRequest): void {
    const path = safePath(request.localurl ?? "");
    const role = request.type ?? "none";
    const [nid, version] = [String(request.objectid), String(request.youtubeid ?? "")];
    if (!path || this.missing.has(path)) return;
    const earlier = this.queue.get(path)?.orders.find((order) => order.nid === nid);
    if (earlier?.version === version) return;
    if (earlier) this.withdraw(path, nid);
    const counters = role === "content" ? this.count(request) : [];
    const order = { nid, version, message: request.message, onComplete: request.onComplete ?? "", counters };
    const download = this.queue.get(path) ?? { ...NOTHING_YET, orders: [], role, url: request.serverurl, faults: 0 };
    this.queue.set(path, { ...download, orders: [...download.orders, order], isPaused: false });
    this.start();
  }

  /** Starts what may run now. */
  start(): void {
    if (!this.around.isOnline()) return;
    const isContent = (path: string): boolean => this.queue.get(path)?.role === "content";
    for (const [path, { isPaused }] of this.queue) {
      const alike = [...this.running.keys()].filter((other) => isContent(other) === isContent(path));
      const isFull = alike.length >= (isContent(path) ? this.around.most : MOST_PICTURES);
      if (!isPaused && !isFull && !this.running.has(path) && !this.resting.has(path)) void this.run(path);
    }
  }

  /** Tries again at once what has failed, after the network or the user has come back. */
  wake(): void {
    this.resting.clear();
    this.start();
  }

  /** Holds everything until the next start. */
  stop(): void {
    for (const abort of this.running.values()) abort.abort();
  }

  pause(nid: string): void {
    for (const [path, download] of this.ofItem(nid)) {
      this.queue.set(path, { ...download, isPaused: true });
      this.running.get(path)?.abort();
    }
  }

  resume(nid: string): void {
    for (const [path, download] of this.ofItem(nid)) this.queue.set(path, { ...download, isPaused: false });
    this.wake();
  }

  cancel(nid: string): void {
    for (const [path] of this.ofItem(nid)) this.withdraw(path, nid);
  }

  clear(): void {
    for (const path of [...this.queue.keys()]) this.withdraw(path);
    this.counters.clear();
  }

  at(path: string): Download | undefined {
    return this.queue.get(safePath(path) ?? "");
  }

  /** The item's own file on its way. */
  item(nid: string): Download | undefined {
    return this.ofItem(nid)[0]?.[1];
  }

  isRunning(path: string): boolean {
    return this.running.has(safePath(path) ?? "");
  }

  /** Opens the counter of a skill or sub-skill whose files are about to be queued. */
  openCounter(about: Counted): void {
    const key = counterKey(about);
    if (!isOpen(this.counters.get(key))) {
      this.counters.set(key, { ...about, totalfileAdded: 0, totalfiledownloaded: 0 });
    }
  }

  counter(about: Counted): DownloadCounter | undefined {
    return this.counters.get(counterKey(about));
  }

  allCounters(): DownloadCounter[] {
    return [...this.counters.values()];
  }

  private ofItem(nid: string): [string, Download][] {
    return [...this.queue].filter(
      ([, { role, orders }]) => role === "content" && orders.some((order) => order.nid === nid),
    );
  }

  /** Counts a file where a counter is open. */
  private count({ categoryid, groupid, courseid }: DownloadRequest): string[] {
    const keys = [counterKey({ categoryid, groupid }), counterKey({ courseid })];
    const open = keys.filter((key) => isOpen(this.counters.get(key)));
    for (const key of open) this.addTo(key, "totalfileAdded", 1);
    return open;
  }

  private addTo(key: string, field: "totalfileAdded" | "totalfiledownloaded", change: number): void {
    const counter = this.counters.get(key);
    if (counter) this.counters.set(key, { ...counter, [field]: counter[field] + change });
  }

  /** The download goes with the last item that wants it. Without `nid` none does any more. */
  private withdraw(path: string, nid?: string): void {
    const download = this.queue.get(path);
    if (!download) return;
    const orders = download.orders.filter((order) => nid !== undefined && order.nid !== nid);
    const gone = download.orders.filter((order) => !orders.includes(order));
    for (const key of gone.flatMap(({ counters }) => counters)) this.addTo(key, "totalfileAdded", -1);
    if (orders.length > 0) {
      this.queue.set(path, { ...download, orders });
      return;
    }
    this.running.get(path)?.abort();
    void this.startOver(path);
    this.queue.delete(path);
  }

  private async run(path: string): Promise<void> {
    const abort = new AbortController();
    this.running.set(path, abort);
    try {
      const { done, total } = this.current(path, abort.signal);
      if (total === 0 || done < total) await this.receive(path, abort.signal);
      await this.finish(path, abort.signal);
    } catch (error) {
      if (!abort.signal.aborted) this.failed(path, error);
    }
    this.running.delete(path);
    this.start();
  }

  /** Brings the rest of the file. */
  private async receive(path: string, signal: AbortSignal): Promise<void> {
    const { url, done } = this.current(path, signal);
    const response = await this.around.fetch(url, done, signal);
    const { status, headers, body } = response;
    // 403: the session is over, 416: the file has become shorter. Both can be mended by another try.
    if (status >= 400 && status < 500 && status !== 403 && status !== 416) throw new Refusal(REFUSED);
    const type = headers.get("content-type") ?? "";
    // A hotspot's or a proxy's own page, in place of the file.
    if (response.ok && type.startsWith("text/html") && !/\.html?$/.test(path)) throw new Refusal(FAILED);
    if (status === 200 || status === 416) await this.startOver(path);
    if (!response.ok || !body) throw new Error(`The portal answered ${status}`);
    const total = (status === 206 ? done : 0) + Number(headers.get("content-length"));
    this.queue.set(path, { ...this.current(path, signal), total, type });

    const reader = body.getReader();
    let piece: Uint8Array<ArrayBuffer>[] = [];
    let size = 0;
    let begun = Date.now();
    const keep = async (): Promise<void> => {
      const { pieces } = this.current(path, signal);
      await this.around.storage.write(pieceNames(path, pieces + 1)[pieces], new Blob(piece));
      const now = this.current(path, signal);
      this.queue.set(path, { ...now, pieces: pieces + 1, done: now.done + size });
      piece = [];
      size = 0;
      begun = Date.now();
    };
    for (let part = await reader.read(); !part.done; part = await reader.read()) {
      piece.push(part.value);
      size += part.value.length;
      if (size >= PIECE || Date.now() - begun >= PIECE_TIME) await keep();
    }
    if (size > 0) await keep();
    if (this.current(path, signal).done < total) throw new Error("The file was cut off");
  }

  private async finish(path: string, signal: AbortSignal): Promise<void> {
    const download = this.current(path, signal);
    const { role, type } = download;
    const names = pieceNames(path, download.pieces);
    const pieces = await Promise.all(names.map((name) => this.around.storage.read(name)));
    const file = new Blob(
      pieces.flatMap((piece) => piece ?? []),
      { type },
    );
    if (file.size !== download.done) {
      await this.startOver(path);
      throw new Error("A piece is gone");
    }
    this.current(path, signal);
    await this.around.files.keep(path, file, role, () => {
      const orders = signal.aborted ? [] : this.current(path, signal).orders;
      return Object.fromEntries(orders.map(({ nid, version }) => [nid, version]));
    });
    const { orders } = this.current(path, signal);
    this.queue.delete(path);
    for (const { counters, message, onComplete } of orders) {
      for (const key of counters) this.addTo(key, "totalfiledownloaded", 1);
      if (message) this.around.toast(message);
      if (onComplete) this.around.callPage(onComplete);
    }
    await this.around.storage.remove(names);
  }

  private async startOver(path: string): Promise<void> {
    const download = this.queue.get(path);
    if (!download) return;
    this.queue.set(path, { ...download, ...NOTHING_YET });
    await this.around.storage.remove(pieceNames(path, download.pieces));
  }

  /** Tries again later, or gives up where that can't help. */
  private failed(path: string, error: unknown): void {
    const download = this.queue.get(path);
    if (!download) return;
    const isFull = error instanceof DOMException && error.name === "QuotaExceededError";
    const faults = download.faults + (error instanceof BrokenPackage ? 1 : 0);
    if (isFull || error instanceof Refusal || faults >= MOST_FAULTS) {
      this.withdraw(path);
      if (download.role === "content")
        this.around.toast(isFull ? NO_ROOM : error instanceof Refusal ? error.message : FAILED);
      else this.missing.add(path);
      return;
    }
    this.queue.set(path, { ...download, faults });
    if (error instanceof BrokenPackage) void this.startOver(path);
    this.rest(path);
  }

  private rest(path: string): void {
    this.resting.add(path);
    setTimeout(() => {
      this.resting.delete(path);
      this.start();
    }, REST);
  }

  /** The download as it stands, unless it was paused or cancelled meanwhile. */
  private current(path: string, signal: AbortSignal): Download {
    signal.throwIfAborted();
    const download = this.queue.get(path);
    if (!download) throw new Error("The download was cancelled");
    return download;
  }
}

/** What the portal has no file for, or not for this user. The message is for him. */
class Refusal extends Error {}

function pieceNames(path: string, count: number): string[] {
  return Array.from({ length: count }, (_, index) => `${path}/piece ${index}`);
}

function counterKey({ categoryid, groupid, courseid }: Counted): string {
  return categoryid ? `skill ${groupid ?? ""} ${categoryid}` : `subskill ${courseid ?? ""}`;
}

function isOpen(counter: DownloadCounter | undefined): boolean {
  return !!counter && (counter.totalfileAdded === 0 || counter.totalfiledownloaded < counter.totalfileAdded);
}
