import { once } from "node:events";
import { existsSync, readFileSync, renameSync, writeFileSync } from "node:fs";
import { createServer, type IncomingMessage, type Server, type ServerResponse } from "node:http";
import { fileURLToPath } from "node:url";
import { gzipSync } from "node:zlib";
import type { PortalReply } from "../src/host/exchange";
import { Air } from "./air";
import { createPortal } from "./answer";
import { FILES } from "./catalog";
import type { Shelf } from "./memory";
import { content } from "./route";
import { PACKAGES } from "./routes/packages";
import { faultPage } from "./routes/pages";
import { school } from "./school/school";
import { filesBelow } from "./school-files";

/** The built app, and the school's files, as seen from "dist/server.js". */
const WEB = filesBelow(fileURLToPath(new URL("web/", import.meta.url)));
const SCHOOL_FILES = filesBelow(fileURLToPath(new URL("../portal/school/files/", import.meta.url)));

/** What users have sent lies in this file. A portal that plays faults for tests begins afresh, unless it is given one. */
const DATA =
  process.env.PORTAL_DATA ??
  (process.env.PORTAL_FAULTS ? "" : fileURLToPath(new URL("../portal-data.json", import.meta.url)));

const LONGEST_BODY = 10_000_000;
/** Bytes. Cookies know no port: what packages set, 180 cookies of 4 kB at most, comes with every request of the app. */
const LONGEST_HEADERS = 1_000_000;

/** All that the packages' origin shows: packages, the pages around them, and what those load. */
const FOR_PACKAGES = new RegExp(
  `^(/assets/|${FILES}${PACKAGES}|/(pages\\.css|packageworker\\.js|device/hatch\\.html|pages/corvath-scorm-adapter\\.html)$)`,
);

const port = Number(process.env.PORT ?? 8080);
const packagePort = Number(process.env.PACKAGE_PORT ?? (port && port + 1));
const password = process.env.SCHOOL_PASSWORD ?? "learn2026";
const sample = school(Date.now() / 1000);
/** Where a browser test has stopped the clock, in milliseconds. */
let stoppedAt: number | undefined;
const portal = createPortal({
  school: sample,
  password,
  now: () => stoppedAt ?? Date.now(),
  ...SCHOOL_FILES,
  packageOrigin: (origin) => originOf(packageServer, origin),
  shelf: DATA ? shelfIn(DATA) : undefined,
});

const air = new Air();

const server = serve((request, body, response) => (request.url === "/air/" ? relay : answer)(request, body, response));
/** Packages are other people's scripts. On a port of their own they reach nothing of the app. */
const packageServer = serve((request, body, response) => {
  const origin = `http://${request.headers.host}`;
  const { pathname } = new URL(request.url ?? "/", origin);
  // Packages stand in pages of their own, but the phone's hidden frame only in the phone's.
  const own = pathname === "/device/hatch.html" ? "" : "'self' ";
  response.setHeader("content-security-policy", `frame-ancestors ${own}${originOf(server, origin)}`);
  if (request.url === "/clear-cookies") response.writeHead(204, { "clear-site-data": '"cookies"' }).end();
  else if (FOR_PACKAGES.test(pathname)) answer(request, body, response);
  else response.writeHead(404).end();
});

function serve(reply: typeof answer): Server {
  const limits = { requestTimeout: 8000, connectionsCheckingInterval: 1000, maxHeaderSize: LONGEST_HEADERS };
  return createServer(limits, async (request, response) => {
    try {
      const body = await readBody(request);
      if (body === undefined) response.writeHead(413, { connection: "close" }).end();
      // A browser asks for it with every page that opens in a tab of its own.
      else if (request.url === "/favicon.ico") response.writeHead(204).end();
      else reply(request, body, response);
    } catch (error) {
      // A page that is left breaks off its requests.
      if (request.complete) console.error(error);
      if (response.headersSent) response.destroy();
      else response.writeHead(500).end();
    }
  });
}

/** One of the two servers, under the host name by which a request has come. */
function originOf(listener: Server, asked: string): string {
  const address = listener.address();
  return Object.assign(new URL(asked), { port: typeof address === "object" ? address?.port : "" }).origin;
}

/** What one phone says to another. The portal hears nothing of it. */
function relay(request: IncomingMessage, body: Buffer<ArrayBuffer>, response: ServerResponse): void {
  if (request.method !== "POST" || !request.headers.air) {
    response.writeHead(400).end();
    return;
  }
  const heading = JSON.parse(decodeURIComponent(String(request.headers.air)));
  const hangUp = air.carry({ ...heading, data: body }, ({ data, ...reply }) => {
    const headers = { "content-type": "application/octet-stream", air: encodeURIComponent(JSON.stringify(reply)) };
    response.writeHead(200, headers).end(data);
  });
  if (hangUp) response.on("close", hangUp);
}

function answer(request: IncomingMessage, body: Buffer<ArrayBuffer>, response: ServerResponse): void {
  const address = request.url ?? "/";
  const path = address.split("?")[0] ?? "/";
  // An invitation opens the phone, which hands it to the app.
  const page = path === "/" || path === "/challenge_invite" ? "device/index.html" : path;
  const built = request.method === "GET" || request.method === "HEAD" ? WEB.read(page) : undefined;
  const origin = `http://${request.headers.host}`;
  const packages = originOf(packageServer, origin);
  // SCORM packages end in "unload", which browsers fire only where every page around them asks for it.
  response.setHeader("permissions-policy", `unload=(self "${packages}")`);
  // A window that a package opens outlives it, so it opens as a stranger, which can't reach the next one.
  response.setHeader("cross-origin-opener-policy", "same-origin");
  if (path === "/package-origin") {
    send(request, response, content(packages, "txt"));
    return;
  }
  if (built) {
    // The build puts a digest into the names of assets.
    const caching = path.startsWith("/assets/") ? "public, max-age=31536000, immutable" : "no-cache";
    response.setHeader("cache-control", caching);
    send(request, response, content(built, page));
    return;
  }
  const session = request.headers.authorization?.replace(/^Bearer /, "") ?? "";
  const reply =
    plannedFault(request, session) ??
    plannedChange(request, body) ??
    portal({
      method: request.method === "POST" ? "POST" : "GET",
      address,
      body: body.toString(),
      session,
      origin,
      device: String(request.headers["device-address"] ?? ""),
      numbers: request.headers["post-numbers"]?.toString().split(" "),
      streamAuth: String(request.headers["corvath-auth"] ?? ""),
    });
  response.setHeader("cache-control", "no-store");
  if (reply.status === 0) response.destroy();
  else if (request.headers["portal-envelope"] && typeof reply.data === "string")
    send(request, response, { status: 200, data: JSON.stringify(reply) });
  else if (reply.status >= 400 && request.headers.accept?.includes("text/html"))
    send(request, response, faultPage(reply.status));
  else send(request, response, reply);
}

/**
 * Lets a browser test see the portal fail: with PORTAL_FAULTS set, the request header "portal-fault" names the status to
 * answer with (0: none at all), or "session" to end the session first. The header "portal-time" stops the clock at
 * that time.
 */
function plannedFault(request: IncomingMessage, session: string): PortalReply | undefined {
  const time = process.env.PORTAL_FAULTS && request.headers["portal-time"];
  if (time) stoppedAt = Number(time);
  const fault = process.env.PORTAL_FAULTS && request.headers["portal-fault"];
  if (!fault) return undefined;
  if (fault !== "session") return { status: Number(fault), data: "" };
  portal.endSession(session);
  return undefined;
}

/**
 * Lets a browser test change the school: with PORTAL_FAULTS set, a POST to "/school" names lists of it, each with records
 * to add or with fields to set in those that have the id. Pages of other sites are not heard: browsers name the origin.
 */
function plannedChange({ method, url, headers }: IncomingMessage, body: Buffer): PortalReply | undefined {
  if (!process.env.PORTAL_FAULTS || method !== "POST" || url !== "/school") return undefined;
  if (headers.origin && headers.origin !== `http://${headers.host}`) return undefined;
  portal.change((school) => {
    for (const [name, records] of Object.entries<{ nid: string }[]>(JSON.parse(String(body)))) {
      const list: { nid: string }[] = Reflect.get(school, name);
      for (const record of records) {
        const known = list.find(({ nid }) => nid === record.nid);
        if (known) Object.assign(known, record);
        else list.push(record);
      }
    }
  });
  return { status: 200, data: "[]" };
}

/** Sends a reply, whole or the part that was asked for. */
function send(request: IncomingMessage, response: ServerResponse, reply: PortalReply): void {
  const { status, type = "application/json", location } = reply;
  let data = Buffer.from(reply.data);
  response.setHeader("content-type", type);
  response.setHeader("x-content-type-options", "nosniff");
  if (location) response.setHeader("location", location);

  const isText = /text|json|javascript|svg|mpegurl|subrip/.test(type);
  if (isText && data.length > 1000 && /\bgzip\b/.test(String(request.headers["accept-encoding"]))) {
    data = gzipSync(data);
    response.setHeader("content-encoding", "gzip");
  }
  const range = status === 200 && !isText ? rangeOf(request.headers.range, data.length) : undefined;
  if (!isText) response.setHeader("accept-ranges", "bytes");
  if (range === "outside") {
    response.writeHead(416, { "content-range": `bytes */${data.length}` }).end();
  } else if (range) {
    const [first, last] = range;
    response.writeHead(206, {
      "content-range": `bytes ${first}-${last}/${data.length}`,
      "content-length": last - first + 1,
    });
    response.end(data.subarray(first, last + 1));
  } else {
    response.writeHead(status, { "content-length": data.length }).end(data);
  }
}

/** First and last byte of a range such as "bytes=0-99", "bytes=100-" or "bytes=-100". */
function rangeOf(header: string | undefined, length: number): [number, number] | "outside" | undefined {
  const [, from, to] = /^bytes=(\d*)-(\d*)$/.exec(header ?? "") ?? [];
  if (!from && !to) return undefined;
  const first = from ? Number(from) : Math.max(0, length - Number(to));
  const last = from && to ? Math.min(Number(to), length - 1) : length - 1;
  return first <= last ? [first, last] : "outside";
}

async function readBody(request: IncomingMessage): Promise<Buffer<ArrayBuffer> | undefined> {
  const parts: Buffer[] = [];
  let length = 0;
  for await (const part of request) {
    length += part.length;
    if (length > LONGEST_BODY) return undefined;
    parts.push(part);
  }
  return Buffer.concat(parts);
}

/** A file that is replaced as a whole, so that a crash never leaves half of it. */
function shelfIn(file: string): Shelf {
  return {
    read() {
      try {
        const text = existsSync(file) ? readFileSync(file, "utf8") : "";
        if (text) JSON.parse(text);
        return text || undefined;
      } catch (error) {
        console.error(`${file} can't be read. Mend it, or move it away to begin afresh. (${error})`);
        process.exit(1);
      }
    },
    write(text) {
      writeFileSync(`${file}.new`, text, { mode: 0o600 });
      renameSync(`${file}.new`, file);
    },
  };
}

async function listen(listener: Server, wanted: number): Promise<void> {
  listener.on("error", (error: NodeJS.ErrnoException) => {
    const isTaken = error.code === "EADDRINUSE";
    console.error(isTaken ? `Port ${wanted} is taken. Try another: PORT=8090 npm start` : error.message);
    process.exit(1);
  });
  await once(listener.listen(wanted), "listening");
}

await listen(packageServer, packagePort);
await listen(server, port);
console.log(`Open ${originOf(server, "http://localhost")}`);
const emails = sample.users.map(({ email }) => email).join(", ");
console.log(`Sign in as ${emails}; password: ${process.env.SCHOOL_PASSWORD ? "as set" : password}`);

for (const signal of ["SIGINT", "SIGTERM"] as const) process.once(signal, () => process.exit(0));
