import { md5 } from "js-md5";
import type { HostCallbacks } from "../src/host/callbacks";
import type { ClientHost, PlatformHost } from "../src/host/contract";
import { Attempts, attemptOperations } from "./attempts";
import { catalogOperations } from "./catalog";
import { Content } from "./content";
import { Downloads } from "./downloads";
import type { Receiver } from "./events";
import { fileOperations, packageFile, versionInRecord } from "./file-operations";
import { type FileStorage, Files, FOLDER, safePath } from "./files";
import { History, historyOperations } from "./history";
import { Notes, noteOperations } from "./notes";
import type { AirLine } from "./peers/air-line";
import { type LoneHost, withPeers } from "./peers/peers";
import { Portal, type PortalLine, portalOperations } from "./portal";
import { Reviews, reviewOperations } from "./reviews";
import { Store } from "./store";
import { Sync, syncOperations } from "./sync";
import { type Storage, Tables } from "./tables";

/** What the phone shows around the app, and the hardware below it. */
export interface Screen {
  client: Omit<ClientHost, "checkWebinarAccount" | "startWebinar" | "joinWebinar">;
  platform: Pick<
    PlatformHost,
    | "setDeviceOrientation"
    | "setStatusAndNavigationBar"
    | "enableZoom"
    | "keepScreenOn"
    | "keepScreenOff"
    | "showMessage"
    | "openBrowser"
    | "makeCall"
    | "share"
    | "closeApplication"
    | "openSettings"
    | "reportIssue"
  >;
  /** Shows a meeting until the user leaves it by the button with this label. */
  showMeeting(title: string, exit: "End" | "Leave"): Promise<void>;
  /** A picture that the user picks, or takes with the camera, or none. */
  pickPicture(source?: "camera"): Promise<File | undefined>;
}

/** What the phone reads of the settings that lie beside the app's pages; all values are texts. */
export interface Settings {
  client_name: string;
  /** Files that download at the same time. */
  downloadmaxthread: string;
  /** Milliseconds between two background syncs. */
  background_job_freq: string;
}

interface PhoneParts {
  settings: Settings;
  storage: Storage;
  fileStorage: FileStorage;
  line: PortalLine;
  air: AirLine;
  screen: Screen;
  /** Address under which the phone serves its files, without a trailing "/". */
  server: string;
  /** The origin on which it serves packages. */
  packageOrigin: string;
  /** Has that origin forget what packages have stored there, which is the student's. */
  clearPackages(): void;
  /** Asks for a file from this byte on. */
  fetch(url: string, from: number, signal: AbortSignal): Promise<Response>;
  /** The global object of the app's page. */
  page(): object | null;
}

export interface Phone {
  Platform: PlatformHost;
  Client: ClientHost;
  getAndroidVersion(): string;
  /** Whether the phone has a network. */
  online: boolean;
  /** Calls a global function of the app's page, which may be a dotted name; nothing happens when it isn't there. */
  call(name: string, ...args: unknown[]): unknown;
  /** A file of a downloaded package, and no other, for the packages' origin. */
  packageFile(path: string): Promise<Blob | undefined>;
  /** The portal has been found silent: the phone counts as offline until it answers. */
  awaitPortal(): Promise<void>;
  /** Goes on with what was left undone, and syncs now and from time to time. */
  start(): void;
}

export function createPhone(parts: PhoneParts): Phone {
  const { screen, server } = parts;
  let online = true;
  const isOnline = (): boolean => portal.isInReach;
  const toast = screen.platform.showMessage;
  const call = (name: string, ...args: unknown[]): unknown => callByName(parts.page(), name, args);

  const tables = new Tables(parts.storage);
  const preferences = tables.open<string>("preference");
  const settings = tables.open<string>("settings");
  const store = new Store(tables);
  const history = new History(tables, store);
  const notes = new Notes(tables);
  const attempts = new Attempts(tables, store);
  const reviews = new Reviews(tables, store);
  const content = new Content(tables, store, history, notes, attempts, reviews);
  const portal = new Portal(tables, parts.line, { isOn: () => online, onChange: followNetwork });
  const sync = new Sync(tables, {
    portal,
    content,
    receiver: () => receiverOf(parts.page()),
    clearPackages: parts.clearPackages,
    period: Number(parts.settings.background_job_freq),
  });
  const files = new Files(tables, parts.fileStorage);
  const downloads = new Downloads(tables, {
    files,
    storage: parts.fileStorage,
    isOnline,
    most: Number(parts.settings.downloadmaxthread),
    fetch: (url, from, signal) => parts.fetch(portal.sign(url), from, signal),
    toast,
    callPage: call,
  });

  function followNetwork(): void {
    if (isOnline()) {
      downloads.wake();
      void sync.wake();
    } else downloads.stop();
  }

  const host: LoneHost = {
    ...catalogOperations(store),
    ...historyOperations(history, store, () => sync.uid),
    ...noteOperations(notes),
    ...attemptOperations(attempts),
    ...reviewOperations(reviews, store),
    ...syncOperations(sync, content, toast),
    ...fileOperations(files, downloads, store, server),
    ...portalOperations(portal, {
      openPage: () => Reflect.get(parts.page() ?? {}, "document"),
      callPage: call,
      showProgress: screen.client.showProgressBar,
      closeProgress: screen.client.closeProgressBar,
      readFile: async (path) => dataAddress(await files.read(path)),
    }),
    ...screen.platform,

    async openFileExplorer() {
      const picture = await screen.pickPicture();
      if (!picture) return;
      const path = `picked/${Date.now()}.${picture.name.split(".").at(-1)}`;
      await parts.fileStorage.write(path, picture);
      call("resultcallback", `${FOLDER}/${path}`);
    },
    async takePhoto(address) {
      const path = safePath(address.slice(server.length));
      const photo = await screen.pickPicture("camera");
      if (!path || !photo) return;
      await files.keepPhoto(path, photo);
      call("resultcallback", address);
    },
    // The page stays while a browser's camera is open.
    setLastUrl: () => {},
    getPreference: (key) => preferences.get(key) ?? "",
    setPreference: (key, value) => void preferences.set(key, String(value)),
    deletePreference: (key) => void preferences.delete(key),
    getNetworkState: isOnline,
    getPackageOrigin: () => parts.packageOrigin,
    deleteDatabase() {
      downloads.clear();
      files.clear();
      parts.clearPackages();
      const address = settings.get("address");
      // What the portal has done without the phone hearing of it may be asked for again.
      tables.wipe(["preference", "unanswered post"]);
      if (address) settings.set("address", address);
      sync.reset();
      return true;
    },
    getMD5String: (text) => md5(text),
    getClientName: () => parts.settings.client_name,
    getApplicationVersionName: () => "1.0.0",
    isUpdateAvailable: () => "",
    trackScreen: () => {},
    logMessage: (text) => console.info(text),
  };

  return {
    Platform: withPeers(host, {
      air: parts.air,
      files,
      currentVersion: (nid) => versionInRecord(store, nid),
      callPage: call,
    }),
    Client: {
      ...screen.client,
      // This phone's meetings need no account, only the network.
      checkWebinarAccount: () => queueMicrotask(() => call("checkWebinarAccountStatus", isOnline())),
      startWebinar: (_nid, title) => void screen.showMeeting(title, "End").then(() => call("onWebinarEnded")),
      joinWebinar: (_nid, title) => void screen.showMeeting(title, "Leave").then(() => call("onWebinarEnded")),
    },
    getAndroidVersion: () => "9",
    packageFile: (path) => packageFile(files, store, path),
    call,
    get online() {
      return online;
    },
    set online(isOn) {
      if (isOn === online) return;
      online = isOn;
      followNetwork();
    },
    awaitPortal: () => portal.awaitAnswer(),
    start() {
      downloads.start();
      sync.keepRunning();
      void sync.run();
    },
  };
}

function receiverOf(page: Partial<HostCallbacks> | null): Receiver | undefined {
  return page?.doSetTimeout;
}

function callByName(page: object | null, name: string, args: unknown[]): unknown {
  const path = name.split(".");
  let owner: unknown = page;
  for (const part of path.slice(0, -1)) owner = isObject(owner) ? Reflect.get(owner, part) : undefined;
  const found = isObject(owner) ? Reflect.get(owner, path[path.length - 1]) : undefined;
  return typeof found === "function" ? found.apply(owner, args) : undefined;
}

function isObject(value: unknown): value is object {
  return (typeof value === "object" && value !== null) || typeof value === "function";
}

async function dataAddress(file: Blob | undefined): Promise<string> {
  if (!file) return "";
  const bytes = new Uint8Array(await file.arrayBuffer());
  let text = "";
  for (const byte of bytes) text += String.fromCharCode(byte);
  return `data:${file.type};base64,${btoa(text)}`;
}
