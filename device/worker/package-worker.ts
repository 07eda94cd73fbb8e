import { packageFiles } from "built-files";
import { mediaType } from "../files";
import { HATCH } from "./marks";
import { withRange } from "./ranges";

// The service worker of the packages' origin. A package's files stay with the phone, which hands them in one by one
// through its hidden frame. That frame and the page around SCORM packages are part of this script: a package can write
// whatever else this origin keeps.

declare const self: ServiceWorkerGlobalScope;

/** Milliseconds between two looks for the hidden frame, which may still be loading; and how many there are. */
const PAUSE = 100;
const LOOKS = 50;

self.addEventListener("install", (event) => event.waitUntil(self.skipWaiting()));
self.addEventListener("fetch", (event) => {
  const { pathname, origin, searchParams } = new URL(event.request.url);
  if (origin !== self.location.origin) return;
  const own = packageFiles[pathname];
  if (own !== undefined) {
    const further = pathname === HATCH ? onlyIn(searchParams.get("phone") ?? "") : {};
    event.respondWith(answer(event.request, new Blob([own], { type: mediaType(pathname) }), further));
  } else if (pathname.startsWith("/video/")) event.respondWith(packageFile(event.request, pathname));
});

async function packageFile(request: Request, path: string): Promise<Response> {
  const answers = await Promise.all((await hatches()).map((hatch) => ask(hatch, path)));
  const file = answers.find(Boolean);
  return file ? answer(request, file) : new Response("", { status: 404 });
}

/**
 * Lets the hidden frame stand in the phone's page alone. A window that a package has opened outlives it, and with such a
 * frame it could answer in the phone's place. It may also have written the address: only the phone's port is read of it.
 */
function onlyIn(phone: string): Record<string, string> {
  const { port } = URL.canParse(phone) ? new URL(phone) : self.location;
  const { origin } = Object.assign(new URL(self.location.origin), { port });
  return { "content-security-policy": `frame-ancestors ${origin === self.location.origin ? "'none'" : origin}` };
}

function answer(request: Request, file: Blob, further = {}): Promise<Response> {
  const headers = {
    ...further,
    "content-type": file.type,
    // Many packages write their last values in "unload", which browsers fire only where it is asked for.
    "permissions-policy": "unload=(self)",
    // A window that a package opens outlives it, so it opens as a stranger, which can't reach the next one.
    "cross-origin-opener-policy": "same-origin",
  };
  return withRange(request, new Response(file, { headers }));
}

async function hatches(looks = LOOKS): Promise<Client[]> {
  const pages = await self.clients.matchAll({ includeUncontrolled: true });
  // In a window of its own, the page may be in a package's hands.
  const found = pages.filter(({ url, frameType }) => frameType === "nested" && new URL(url).pathname === HATCH);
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
