import { md5 } from "js-md5";
import type { AsyncTaskRequest, PlatformHost, ServerReply } from "../src/host/contract";
import type { PortalReply, PortalRequest } from "../src/host/exchange";
import type { Table, Tables } from "./tables";

/** How the phone reaches the portal. Both throw when no reply comes. */
export interface PortalLine {
  /** Base address of the portal, without a trailing "/". */
  readonly domain: string;
  /** Blocks until the reply is there. */
  now(request: PortalRequest): PortalReply;
  later(request: PortalRequest): Promise<PortalReply>;
}

/** Milliseconds between two calls to a portal that has fallen silent. */
const CALL_AGAIN = 3000;
/** Posts without a reply that the phone remembers. */
const MOST_UNANSWERED = 50;

interface Network {
  /** The phone has one. */
  isOn(): boolean;
  /** The portal has fallen silent, or answers again. */
  onChange(): void;
}

/** Requests to the portal under the user's session. The session never leaves the phone. */
export class Portal {
  private readonly settings: Table<string>;
  /** Sessions of users who share the phone and aren't here now, by their ids. */
  private readonly waiting: Table<string>;
  /** Numbers of the posts to which no reply has come, the latest last. */
  private readonly unanswered: Table<true>;
  /** Lasts until the portal answers again. */
  private silence?: Promise<void>;

  constructor(
    private readonly tables: Tables,
    private readonly line: PortalLine,
    private readonly network: Network,
  ) {
    this.settings = tables.open("settings");
    this.waiting = tables.open("waiting session");
    this.unanswered = tables.open("unanswered post");
  }

  /** The phone's network address, by which the portal knows where an attempt was begun. */
  get device(): string {
    if (!this.settings.has("address")) this.settings.set("address", randomAddress());
    return this.settings.get("address") ?? "";
  }

  get domain(): string {
    return this.line.domain;
  }

  /** A network that takes requests and never answers is none: a blocking request would freeze the app. */
  get isInReach(): boolean {
    return this.network.isOn() && !this.silence;
  }

  /** The portal has let a request wait too long. It is out of reach until it answers again. */
  awaitAnswer(): Promise<void> {
    if (this.silence) return this.silence;
    this.silence = this.callUntilAnswered().then(() => {
      this.silence = undefined;
      this.network.onChange();
    });
    this.network.onChange();
    return this.silence;
  }

  /** The app works for this user from now on, under his own session. That of the user before him waits for his return. */
  serve(uid: string): void {
    const session = this.settings.get("session") ?? "";
    if (ownerOf(session) === uid) return;
    if (session) this.waiting.set(ownerOf(session), session);
    this.settings.set("session", this.waiting.get(uid) ?? "");
    this.waiting.delete(uid);
  }

  /** The reply, or undefined when nothing came back. */
  ask(method: "GET" | "POST", url: string, body = ""): ServerReply | undefined {
    const request = this.request(method, url, body);
    if (!request) return undefined;
    // Whoever waits too long may close the app.
    this.tables.write();
    try {
      return this.accept(request, this.line.now(request));
    } catch {
      return undefined;
    }
  }

  async askLater(method: "GET" | "POST", url: string, body = ""): Promise<ServerReply | undefined> {
    const request = this.request(method, url, body);
    if (!request) return undefined;
    try {
      return this.accept(request, await this.line.later(request));
    } catch (error) {
      if (error instanceof DOMException && error.name === "TimeoutError") void this.awaitAnswer();
      return undefined;
    }
  }

  /** The address with a token that opens it and nothing else, for what a browser fetches by itself. */
  sign(url: string, method = "GET"): string {
    const session = this.settings.get("session");
    const address = this.own(url);
    if (!session || !address) return url;
    const { origin, pathname, search, searchParams, hash } = address;
    if (searchParams.has("token")) return url;
    const token = session.replace(/[^.]*$/, md5.hmac(session, `${method} ${pathname}?${searchParams}`));
    return `${origin}${pathname}?token=${token}${search.replace("?", "&")}${hash}`;
  }

  private async callUntilAnswered(): Promise<void> {
    while (!(await this.answers())) await new Promise((later) => setTimeout(later, CALL_AGAIN));
  }

  private async answers(): Promise<boolean> {
    if (!this.network.isOn()) return false;
    const request = { method: "GET", address: "/api/gettime", body: "", session: "", origin: this.domain } as const;
    return this.line.later(request).then(
      ({ status }) => status !== 0,
      () => false,
    );
  }

  private request(method: "GET" | "POST", url: string, body: string): PortalRequest | undefined {
    const address = this.own(url);
    if (!address || !this.isInReach) return undefined;
    const session = this.settings.get("session") ?? "";
    return {
      method,
      address: address.pathname + address.search,
      body,
      session,
      origin: this.domain,
      device: this.device,
      numbers: method === "POST" ? this.numbers() : undefined,
    };
  }

  /** A new number, and those of the posts that the portal may have heard of or may still hear of. */
  private numbers(): string[] {
    const earlier = [...this.unanswered.keys()];
    for (const old of earlier.splice(0, earlier.length - MOST_UNANSWERED)) this.unanswered.delete(old);
    const number = crypto.randomUUID();
    this.unanswered.set(number, true);
    return [number, ...earlier];
  }

  private accept(request: PortalRequest, { status, data, session }: PortalReply): ServerReply | undefined {
    if (status === 0) return undefined;
    // Whoever fails doesn't tell whether it was before the deed or after it.
    if (status < 500 && request.numbers) this.unanswered.delete(request.numbers[0]);
    if (session) this.serve(ownerOf(session));
    // A late reply may end the session that it was asked under, but not a newer one.
    const isCurrent = request.session === (this.settings.get("session") ?? "");
    if (session || (session === "" && isCurrent)) this.settings.set("session", session);
    return { status, data: typeof data === "string" ? data : new TextDecoder().decode(data) };
  }

  /** Only the portal gets requests with a session. */
  private own(url: string): URL | undefined {
    const address = URL.canParse(url, this.domain) ? new URL(url, this.domain) : undefined;
    return address?.origin === new URL(this.domain).origin ? address : undefined;
  }
}

function ownerOf(session: string): string {
  return session.split(".")[0];
}

/** The list or record in a good reply. A status of 200 proves little: a hotspot answers so with its own page. */
export function bodyOf(reply: ServerReply | undefined): object | undefined {
  if (!reply || Number(reply.status) !== 200) return undefined;
  try {
    const body: unknown = JSON.parse(reply.data);
    return typeof body === "object" && body !== null ? body : undefined;
  } catch {
    return undefined;
  }
}

/** A random network address of the kind that no maker gives out. */
function randomAddress(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(5));
  return ["02", ...Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0"))].join(":");
}

interface PortalSurroundings {
  /** Tells one page of the app from the next. */
  openPage(): unknown;
  /** Calls a global function of the app's page by its name, which may be dotted. */
  callPage(name: string, ...args: unknown[]): void;
  showProgress(text: string): void;
  closeProgress(): void;
  /** Text that stands for a picked file in an upload. */
  readFile(path: string): Promise<string>;
}

/** The operations that ask the portal on behalf of the app. */
export function portalOperations(portal: Portal, around: PortalSurroundings) {
  const text = (reply: ServerReply | undefined): string => (reply ? JSON.stringify(reply) : "");

  const run = async ({ url, method, data, callback, showdialog, message }: AsyncTaskRequest): Promise<void> => {
    const asking = around.openPage();
    if (showdialog === "true") around.showProgress(message);
    const body = data.startsWith("file:") ? await around.readFile(data.slice("file:".length)) : data;
    const reply = await portal.askLater(method.toLowerCase() === "post" ? "POST" : "GET", url, body);
    // The next page has handlers of the same names, and may be somebody else's.
    if (around.openPage() !== asking) return;
    if (showdialog === "true") around.closeProgress();
    around.callPage(callback, reply ?? { status: 0, data: "" });
  };

  return {
    makeHttpGetCall: (url) => text(portal.ask("GET", url)),
    makeHttpPostCall: (url, body) => text(portal.ask("POST", url, body)),
    makeAsyncTaskCall: (request) => void run(JSON.parse(request)),
    getAuthenticatedURL: (url, method) => portal.sign(url, method),
    getDeviceMacAddress: () => portal.device,
    getPortalDomain: () => portal.domain,
    getApiDomain: () => portal.domain,
    getStaticServerURL: () => portal.domain,
    getCloudFrontUrl: () => new URL(portal.domain).host,
  } satisfies Partial<PlatformHost>;
}
