import { files } from "built-files";
import { FOLDER, fileAddress, safePath } from "../files";
import { OFFLINE, SILENT } from "./marks";
import { withRange } from "./ranges";

declare const self: ServiceWorkerGlobalScope;

/** Milliseconds for which a kept page is awaited from the network. */
const PATIENCE = 3000;

const shell = new Set(["/", "/package-origin", ...files]);

// Everything that the app's pages load is kept, so that they open without a network.
self.addEventListener("install", (event) => event.waitUntil(keepShell()));
self.addEventListener("activate", (event) => event.waitUntil(takeOver()));
self.addEventListener("fetch", (event) => {
  const { pathname, origin } = new URL(event.request.url);
  // Other phones are in reach without a network.
  if (origin !== self.location.origin || pathname.startsWith("/air/")) return;
  if (pathname.startsWith(`${FOLDER}/`)) event.respondWith(phoneFile(event.request).then(sandboxed));
  else if (pathname.startsWith("/assets/")) event.respondWith(asset(event.request));
  else event.respondWith(fromNetwork(event.request, shell.has(pathname)));
});

async function keepShell(): Promise<void> {
  const cache = await caches.open("app");
  await cache.addAll([...shell]);
  await self.skipWaiting();
}

async function takeOver(): Promise<void> {
  const cache = await caches.open("app");
  for (const request of await cache.keys()) {
    if (!shell.has(new URL(request.url).pathname)) await cache.delete(request);
  }
  await self.clients.claim();
}

/** Assets have a digest in their names and never change. */
async function asset(request: Request): Promise<Response> {
  const cache = await caches.open("app");
  return (await cache.match(request)) ?? fetch(request);
}

/** Pages come fresh while there is a network. The phone's switch turns it off for everything that the app loads. */
async function fromNetwork(request: Request, isKept: boolean): Promise<Response> {
  const kept = isKept ? await caches.match(request, { cacheName: "app", ignoreSearch: true }) : undefined;
  if (await caches.has(OFFLINE)) return kept ?? Response.error();
  if (!kept) return fetch(request);
  if (await caches.has(SILENT)) return kept;
  const waited = new Promise<undefined>((over) => setTimeout(over, PATIENCE));
  const answered = fetch(request).then(
    (reply) => (reply.status < 400 ? reply : kept),
    () => kept,
  );
  const reply = await Promise.race([answered, waited]);
  if (reply) return reply;
  await caches.open(SILENT);
  new BroadcastChannel(SILENT).postMessage("");
  return kept;
}

/** Downloaded files are other people's: shown as a page, one must not run as the app. */
function sandboxed({ body, status, headers }: Response): Response {
  return new Response(body, { status, headers: [...headers, ["content-security-policy", "sandbox"]] });
}

/** Files are kept under one spelling of their path, however a page has written it. */
async function phoneFile(request: Request): Promise<Response> {
  const path = safePath(new URL(request.url).pathname);
  const found = path && (await caches.match(fileAddress(path), { cacheName: "files" }));
  return found ? withRange(request, found) : new Response("", { status: 404 });
}
