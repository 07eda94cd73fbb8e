import { files } from "built-files";

declare const self: ServiceWorkerGlobalScope;

// Everything that the app's pages load is kept, so that they open without a network.
self.addEventListener("install", (event) =>
  event.waitUntil(caches.open("app").then((cache) => cache.addAll(["/", ...files]))),
);

self.addEventListener("activate", (event) => event.waitUntil(self.clients.claim()));
