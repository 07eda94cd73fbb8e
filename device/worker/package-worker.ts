import { packageFiles } from "built-files";
import { HATCH } from "./marks";
import { withRange } from "./ranges";

// The service worker of the packages' origin. It keeps only its own two pages. A package's files stay with the phone,
// which hands them in one by one through its hidden frame.

declare const self: ServiceWorkerGlobalScope;

/** Milliseconds between two looks for the hidden frame, which may still be loading; and how many there are. */
const PAUSE = 100;
const LOOKS = 50;

self.addEventListener("install", (event) => event.waitUntil(keepPages()));
self.addEventListener("fetch", (event) => {
  const { pathname, origin } = new URL(event.request.url);
  if (origin !== self.location.origin) return;
  if (pathname.startsWith("/video/")) event.respondWith(packageFile(event.request, pathname));
  else if (packageFiles.includes(pathname)) event.respondWith(keptPage(event.request));
});

async function keepPages(): Promise<void> {
  await caches.delete("pages");
  await (await caches.open("pages")).addAll(packageFiles);
  await self.skipWaiting();
}

async function keptPage(request: Request): Promise<Response> {
  return (await caches.match(request, { ignoreSearch: true })) ?? fetch(request);
}

async function packageFile(request: Request, path: string): Promise<Response> {
  const answers = await Promise.all((await hatches()).map((hatch) => ask(hatch, path)));
  const file = answers.find(Boolean);
  if (!file) return new Response("", { status: 404 });
  // Many packages write their last values in "unload", which browsers fire only where it is asked for.
  const headers = { "content-type": file.type, "permissions-policy": "unload=(self)" };
  return withRange(request, new Response(file, { headers }));
}

async function hatches(looks = LOOKS): Promise<Client[]> {
  const pages = await self.clients.matchAll({ includeUncontrolled: true });
  const found = pages.filter(({ url }) => new URL(url).pathname === HATCH);
  if (found.length > 0 || looks === 0) return found;
  await new Promise((over) => setTimeout(over, PAUSE));
  return hatches(looks - 1);
}

function ask(hatch: Client, path: string): Promise<Blob | undefined> {
  const { port1, port2 } = new MessageChannel();
  hatch.postMessage(path, [port2]);
  return new Promise((answered) => {
    port1.onmessage = ({ data }) => answered(data);
  });
}
