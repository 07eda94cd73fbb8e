import type { PortalReply } from "../src/host/exchange";
import { type Account, type Accounts, tokenFor } from "./accounts";
import { type Catalog, FILES } from "./catalog";
import type { Change } from "./changes";
import { mediaType } from "./media-types";
import type { School } from "./school/types";

/** What all answers are made from. */
export interface Portal {
  school: School;
  catalog: Catalog;
  accounts: Accounts;
  /** What has changed in the school since the portal was started, oldest first. */
  changes: Change[];
  /**
   * The one list or record of this name, for what users share. Changed in place it outlives a restart, as every field of
   * an account does. It holds JSON values only.
   */
  kept<Value extends object>(name: string, first: () => Value): Value;
  /** Now, in milliseconds. */
  now(): number;
  /** Bytes of a file of the school, by its path below "portal/school/files/". */
  read(path: string): Uint8Array | undefined;
  /** The paths of all files in one of its folders, from that folder on. */
  list(folder: string): string[];
  /** The origin on which packages are played, for whoever has reached the portal under this one. */
  packageOrigin(origin: string): string;
}

/** Now, in whole Unix seconds. */
export function secondsNow(portal: Portal): number {
  return Math.floor(portal.now() / 1000);
}

/** One request. */
export interface Call {
  portal: Portal;
  /** Path and query as they were sent. */
  address: string;
  path: string;
  /** A value of the query; "" when absent. */
  query(key: string): string;
  /** The parsed body; empty when there is none. */
  body: Record<string, unknown>;
  session: string;
  /** Who is signed in. */
  account?: Account;
  origin: string;
  streamAuth: string;
  /** The network address of the phone that asks; "" for a browser. */
  device: string;
  /** As the phone has sent them; a browser sends none. */
  numbers: string[];
}

export interface SignedInCall extends Call {
  account: Account;
}

/** Operations by path. */
export type Routes = Record<string, (call: SignedInCall) => PortalReply>;
export type OpenRoutes = Record<string, (call: Call) => PortalReply>;

/** Answers within the caller's own session, else with 403. */
export function withSession(call: Call, route: Routes[string]): PortalReply {
  const { account } = call;
  // A request for somebody else is as good as one without a session, such as one left from the user before.
  const named = [call.query("uid"), call.body.uid].filter(Boolean);
  if (!account || named.some((uid) => String(uid) !== account.uid)) return status(403);
  return route({ ...call, account });
}

export function json(data: unknown, status = 200): PortalReply {
  return { status, data: JSON.stringify(data) };
}

/** A file or a page; `name` is its name, or only the ending of one. */
export function content(data: string | Uint8Array, name: string): PortalReply {
  return { status: 200, data, type: mediaType(name) };
}

export function leadTo(location: string): PortalReply {
  return { status: 302, data: "", location };
}

/** A reply that says everything by its status. */
export function status(code: number): PortalReply {
  return { status: code, data: "[]" };
}

/** One of the portal's addresses in full, with the token that opens it, and nothing else, under the caller's session. */
export function signedAddress({ origin, session }: SignedInCall, address: string, method = "GET"): string {
  const signed = new URL(address, origin);
  signed.searchParams.set("token", tokenFor(session, method, signed));
  return signed.href;
}

/** Puts the portal's address before the school's files: records and markup name them without it. */
export function withAddresses(text: string, origin: string): string {
  return text.replaceAll(FILE_ADDRESS, `$1${origin}${FILES}`);
}

const FILE_ADDRESS = new RegExp(`(["'(])${FILES}`, "g");
