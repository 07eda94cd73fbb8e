// The phone's hidden frame on the packages' origin. It passes the worker's requests on, each with the port for its answer.

const worker = navigator.serviceWorker;
if (worker) {
  worker.onmessage = ({ data, ports }) => window.parent.postMessage(data, "*", [...ports]);
  // Without a network the worker of the last time serves.
  worker.register("/packageworker.js").catch((failure) => console.info(String(failure)));
  void worker.ready.then(() => window.parent.postMessage("ready", "*"));
}
