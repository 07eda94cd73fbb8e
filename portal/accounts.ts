import { createHash, randomBytes, randomUUID, scryptSync, timingSafeEqual } from "node:crypto";
import type { QuizAttempt } from "./attempts";
import type { School, User } from "./school/types";

/** A user as the portal keeps him: what the school says, and what has happened since. */
export interface Account extends User {
  /** Salt and digest of the password. */
  password: string;
  blocked?: boolean;
  results: QuizAttempt[];
  /** Ids that were given to uploaded attempts and contests, by the phone's own ids. */
  uploads: Record<string, string>;
  viewHistory: Record<string, unknown>[];
  notesTaken: Record<string, unknown>[];
  contests: Record<string, Record<string, unknown>>;
  remarks: Record<string, { remark: string; reviewer_uid: string }[]>;
  /** Points that a parent gave, by sub-skill. */
  bonusPoints: Record<string, number>;
  feedback: string[];
  attendance: string[];
  levelRequests: string[];
  passcode?: { code: string; expires: number };
}

/** Who may sign in, and who is signed in. */
export class Accounts {
  readonly all: Account[];
  private readonly sessions = new Map<string, Account>();
  private lastId = 900_000;

  constructor(school: School, password: string) {
    const digest = digestOf(password);
    this.all = school.users.map((user) => account(structuredClone(user), digest));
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

  byId(uid: string): Account | undefined {
    return this.all.find((account) => account.uid === uid);
  }

  add(user: User, password: string): Account {
    const added = account(user, digestOf(password));
    this.all.push(added);
    return added;
  }

  signIn(account: Account): string {
    const session = randomUUID();
    this.sessions.set(session, account);
    return session;
  }

  signedIn(session: string): Account | undefined {
    return this.sessions.get(session);
  }

  /** The session that a signed address belongs to; "" for none. */
  sessionOf(token: string): string {
    return [...this.sessions.keys()].find((session) => md5(session) === token) ?? "";
  }

  signOut(session: string): void {
    this.sessions.delete(session);
  }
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
    feedback: [],
    attendance: [],
    levelRequests: [],
  };
}

/** `hashed`: the phone sent the MD5 digest that it keeps, in place of the password. */
export function isPassword(account: Account, password: unknown, hashed = false): boolean {
  const [salt = "", digest = ""] = account.password.split(":");
  const given = stretch(hashed ? String(password) : md5(String(password)), salt);
  return timingSafeEqual(given, Buffer.from(digest, "hex"));
}

export function digestOf(password: string): string {
  const salt = randomBytes(16).toString("hex");
  return `${salt}:${stretch(md5(password), salt).toString("hex")}`;
}

export function md5(text: string): string {
  return createHash("md5").update(text).digest("hex");
}

/** Cheap enough to sign in at once: the portal answers one request after the other. */
function stretch(text: string, salt: string): Buffer {
  return scryptSync(text, salt, 32, { N: 4096 });
}
