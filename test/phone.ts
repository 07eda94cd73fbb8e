import type { FileStorage } from "../device/files";
import type { AirLine } from "../device/peers/air-line";
import { createPhone, type Phone } from "../device/phone";
import type { Storage } from "../device/tables";
import { Air } from "../portal/air";
import { createPortal, type SchoolPortal } from "../portal/answer";
import { school } from "../portal/school/school";
import { filesBelow } from "../portal/school-files";
import type { AirReply } from "../src/host/air";
import type { PortalReply, PortalRequest } from "../src/host/exchange";

const PORTAL = "http://school.test";
const PACKAGES = "http://packages.test";

/** What the phone shows to its user. */
interface Shown {
  /** Text of the modal progress indicator, while it is up. */
  progress?: string;
  /** Text of the wait dialog, while it is up. */
  wait?: string;
  toasts: string[];
  orientation: "portrait" | "landscape" | "remove";
  /** Addresses that were opened outside the app. */
  opened: string[];
  shared: { subject: string; text: string }[];
  isClosed: boolean;
  /** The meeting that is open, and the tap on its one button. */
  meeting?: { title: string; exit: string; leave(): void };
}

interface TestPhone extends Phone {
  shown: Shown;
  /** Requests that the portal got, oldest first. */
  requests: PortalRequest[];
  files: FileStorage;
  /** The global object of the page that the phone shows. */
  page: object;
  /** Brings a background request to the portal, and its reply back; at once when this is left alone. */
  carried(request: PortalRequest): Promise<PortalReply>;
  /** Answers a download from this byte on; the portal does when this is left alone. */
  fetched(url: string, from: number): Promise<Response>;
}

type Answer = Partial<PortalReply> | ((request: PortalRequest) => Partial<PortalReply>);

/** The phone of the running test; it is on the global object as the app expects it. */
export let phone: TestPhone;

/** What lies between the phones of the running test. */
export let air: AirLine;

let storage: Storage;
let fileStorage: FileStorage;
let portal: SchoolPortal | undefined;
let answers: Map<string, Answer>;

/** A fresh phone with nothing stored, and a portal where nothing has happened yet. */
export function startPhone(): void {
  storage = memoryStorage();
  fileStorage = memoryFiles();
  portal = undefined;
  answers = new Map();
  air = memoryAir();
  restartPhone();
}

/** Goes on with a fresh phone. The one before, which this gives, stays switched on nearby. */
export function takeAnotherPhone(): TestPhone {
  const before = phone;
  storage = memoryStorage();
  fileStorage = memoryFiles();
  restartPhone();
  return before;
}

/** Switches the phone off and on again: what it has stored is still there. */
export function restartPhone(): void {
  const shown: Shown = { toasts: [], orientation: "portrait", opened: [], shared: [], isClosed: false };
  const requests: PortalRequest[] = [];
  const ask = (request: PortalRequest): PortalReply => {
    requests.push(request);
    const path = request.address.split("?")[0];
    const answer = answers.get(path) ?? answers.get("*");
    if (!answer) return schoolPortal()(request);
    const reply = typeof answer === "function" ? answer(request) : answer;
    return { status: 200, data: "", ...reply };
  };
  const created = createPhone({
    settings: { client_name: "zolvane", downloadmaxthread: "2", background_job_freq: "3600000" },
    storage,
    fileStorage,
    line: { domain: PORTAL, now: ask, later: (request) => taken.carried(request) },
    air,
    screen: screenOf(shown),
    server: PORTAL,
    packageOrigin: PACKAGES,
    clearPackages: () => {},
    fetch: (url, from) => phone.fetched(url, from),
    page: () => phone.page,
  });
  const taken = Object.assign(created, {
    shown,
    requests,
    files: fileStorage,
    page: globalThis,
    carried: async (request: PortalRequest) => ask(request),
    fetched: async (url: string, from: number) => download(ask, url, from),
  });
  phone = taken;
  Object.assign(globalThis, {
    Platform: phone.Platform,
    Client: phone.Client,
    getAndroidVersion: phone.getAndroidVersion,
  });
}

/** From now on the portal answers this path so; "*" stands for all others. `data` that is no text goes as JSON. */
export function answer(path: string, data: unknown, status = 200): void {
  answers.set(path, { status, data: typeof data === "string" ? data : JSON.stringify(data) });
}

/** As `answer`, with the request at hand; a handler that throws is a portal that can't be reached. */
export function answerWith(path: string, handler: (request: PortalRequest) => Partial<PortalReply>): void {
  answers.set(path, handler);
}

/** The sample school's portal, which answers every path that has no answer of its own. */
export function schoolPortal(): SchoolPortal {
  portal ??= createPortal({
    school: school(Date.now() / 1000),
    password: "learn2026",
    ...filesBelow("portal/school/files"),
    packageOrigin: () => PACKAGES,
  });
  return portal;
}

function download(ask: (request: PortalRequest) => PortalReply, url: string, from: number): Response {
  const address = new URL(url, PORTAL);
  const path = address.pathname + address.search;
  const { status, data, type } = ask({ method: "GET", address: path, body: "", session: "", origin: PORTAL });
  const bytes = typeof data === "string" ? new TextEncoder().encode(data) : new Uint8Array(data);
  const rest = bytes.slice(from);
  const headers = { "content-type": type ?? "application/octet-stream", "content-length": String(rest.length) };
  return new Response(rest, { status: from > 0 && status === 200 ? 206 : status, headers });
}

function screenOf(shown: Shown): Parameters<typeof createPhone>[0]["screen"] {
  const nothing = (): void => {};
  return {
    client: {
      showProgressBar(text) {
        shown.progress = text;
      },
      closeProgressBar() {
        shown.progress = undefined;
      },
      showDialog() {
        shown.wait = "";
      },
      showMessage(text) {
        shown.wait = text;
      },
      removeDialog() {
        shown.wait = undefined;
      },
      showSystemSettings: nothing,
      installApplication: nothing,
      trackScreen: nothing,
    },
    platform: {
      setDeviceOrientation(orientation) {
        shown.orientation = orientation;
        if (orientation !== "remove") setTimeout(() => turn(orientation), 1);
      },
      showMessage: (text) => void shown.toasts.push(text),
      openBrowser: (url) => void shown.opened.push(url),
      makeCall: (number) => void shown.opened.push(`tel:${number}`),
      share: (subject, text) => void shown.shared.push({ subject, text }),
      closeApplication() {
        shown.isClosed = true;
      },
      setStatusAndNavigationBar: nothing,
      enableZoom: nothing,
      keepScreenOn: nothing,
      keepScreenOff: nothing,
      openSettings: nothing,
      reportIssue: nothing,
    },
    async showMeeting(title, exit) {
      await new Promise<void>((leave) => {
        shown.meeting = { title, exit, leave };
      });
      shown.meeting = undefined;
    },
    pickPicture: async () => new File(["picture"], "me.png", { type: "image/png" }),
  };
}

function turn(orientation: "portrait" | "landscape"): void {
  const [short, long] = [390, 844];
  const [innerWidth, innerHeight] = orientation === "portrait" ? [short, long] : [long, short];
  Object.assign(window, { innerWidth, innerHeight });
  window.dispatchEvent(new Event("resize"));
}

function memoryAir(): AirLine {
  const relay = new Air();
  return {
    now(request) {
      let reply: AirReply = { status: 0 };
      relay.carry(request, (given) => {
        reply = given;
      });
      return reply;
    },
    send: (request, then) => void relay.carry(request, (reply) => then?.(reply)),
  };
}

function memoryStorage(): Storage {
  const rows = new Map<string, Map<string, unknown>>();
  return {
    rows,
    write(changes) {
      for (const [table, key, value] of changes) {
        if (!rows.has(table)) rows.set(table, new Map());
        if (value === undefined) rows.get(table)?.delete(key);
        else rows.get(table)?.set(key, JSON.parse(JSON.stringify(value)));
      }
    },
  };
}

function memoryFiles(): FileStorage {
  const files = new Map<string, Blob>();
  return {
    read: async (path) => files.get(path),
    write: async (path, data) => void files.set(path, data),
    async remove(paths) {
      for (const path of paths) files.delete(path);
    },
    clear: async () => files.clear(),
  };
}
