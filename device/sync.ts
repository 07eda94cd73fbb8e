import type { AnyId, BootstrapReply, BootstrapStatus, PlatformHost, ServerReply } from "../src/host/contract";
import type { PhoneReceipt, UserContent } from "../src/host/exchange";
import type { Content } from "./content";
import { Events, type Receiver } from "./events";
import { bodyOf, type Portal } from "./portal";
import type { Table, Tables } from "./tables";

const UPDATED = "Your content is up to date.";
const NOT_UPDATED = "The update failed. Please check your internet connection.";
const NOTIFICATIONS = "/api/getallnotifications";

interface Notification {
  nid: string;
  /** Unix seconds. */
  created: string;
}

interface Surroundings {
  portal: Portal;
  content: Content;
  receiver(): Receiver | undefined;
  clearPackages(): void;
  /** Milliseconds between two background syncs. */
  period: number;
}

/** Milliseconds after which the portal gets once more what it hasn't taken. */
const NEXT_TRY = 60_000;
/** Milliseconds. */
const SECOND_TRY = 3000;
/** Milliseconds. */
const LONGEST_UPLOAD = 8000;

/** Brings users' content to the phone, and takes to the portal what has happened here. */
export class Sync {
  private readonly eventsByUser = new Map<string, Events>();
  private readonly settings: Table<string>;
  private readonly notifications: Table<Notification[]>;
  private running?: Promise<boolean>;
  private following?: Promise<boolean>;
  private resets = 0;
  /** Counts the reports for which the app has stood still: what was asked before one of them is out of date. */
  private uploads = 0;
  private timer?: ReturnType<typeof setInterval>;
  private again?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly tables: Tables,
    private readonly around: Surroundings,
  ) {
    this.settings = tables.open("settings");
    this.notifications = tables.open("notification");
  }

  /** Who is signed in; "" for nobody. */
  get uid(): string {
    return this.settings.get("uid") ?? "";
  }

  set uid(uid: string) {
    this.around.portal.serve(uid);
    const { uid: earlier, events } = this;
    if (uid === earlier) return;
    this.settings.set("uid", uid);
    this.events.succeed(events);
    this.around.content.reviews.changeUser(uid);
    // Only where there was somebody: cookies know no port, so the page's own go too, a moment later.
    if (earlier) this.around.clearPackages();
  }

  /** Those of the user who is signed in. */
  get events(): Events {
    const { uid } = this;
    const events =
      this.eventsByUser.get(uid) ??
      new Events(this.tables, uid, {
        ask: async (url) => (uid === this.uid ? this.ask("GET", url) : undefined),
        receiver: () => (uid === this.uid && this.isTreeLeftToApp ? this.around.receiver() : undefined),
      });
    this.eventsByUser.set(uid, events);
    return events;
  }

  get bootstrapStatus(): BootstrapStatus {
    return (this.settings.get("bootstrap status") ?? "ready") as BootstrapStatus;
  }

  set bootstrapStatus(status: string) {
    this.settings.set("bootstrap status", status);
  }

  get isRunning(): boolean {
    return this.running !== undefined;
  }

  private get isTreeLeftToApp(): boolean {
    return this.settings.has("tree left to app");
  }

  /**
   * The app keeps the content tree up to date until the phone has brought one itself. Paths, subscriptions and history
   * still come with the sync.
   */
  leaveTreeToApp(): void {
    this.settings.set("tree left to app", "true");
    this.events.addPoll("notifications", `${this.around.portal.domain}${NOTIFICATIONS}?timestamp=0&type=general`);
  }

  /** The phone has brought the tree, and keeps it up to date. */
  keepTree(): void {
    this.settings.delete("tree left to app");
  }

  /** Brings a user's whole content before it returns. Answers what went wrong, or nothing. */
  bring(uid: string): string | undefined {
    return this.accept(uid, this.around.portal.ask("GET", contentAddress(uid)));
  }

  /**
   * Hands over what the portal lacks, then brings what is new. Answers whether both went well. Asked meanwhile, it runs
   * once more afterwards: what is to be handed over may have come too late for the present run.
   */
  run(): Promise<boolean> {
    if (!this.running) {
      this.running = this.exchange(this.uid).finally(() => {
        this.running = undefined;
      });
      return this.running;
    }
    const again = () => {
      this.following = undefined;
      return this.run();
    };
    this.following ??= this.running.then(again, again);
    return this.following;
  }

  /** Hands over what the portal lacks before it returns, as far as that goes in a time for which the app may stand still. */
  upload(): boolean {
    const end = Date.now() + LONGEST_UPLOAD;
    for (const { text, done } of this.reports(this.uid)) {
      if (Date.now() > end) return false;
      this.uploads++;
      if (!this.settled(this.around.portal.ask("POST", reportAddress(this.uid), text), done)) return false;
    }
    return true;
  }

  /** The store has been emptied: replies that are still on their way don't fill it again. */
  reset(): void {
    this.resets++;
    this.bootstrapStatus = "ready";
  }

  /** Syncs from time to time from now on. */
  keepRunning(): void {
    this.timer ??= setInterval(() => void this.run(), this.around.period);
  }

  /**
   * The user has come, perhaps back: the page gets his events, the portal what has waited here for him, and he the first
   * notifications.
   */
  welcome(): void {
    this.events.handOver();
    const isNew = !this.isRunning && !this.notifications.has(this.uid);
    // The phone's start syncs in any case.
    if (this.timer !== undefined && (isNew || !this.around.content.report(this.uid).isEmpty)) void this.run();
  }

  /** The network is back. What is sent in its first moment may still get lost. */
  async wake(): Promise<void> {
    if (this.timer !== undefined && !(await this.run())) setTimeout(() => void this.run(), SECOND_TRY);
  }

  /** The user's notifications; whoever reads them has read them. */
  readNotifications(uid: string): Notification[] {
    const list = this.notifications.get(uid) ?? [];
    if (list.length > 0) this.settings.set(`notifications read ${uid}`, newest(list));
    return list;
  }

  unreadNotifications(uid: string): number {
    const read = Number(this.settings.get(`notifications read ${uid}`) ?? 0);
    return (this.notifications.get(uid) ?? []).filter(({ created }) => Number(created) > read).length;
  }

  /** Begins anew when an upload has overtaken it. */
  private async exchange(uid: string): Promise<boolean> {
    if (!uid) return false;
    const { uploads } = this;
    for (const { text, done } of this.reports(uid)) {
      if (this.settled(await this.ask("POST", reportAddress(uid), text), done)) continue;
      return uploads !== this.uploads && this.exchange(this.uid);
    }
    const reply = await this.ask("GET", contentAddress(uid));
    if (uploads !== this.uploads) return this.exchange(this.uid);
    if (!reply) return false;
    const failure = this.accept(uid, reply, this.isTreeLeftToApp);
    await this.fetchNotifications(uid);
    const isPolled = await this.events.fetchAll();
    return failure === undefined && isPolled;
  }

  /** What the portal lacks, in portions: each is made when the one before has its receipt, which gives attempts their ids. */
  private *reports(uid: string): Iterable<{ text: string; done(receipt: PhoneReceipt): void }> {
    let before = "";
    for (;;) {
      clearTimeout(this.again);
      const { report, isEmpty, done } = this.around.content.report(uid);
      const text = JSON.stringify(report);
      // What a receipt has left out would come again and again.
      if (isEmpty || text === before) return;
      // A caller that comes back for more has got this one to the portal. Without a network, `wake` sends it.
      this.again = setTimeout(() => {
        if (uid === this.uid && this.around.portal.isInReach) void this.run();
      }, NEXT_TRY);
      yield { text, done };
      before = text;
    }
  }

  /** Whether the portal has taken a report. */
  private settled(reply: ServerReply | undefined, done: (receipt: PhoneReceipt) => void): boolean {
    // The student has to sign in first, and `welcome` sends it then.
    if (Number(reply?.status) === 403) clearTimeout(this.again);
    const receipt = bodyOf(reply);
    if (!receipt || !isReceipt(receipt)) return false;
    done(receipt);
    return true;
  }

  /** A reply to what was asked before a reset is none. */
  private async ask(method: "GET" | "POST", url: string, body?: string): Promise<ServerReply | undefined> {
    const { resets } = this;
    const reply = await this.around.portal.askLater(method, url, body);
    return this.resets === resets ? reply : undefined;
  }

  private async fetchNotifications(uid: string): Promise<void> {
    const list = this.notifications.get(uid) ?? [];
    const address = `${NOTIFICATIONS}?timestamp=${newest(list)}&type=general&uid=${encodeURIComponent(uid)}`;
    const body = bodyOf(await this.ask("GET", address));
    if (!Array.isArray(body)) return;
    this.notifications.renew(uid, [...list, ...body.filter((entry) => entry?.nid && entry.created)]);
  }

  private accept(uid: string, reply: ServerReply | undefined, withoutTree = false): string | undefined {
    if (!reply) return "The portal could not be reached";
    if (Number(reply.status) !== 200) return `The portal refused the content (${reply.status})`;
    const content = bodyOf(reply);
    if (!content || !isContent(content)) return "The portal's reply could not be read";
    this.around.content.receive(uid, content, withoutTree);
    return undefined;
  }
}

/** Unix seconds of the last notification. */
function newest(list: Notification[]): string {
  return list.at(-1)?.created ?? "0";
}

function contentAddress(uid: string): string {
  return `/api/phone/content?uid=${encodeURIComponent(uid)}`;
}

function reportAddress(uid: string): string {
  return `/api/phone/sync?uid=${encodeURIComponent(uid)}`;
}

const CONTENT_LISTS: (keyof UserContent)[] = [
  "records",
  "links",
  "learningPaths",
  "subscriptions",
  "subskillStatus",
  "quizResults",
  "viewHistory",
  "notes",
];

function isContent(body: object): body is UserContent {
  return CONTENT_LISTS.map((name) => Reflect.get(body, name)).every(
    (list) => Array.isArray(list) && list.every(isObject),
  );
}

function isReceipt(body: object): body is PhoneReceipt {
  return ["quizResults", "contests"].every((name) => isObject(Reflect.get(body, name)));
}

function isObject(value: unknown): value is object {
  return typeof value === "object" && value !== null;
}

/** The operations on users and their content. */
export function syncOperations(sync: Sync, content: Content, toast: (text: string) => void) {
  const setStatus = (status: "0" | "1") => (subskill: AnyId, learner: AnyId) => {
    content.setSubskillStatus(learner, subskill, status);
    void sync.run();
  };

  return {
    setUserID(uid) {
      sync.uid = String(uid);
    },
    initializeUser(user) {
      const { uid } = JSON.parse(user);
      if (!uid) return false;
      sync.uid = String(uid);
      sync.welcome();
      return true;
    },
    isUserExistInDB: (user) => content.has(JSON.parse(user).uid),
    bootstrapUser(user) {
      const { uid } = JSON.parse(user);
      const failure = sync.bring(String(uid));
      // The content of those who were here before is still complete.
      if (!failure) {
        sync.bootstrapStatus = "completed";
        sync.keepTree();
      } else if (sync.bootstrapStatus !== "completed") sync.bootstrapStatus = "failed";
      const reply: BootstrapReply = {
        bootstrap_status: failure ? "failure" : "success",
        bootstrap_message: failure ?? "",
      };
      return JSON.stringify(reply);
    },
    getBootstrapStatus: () => sync.bootstrapStatus,
    setBootstrapStatus(status) {
      sync.bootstrapStatus = status;
    },
    initializeNetworkDataBase() {
      sync.leaveTreeToApp();
      void sync.run();
    },
    getNewUserSubscription: (uid) => void sync.bring(String(uid)),
    saveUserSchedule(uid) {
      if (!content.has(uid)) sync.bring(String(uid));
    },
    updateSubscriptionFromServer: () => void sync.run(),
    getUserSubscription(query) {
      const granted = content.subscriptions(JSON.parse(query));
      return granted.length > 0 ? JSON.stringify(granted) : "";
    },
    getAllSubskillStatus: (uid) =>
      JSON.stringify(Object.entries(content.subskillStatus(uid)).map(([nid, status]) => ({ nid, status }))),
    enableSubskill: setStatus("1"),
    disableSubskill: setStatus("0"),
    getUserLearningPath: (uid) => JSON.stringify(content.learningPaths(uid)),
    uploadQuiz: () => sync.upload() && content.isHandedOver,
    getUserNotification: (uid) => JSON.stringify({ notifications: sync.readNotifications(String(uid)) }),
    getNotificationUnReadCount: (uid) => sync.unreadNotifications(String(uid)),

    startBackGroundJOB: () => void sync.run(),
    startService: () => sync.keepRunning(),
    isDataSyncHappening: () => (sync.isRunning ? "1" : "0"),
    updateContent: () => void sync.run().then((isDone) => toast(isDone ? UPDATED : NOT_UPDATED)),
    downloadForm: (url, name) => void sync.events.request(url, name),
    removePendingEvent: (id) => sync.events.remove(String(id)),
    registerCronJob: (url, _frequency, id) => sync.events.addPoll(id, url),
    unregisterCronJob: (id) => sync.events.removePoll(id),
    getAllCronJobs() {
      const polls = sync.events.allPolls();
      return polls.length > 0 ? JSON.stringify(polls) : "";
    },
  } satisfies Partial<PlatformHost>;
}
