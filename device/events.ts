import type { PendingEvent, ServerReply } from "../src/host/contract";
import { bodyOf } from "./portal";
import type { Table, Tables } from "./tables";

/** The page's `doSetTimeout`. */
export type Receiver = (event: PendingEvent) => void;

interface Surroundings {
  /** The reply to a GET; undefined when none came. */
  ask(url: string): Promise<ServerReply | undefined>;
  /** Undefined while the page takes no events, or is not to get any. */
  receiver(): Receiver | undefined;
}

/**
 * What the app has the phone fetch in the background, once or as a poll. Each reply waits until the app has applied it.
 * The portal answers for one user's groups, so each user has his own, which rest while another is signed in.
 */
export class Events {
  private readonly settings: Table<string>;
  private readonly polls: Table<string>;
  /** Requests that have no answer yet. */
  private readonly requests: Table<{ url: string; name: string }>;
  private readonly pending: Table<PendingEvent>;
  private readonly underWay = new Map<string, Promise<void>>();
  /** Ids of the events that a page has got. A page that is loaded anew has another receiver. */
  private readonly handed = new WeakMap<Receiver, Set<string>>();

  constructor(
    tables: Tables,
    private readonly uid: string,
    private readonly around: Surroundings,
  ) {
    this.settings = tables.open("settings");
    this.polls = tables.open(`poll ${uid}`);
    this.requests = tables.open(`request ${uid}`);
    this.pending = tables.open(`pending event ${uid}`);
  }

  /** A user who is new on the phone finds the content as the one before has left it, and polls on from there. */
  succeed(before: Events): void {
    if (this.polls.size > 0) return;
    for (const [id, url] of before.polls) {
      const ownId = id === `${kindOf(id)}-${before.uid}` ? `${kindOf(id)}-${this.uid}` : id;
      this.polls.set(ownId, url.replace(/(?<=[?&]uid=)[^&]*/, encodeURIComponent(this.uid)));
    }
  }

  /** Asks now, and again with every sync until the portal answers. */
  async request(url: string, name: string): Promise<void> {
    if (!name) return;
    const key = `${name} ${url}`;
    if (!this.underWay.has(key)) this.underWay.set(key, this.fetch(key, url, name));
    await this.underWay.get(key);
  }

  /** Repeats the open requests and asks the polls. Answers whether every poll that was due got through. */
  async fetchAll(): Promise<boolean> {
    // Requests first, also those under way: their replies may be older than what a poll tells.
    for (const [key, { url, name }] of [...this.requests]) if (this.requests.has(key)) await this.request(url, name);
    let isDone = true;
    for (const [id, url] of this.polls) {
      // The app moves its polls on when it has applied a reply. Until then they would bring the same again.
      if ([...this.pending.values()].some(({ name }) => kindOf(name) === kindOf(id))) continue;
      const body = bodyOf(await this.around.ask(url));
      if (!body) isDone = false;
      else if (Object.keys(body).length > 0) this.keep(id, body);
    }
    return isDone;
  }

  /** Gives the page the events that it hasn't had, oldest first. */
  handOver(): void {
    const receiver = this.around.receiver();
    if (!receiver) return;
    const handed = this.handed.get(receiver) ?? new Set();
    this.handed.set(receiver, handed);
    const news = [...this.pending.values()].filter(({ id }) => !handed.has(id));
    for (const event of news.sort((a, b) => Number(a.id) - Number(b.id))) {
      handed.add(event.id);
      receiver(structuredClone(event));
    }
  }

  remove(id: string): void {
    this.pending.delete(id);
  }

  addPoll(id: string, url: string): void {
    this.polls.set(id, url);
  }

  removePoll(id: string): void {
    this.polls.delete(id);
  }

  allPolls(): { id: string; url: string }[] {
    return [...this.polls].map(([id, url]) => ({ id, url }));
  }

  private async fetch(key: string, url: string, name: string): Promise<void> {
    this.requests.set(key, { url, name });
    const reply = await this.around.ask(url);
    this.underWay.delete(key);
    const body = bodyOf(reply);
    const status = Number(reply?.status);
    // 403: the session is over, and the next one may ask.
    if (body || (status >= 400 && status < 500 && status !== 403)) this.requests.delete(key);
    if (body) this.keep(name, body);
  }

  private keep(name: string, event_data: object): void {
    const id = String(Number(this.settings.get("last event") ?? 0) + 1);
    this.settings.set("last event", id);
    this.pending.set(id, { id, name, event_data });
    this.handOver();
  }
}

function kindOf(name: string): string {
  return name.split("-")[0];
}
