import { createHash, createHmac, randomUUID, scryptSync, timingSafeEqual } from "node:crypto";
import type { NoteRecord, VideoViewHistoryRecord } from "../src/host/contract";
import type { QuizAttempt } from "./attempts";
import type { School, User } from "./school/types";

/** What the portal knows of a user: what the school says, and what has happened since. */
export interface Account extends User {
  /** Digest of the password. */
  password: string;
  results: QuizAttempt[];
  /** Ids that were given to uploaded attempts and contests, by the phone's own ids. */
  uploads: Record<string, string>;
  viewHistory: VideoViewHistoryRecord[];
  notesTaken: NoteRecord[];
  contests: Record<string, Record<string, unknown>>;
  remarks: Record<string, { remark: string; reviewer_uid: string }[]>;
  /** Points that a parent gave, by sub-skill. */
  bonusPoints: Record<string, number>;
  /** When tasks were done, in Unix seconds, by their ids. */
  tasksDone: Record<string, number>;
  feedback: string[];
  attendance: string[];
  levelRequests: string[];
  passcode?: { code: string; expires: number };
}

/**
 * Who may sign in, and who is signed in. A session proves itself by a digest made with the user's password digest, so
 * that it outlives a restart of the portal and ends with a new password.
 */
export class Accounts {
  readonly all: Account[];
  /** Sessions by the token that signs addresses for them. */
  private readonly tokens = new Map<string, string>();
  private readonly ended = new Set<string>();

  constructor(
    school: School,
    password: string,
    /** Later than the last id of an earlier run, since phones keep those. */
    private lastId: number,
  ) {
    this.all = school.users.map((user) => account(structuredClone(user), digestOf(user.uid, password)));
  }

  /** An id that nothing else has. */
  newId(): string {
    this.lastId += 1;
    return String(this.lastId);
  }

  /** Finds a user by address or user name. */
  find(name: unknown): Account | undefined {
    const wanted = String(name ?? "").toLowerCase();
    return this.all.find(({ email, username }) => [email.toLowerCase(), username.toLowerCase()].includes(wanted));
  }

  add(user: User, password: string): Account {
    const added = account(user, digestOf(user.uid, password));
    this.all.push(added);
    return added;
  }

  signIn(account: Account): string {
    const start = `${account.uid}.${randomUUID()}`;
    return `${start}.${proof(account, start)}`;
  }

  signedIn(session: string): Account | undefined {
    const [uid, random, given] = session.split(".");
    const account = this.all.find((candidate) => candidate.uid === uid);
    if (!account || this.ended.has(session) || !isSame(given ?? "", proof(account, `${uid}.${random}`)))
      return undefined;
    this.tokens.set(md5(session), session);
    return account;
  }

  /** The session that a signed address belongs to; "" for none. */
  sessionOf(token: string): string {
    return this.tokens.get(token) ?? "";
  }

  signOut(session: string): void {
    this.ended.add(session);
  }
}

function proof(account: Account, text: string): string {
  return createHmac("sha256", account.password).update(text).digest("hex");
}

function isSame(one: string, other: string): boolean {
  return one.length === other.length && timingSafeEqual(Buffer.from(one), Buffer.from(other));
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
    remarks: {},
    bonusPoints: {},
    tasksDone: {},
    feedback: [],
    attendance: [],
    levelRequests: [],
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
