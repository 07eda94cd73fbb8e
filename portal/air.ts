import { randomUUID } from "node:crypto";
import type { AirQuestion, AirReply, AirRequest } from "../src/host/air";

/** Milliseconds for which a poll waits for questions, and a question for its answer. */
const POLL_TIME = 5000;
const ANSWER_TIME = 8000;
/** Milliseconds without a poll after which a hot spot is out of reach. A phone that was only busy comes back. */
const SILENCE = 3000;
/** Milliseconds after which a silent hot spot is forgotten, and a silent member no longer counted. */
const MEMORY = 60_000;

type Respond = (reply: AirReply) => void;

interface HotSpot {
  device: string;
  /** Pass to when it was last used. */
  members: Map<string, number>;
  /** Those that no poll has fetched yet. */
  questions: AirQuestion[];
  askers: Map<string, Respond>;
  /** Ends the poll that waits. */
  endPoll?: () => void;
  polled: number;
}

/** Stands for the air between phones: it passes on questions and answers, knows no school and keeps no file. */
export class Air {
  /** By their secrets. */
  private readonly hotSpots = new Map<string, HotSpot>();

  /** Responds once, now or later. What it returns is to be called when the caller has hung up. */
  carry(request: AirRequest, respond: Respond): (() => void) | undefined {
    const { operation, key = "" } = request;
    for (const [secret, hotSpot] of this.hotSpots) if (silence(hotSpot) > MEMORY) this.close(secret);
    const own = this.hotSpots.get(key);
    if (operation === "ask") this.ask(request, respond);
    else if (operation === "poll" && own) return poll(own, respond);
    else respond(own ? this.forSender(own, request) : this.forAnybody(request));
    return undefined;
  }

  private forSender(own: HotSpot, { operation, key = "", id = "", status = 500, file, data }: AirRequest): AirReply {
    if (operation === "members") return listed([...own.members.values()].filter((seen) => Date.now() - seen < MEMORY));
    if (operation === "answer") own.askers.get(id)?.({ status, file, data });
    else if (operation === "close") this.close(key);
    else return { status: 400 };
    return { status: 200 };
  }

  private forAnybody({ operation, key = "", device = "" }: AirRequest): AirReply {
    switch (operation) {
      case "open":
        return { status: 200, data: this.open(String(device).slice(0, 200)) };
      case "list":
        return listed(this.inReach().map((hotSpot) => hotSpot.device));
      case "join": {
        const pass = randomUUID();
        const members = this.named(device)?.members.set(pass, Date.now());
        return members ? { status: 200, data: pass } : { status: 502 };
      }
      case "leave":
        this.joinedWith(key)?.members.delete(key);
        return { status: 200 };
      default:
        return { status: 403 };
    }
  }

  /** Two hot spots of one name are told apart by a number. */
  private open(name: string): string {
    let device = name;
    for (let count = 2; this.named(device); count++) device = `${name} (${count})`;
    const secret = randomUUID();
    this.hotSpots.set(secret, { device, members: new Map(), questions: [], askers: new Map(), polled: Date.now() });
    return secret;
  }

  private close(secret: string): void {
    const hotSpot = this.hotSpots.get(secret);
    this.hotSpots.delete(secret);
    for (const respond of hotSpot?.askers.values() ?? []) respond({ status: 502 });
    hotSpot?.endPoll?.();
  }

  private ask({ key: pass = "", address, from }: AirRequest, respond: Respond): void {
    const hotSpot = this.joinedWith(pass);
    // A sender that is only busy gets as long to fetch a question as to answer it.
    if (!hotSpot || silence(hotSpot) >= ANSWER_TIME) {
      respond({ status: hotSpot ? 502 : 403 });
      return;
    }
    const id = randomUUID();
    const end: Respond = (reply) => {
      clearTimeout(limit);
      hotSpot.askers.delete(id);
      hotSpot.questions = hotSpot.questions.filter((question) => question.id !== id);
      respond(reply);
    };
    const limit = setTimeout(end, ANSWER_TIME, { status: 504 });
    hotSpot.members.set(pass, Date.now());
    hotSpot.askers.set(id, end);
    hotSpot.questions.push({ id, pass, address: String(address), from: Number(from) || 0 });
    hotSpot.endPoll?.();
  }

  private inReach(): HotSpot[] {
    return [...this.hotSpots.values()].filter((hotSpot) => silence(hotSpot) <= SILENCE);
  }

  private named(device: string): HotSpot | undefined {
    return this.inReach().find((hotSpot) => hotSpot.device === device);
  }

  private joinedWith(pass: string): HotSpot | undefined {
    return [...this.hotSpots.values()].find(({ members }) => members.has(pass));
  }
}

function poll(hotSpot: HotSpot, respond: Respond): () => void {
  const end = (): void => {
    if (hotSpot.endPoll !== end) return;
    clearTimeout(limit);
    hotSpot.endPoll = undefined;
    hotSpot.polled = Date.now();
    respond(listed(hotSpot.questions.splice(0)));
  };
  const limit = setTimeout(end, POLL_TIME);
  hotSpot.endPoll?.();
  hotSpot.endPoll = end;
  if (hotSpot.questions.length > 0) end();
  return end;
}

function silence({ endPoll, polled }: HotSpot): number {
  return endPoll ? 0 : Date.now() - polled;
}

function listed(items: unknown[]): AirReply {
  return { status: 200, data: JSON.stringify(items) };
}
