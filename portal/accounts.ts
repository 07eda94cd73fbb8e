import { createHash, createHmac, randomUUID, scryptSync, timingSafeEqual } from "node:crypto";
import type { NoteRecord, VideoViewHistoryRecord } from "../src/host/contract";
import type { AboutAttempt } from "../src/host/exchange";
import type { QuizAttempt } from "./attempts";
import type { Memory } from "./memory";
import type { Deed } from "./once";
import type { Submission } from "./school/assignments";
import type { School, User } from "./school/types";

/** What the portal knows of a user: what the school says, and what has happened since. */
export interface Account extends User {
  /** Digest of the password. */
  password: string;
  results: QuizAttempt[];
  /** Ids that were given to uploaded attempts, by the phone's own ids. */
  uploads: Record<string, string>;
  viewHistory: VideoViewHistoryRecord[];
  notesTaken: NoteRecord[];
  /** By the attempt's id and the question's, joined by "_". */
  contests: Record<string, AboutAttempt>;
  /** By the attempt's id. */
  reviews: Record<string, AboutAttempt>;
  remarks: Record<string, { remark: string; reviewer_uid: string }[]>;
  /** Points that a parent gave, by sub-skill. */
  bonusPoints: Record<string, number>;
  /** When tasks were done, in Unix seconds, by their ids. */
  tasksDone: Record<string, number>;
  /** What was handed in, by assignment. */
  submissions: Record<string, Submission>;
  feedback: string[];
  attendance: string[];
  levelRequests: string[];
  deeds: Deed[];
  /** Numbers of reports that a later one has overtaken. */
  overtaken: string[];
  /** Of a sign-in on the firm's page, until the app has shown it. */
  proof?: { digest: string; expires: number };
  passcode?: { code: string; expires: number };
  otp?: { code: string; mobile: string; expires: number };
}

/**
 * Who may sign in, and who is signed in. A session proves itself by a digest made with the user's password digest, so
 * that it outlives a restart of the portal and ends with a new password.
 */
export class Accounts {
  readonly all: Account[] = [];
  private readonly ids: { last: number };
  /** Users who have registered themselves, as they were then. */
  private readonly registered: { user: User; password: string }[];
  /** Names of the sessions that were ended. */
  private readonly ended: string[];

  /** `seconds`: the present time. Ids go on from there, since phones keep those of earlier runs. */
  constructor(
    school: School,
    password: string,
    seconds: number,
    private readonly memory: Memory,
  ) {
    this.ids = memory.kept("ids", () => ({ last: 0 }));
    this.ids.last = Math.max(this.ids.last, seconds);
    this.registered = memory.kept("registered users", () => []);
    this.ended = memory.kept("ended sessions", () => []);
    for (const user of school.users) this.open(user, firstDigest(user.uid, password));
    for (const { user, password: digest } of this.registered) this.open(user, digest);
  }

  /** An id that nothing else has. */
  newId(): string {
    this.ids.last += 1;
    return String(this.ids.last);
  }

  /** Finds a user by address or user name. */
  find(name: unknown): Account | undefined {
    const wanted = String(name ?? "").toLowerCase();
    return this.all.find(({ email, username }) => [email.toLowerCase(), username.toLowerCase()].includes(wanted));
  }

  add(user: User, password: string): Account {
    const digest = digestOf(user.uid, password);
    this.registered.push({ user, password: digest });
    return this.remember(this.open(user, digest));
  }

  /** Gives an account what has happened to it in earlier runs, and keeps what happens from now on. */
  remember(account: Account): Account {
    return this.memory.follow(`account ${account.uid}`, account);
  }

  signIn(account: Account): string {
    return this.sessionNamed(`${account.uid}.${randomUUID()}`);
  }

  signedIn(session: string): Account | undefined {
    const name = nameOf(session);
    const holds = !this.ended.includes(name) && isSame(session, this.sessionNamed(name));
    return holds ? this.ownerOf(name) : undefined;
  }

  /** The session under which exactly this request was signed; "" for none. */
  sessionOf(method: string, address: URL): string {
    const token = address.searchParams.get("token") ?? "";
    const session = this.sessionNamed(nameOf(token));
    return session && isSame(token, tokenFor(session, method, address)) ? session : "";
  }

  signOut(session: string): void {
    this.ended.push(nameOf(session));
  }

  private open(user: User, password: string): Account {
    const opened = account(structuredClone(user), password);
    this.all.push(opened);
    return opened;
  }

  private ownerOf(name: string): Account | undefined {
    return this.all.find(({ uid }) => name.startsWith(`${uid}.`));
  }

  private sessionNamed(name: string): string {
    const owner = this.ownerOf(name);
    return owner ? `${name}.${proof(owner, name)}` : "";
  }
}

/** Sessions and tokens are a name, a dot and a proof. */
function nameOf(text: string): string {
  return text.replace(/\.[^.]*$/, "");
}

/** The token that opens this one request under the session. A player adds "signtype" after the signing. */
export function tokenFor(session: string, method: string, { pathname, searchParams }: URL): string {
  const query = new URLSearchParams([...searchParams].filter(([key]) => key !== "token" && key !== "signtype"));
  return `${nameOf(session)}.${createHmac("md5", session).update(`${method} ${pathname}?${query}`).digest("hex")}`;
}

function proof(account: Account, text: string): string {
  return createHmac("sha256", account.password).update(text).digest("hex");
}

function isSame(one: string, other: string): boolean {
  const [first, second] = [Buffer.from(one), Buffer.from(other)];
  return first.length === second.length && timingSafeEqual(first, second);
}

function account(user: User, password: string): Account {
  return {
    ...user,
    password,
    results: [],
    uploads: {},
    viewHistory: [],
    notesTaken: [],
    contests: {},
    reviews: {},
    remarks: {},
    bonusPoints: {},
    tasksDone: {},
    submissions: {},
    feedback: [],
    attendance: [],
    levelRequests: [],
    deeds: [],
    overtaken: [],
  };
}

export function award(account: Account, points: number): void {
  account.profile.points = String(Number(account.profile.points) + points);
}

/** `hashed`: the phone sent the MD5 digest that it keeps, in place of the password. */
export function isPassword(account: Account, password: unknown, hashed = false): boolean {
  const given = hashed ? String(password) : md5(String(password));
  return isSame(stretch(account.uid, given), account.password);
}

const firstDigests = new Map<string, string>();

/** Digests are slow on purpose, and every test starts a portal with the same users. */
function firstDigest(uid: string, password: string): string {
  const key = `${uid} ${md5(password)}`;
  const digest = firstDigests.get(key) ?? digestOf(uid, password);
  firstDigests.set(key, digest);
  return digest;
}

export function digestOf(uid: string, password: string): string {
  return stretch(uid, md5(password));
}

export function md5(text: string): string {
  return createHash("md5").update(text).digest("hex");
}

/** Cheap enough to sign in at once: the portal answers one request after the other. */
function stretch(uid: string, text: string): string {
  return scryptSync(text, `user ${uid}`, 32, { N: 4096 }).toString("hex");
}
