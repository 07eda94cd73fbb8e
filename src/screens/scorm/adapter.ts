import { byId } from "../../core/dom";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import type { Id } from "../../host/contract";
import { addOrUpdateVideoViewHistory } from "../../services/files/history";
import { setScormData } from "../../services/files/scorm";
import { messageFrom, post } from "./messages";

/** Milliseconds for which a package that is left may still hand in its values. */
const LEAVE_TIME = 300;

const LESSON_STATUS = "cmi.core.lesson_status";

declare module "../../core/state" {
  interface State {
    /** The adapter of the package on screen, while it listens. */
    SCORM_ADAPTER?: SCORMAdapter;
  }
}

/** The app's side of a SCORM package: gives its frame page the saved data, and saves what that commits. */
export class SCORMAdapter {
  /** The latest value of everything that has arrived since the opening. */
  private readonly newdata: Record<string, unknown> = {};
  private datamodified = false;
  /** The opening in the view history. */
  private readonly opening = state.OBJECT_VIDEO_DETAILS;
  private readonly listening = new AbortController();
  private onLeft?: () => void;

  constructor(
    private readonly id: Id,
    private readonly containerid: string,
    private readonly containertype: string,
    private readonly uid: Id,
    private readonly data: Record<string, unknown>,
  ) {
    state.SCORM_ADAPTER?.LMSCommitFromApp();
    state.SCORM_ADAPTER = this;
    const { signal } = this.listening;
    window.addEventListener("message", (event) => this.corvathSCORMAdapterEvents(event), { signal });
    // The package was told that its commit has worked: it must outlive the page.
    window.addEventListener("pagehide", () => this.LMSCommit(), { signal });
    document.addEventListener("visibilitychange", () => document.hidden && this.LMSCommit(), { signal });
  }

  getData(): Record<string, unknown> {
    return this.data;
  }

  LMSSetValue(name: string, value: unknown): void {
    this.datamodified = true;
    this.newdata[name] = value;
  }

  /** Saves when something has arrived since the last save that worked. */
  LMSCommit(status?: string): void {
    if (!this.datamodified) return;
    const { id, containerid, containertype, uid, newdata } = this;
    if (status) newdata[LESSON_STATUS] = status;
    const isPassed = [newdata[LESSON_STATUS], newdata.completion_status, newdata.success_status].includes("passed");
    if (newdata[LESSON_STATUS] === "passed") newdata[LESSON_STATUS] = "completed";
    this.noteStatus(isPassed);
    guarded("sendValuesToServer", () => {
      setScormData({ id, nid: id, containerid, containertype, uid, data: newdata, attemptId: this.data.attemptId });
      this.datamodified = false;
    });
  }

  /** Saves, and listens no more. */
  LMSCommitFromApp(): void {
    this.LMSCommit();
    this.listening.abort();
    if (state.SCORM_ADAPTER === this) state.SCORM_ADAPTER = undefined;
  }

  /** Lets the package end as if its page were closed, and saves what it writes then. */
  async endPackage(): Promise<void> {
    await new Promise<void>((left) => {
      this.onLeft = left;
      setTimeout(left, LEAVE_TIME);
      post(this.frame(), { message: "LMSLeave" });
    });
    this.LMSCommitFromApp();
  }

  // For content that speaks to the adapter itself, without a frame page.

  LMSInitialize(): string {
    return "true";
  }

  LMSFinish(): string {
    byId("section_next")?.click();
    return "true";
  }

  LMSGetValue(name: string): unknown {
    return this.data[name] ?? "";
  }

  LMSReload(): void {}

  LMSGetLastError(): number {
    return 0;
  }

  LMSGetDiagnostic(): string {
    return "";
  }

  private corvathSCORMAdapterEvents(event: MessageEvent): void {
    const { message, data } = messageFrom(this.frame(), event);
    if (message === "LMSInitialize") post(this.frame(), { message: "InitData", data: this.getData() });
    if (message === "LMSLeft") this.onLeft?.();
    if (message !== "LMSCommit" && message !== "LMSFinish") return;
    if (typeof data === "object") for (const [name, value] of Object.entries(data ?? {})) this.LMSSetValue(name, value);
    if (message === "LMSFinish") this.LMSCommit();
  }

  /** A pass is noted at once: the record of an opening that ends with the page is never closed. */
  private noteStatus(isPassed: boolean): void {
    if (!this.opening) return;
    this.opening.status = isPassed ? "completed" : "viewed";
    if (isPassed) addOrUpdateVideoViewHistory(JSON.stringify(this.opening));
  }

  private frame(): Window | null | undefined {
    return byId<HTMLIFrameElement>(this.containerid)?.contentWindow;
  }
}
