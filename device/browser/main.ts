import { createPhone, type Settings } from "../phone";
import { OFFLINE, SILENT } from "../worker/marks";
import { airLine } from "./air";
import { portalLine } from "./line";
import { clearPackages, servePackages } from "./packages";
import { appWindow, becomeOnlyTab, createScreen, openApp, removeCovers, showToast } from "./screen";
import { closeSheet, openSheet } from "./sheet";
import { edition, ensurePlace, offerEditions } from "./start";
import { openFileStorage, openStorage } from "./storage";

/** Milliseconds for which the first screen has phone and portal to itself. */
const HEAD_START = 1000;

const network = document.querySelector<HTMLInputElement>("#network");
const editions = document.querySelector("#edition");
const app = document.querySelector<HTMLIFrameElement>("#app");

/** The settings that lie beside the app's pages. */
async function readSettings(): Promise<Settings & { TIMEOUT: string; report_issue_mail_id: string }> {
  return (await fetch("/pages/config.txt")).json();
}

await ensurePlace();
await becomeOnlyTab();
const [settings, storage, fileStorage, packageOrigin] = await Promise.all([
  readSettings(),
  openStorage(showToast),
  openFileStorage(),
  fetch("/package-origin").then((reply) => reply.text()),
]);
const phone = createPhone({
  settings: { ...settings, client_name: edition || settings.client_name },
  storage,
  fileStorage,
  line: portalLine(Number(settings.TIMEOUT)),
  air: airLine,
  screen: createScreen(settings.report_issue_mail_id, openSettings),
  server: window.location.origin,
  packageOrigin,
  clearPackages,
  fetch: (url, from, signal) => fetch(url, { headers: from > 0 ? { range: `bytes=${from}-` } : {}, signal }),
  page: appWindow,
});

/** The phone is online when its switch is on and the browser has a network. */
function followNetwork(): void {
  const isOn = network?.checked !== false;
  phone.online = navigator.onLine && isOn;
  void (isOn ? caches.delete(OFFLINE) : caches.open(OFFLINE));
}

/** The service worker has waited in vain for a page. It serves the kept ones until its mark is gone. */
async function awaitPortal(): Promise<void> {
  await phone.awaitPortal();
  await caches.delete(SILENT);
}

function openSettings(): void {
  const label = document.createElement("label");
  const copy = document.createElement("input");
  copy.type = "checkbox";
  copy.role = "switch";
  copy.checked = network?.checked !== false;
  copy.onchange = () => {
    if (network) network.checked = copy.checked;
    followNetwork();
  };
  label.append("Network", copy);
  const choice = document.createElement("label");
  if (editions) choice.append("Edition", offerEditions(editions.cloneNode(true)));
  openSheet("Phone settings", [label, choice]);
}

function goBack(): void {
  if (!closeSheet()) phone.call("handleBackClick");
}

if (editions) offerEditions(editions);
network?.addEventListener("change", followNetwork);
window.addEventListener("online", followNetwork);
window.addEventListener("offline", followNetwork);
document.querySelector("#back")?.addEventListener("click", goBack);
document.querySelector("#open")?.addEventListener("click", openApp);
document.addEventListener("visibilitychange", () => {
  phone.call(document.visibilityState === "visible" ? "onAppResume" : "onScreenLocked");
});

// The browser's own Back is the phone's Back key. After each tap it finds entries to go back from, enough to walk home;
// browsers skip entries that were made without a tap.
const WAY_HOME = 4;
let entries = 0;
function keepEntries(): void {
  for (; entries < WAY_HOME; entries++) window.history.pushState(null, "");
}
window.addEventListener("popstate", () => {
  entries = Math.max(0, entries - 1);
  goBack();
});

const onEscape = (event: KeyboardEvent): void => {
  if (event.key !== "Escape") return;
  event.preventDefault();
  goBack();
};
const onTap = (): void => {
  keepEntries();
  phone.call("onTap");
};
window.addEventListener("keydown", onEscape);
app?.addEventListener("load", () => {
  // The entries of before lead to the page that was left.
  entries = 0;
  appWindow()?.addEventListener("keydown", onEscape, true);
  appWindow()?.addEventListener("click", onTap, true);
  appWindow()?.addEventListener("pagehide", removeCovers);
});

followNetwork();
const worker = new BroadcastChannel(SILENT);
worker.onmessage = awaitPortal;
if (await caches.has(SILENT)) void awaitPortal();
setTimeout(() => {
  servePackages(packageOrigin, phone.packageFile);
  void storage.readAhead().finally(phone.start);
}, HEAD_START);
Object.assign(window, {
  Platform: phone.Platform,
  Client: phone.Client,
  getAndroidVersion: phone.getAndroidVersion,
});
// A link that belongs to the app waits for its start, and a reload doesn't bring it again.
if (window.location.pathname === "/challenge_invite") {
  phone.Platform.setPreference("shareddata", window.location.href);
  window.history.replaceState(null, "", edition ? `/?edition=${encodeURIComponent(edition)}` : "/");
}
openApp();

await navigator.serviceWorker?.register("/serviceworker.js");
