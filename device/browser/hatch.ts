// The phone's hidden frame on the packages' origin. It passes the worker's requests on, each with the port for its answer.

const worker = navigator.serviceWorker;
if (worker) {
  worker.onmessage = ({ data, ports }) => window.parent.postMessage(data, "*", [...ports]);
  // Without a network the worker of the last time serves.
  worker.register("/packageworker.js").catch((failure) => console.info(String(failure)));
  const cleared = window.location.hash === "#clear" ? clear() : undefined;
  void Promise.all([worker.ready, cleared]).then(() => window.parent.postMessage("ready", "*"));
}

/** Forgets what packages have stored here. */
async function clear(): Promise<void> {
  localStorage.clear();
  sessionStorage.clear();
  for (const { name = "" } of await indexedDB.databases()) indexedDB.deleteDatabase(name);
  for (const name of await caches.keys()) await caches.delete(name);
  const files = await navigator.storage.getDirectory();
  for await (const name of files.keys()) await files.removeEntry(name, { recursive: true });
  // Cookies have paths that a script can't know. Without a network they stay.
  if (navigator.onLine) await fetch("/clear-cookies").catch((failure) => console.info(String(failure)));
}
