import { findElement } from "./elements";
import { post } from "./messages";
import { formatData, initData, NONE, type ScormVersion, Values } from "./values";

/** Writes that hand the record over at once. */
const COMMITTING = /^cmi\.(suspend_data|completion_status|success_status|exit|core\.exit|core\.lesson_status)$/;
const COMPLETING = /^cmi\.(completion_status|core\.lesson_status)$/;

/** Characters. The phone keeps every record. */
const LONGEST_RECORD = 1_000_000;

const BROKEN_LINE =
  "ERROR - The presentation does not appear to be communicating with the website properly.\n\nThe presentation cannot continue.";

/** The store of one package's values, which both API objects read and write. */
export class DataModel {
  readonly values = new Values();
  scorm_version: ScormVersion | "" = "";

  /** Gets the records, unless `lms_commit_url` is set. */
  lmsProvider: Window | undefined = window.parent;
  /** Addresses from which the first values come and to which the records go. */
  lms_init_url = "";
  lms_commit_url = "";
  commit_async = false;
  /** Leave the page so many milliseconds after the package is completed. */
  lms_completed_auto_exit = false;
  lms_completed_url_delay = 5000;
  lms_completed_url = "";
  lms_exit_url = "";
  /** Refuse suspend data that begins with "|": the mark of a presentation that has lost its line. */
  comm_check = false;

  save_log = true;
  log_suspend = false;
  log = "";
  /** Why the last thing went wrong; it is handed out once. */
  diagnostic = "";
  /** The package has written something in this page. */
  isWritten = false;
  private unloaded = false;

  /** False when the first values can't be loaded. */
  init(version: ScormVersion): boolean {
    this.scorm_version = version;
    if (this.lms_init_url && !this.load()) return false;
    if (this.lms_init_url || this.lmsProvider) {
      for (const end of ["beforeunload", "pagehide", "unload"]) window.addEventListener(end, this.unloadHandler);
    }
    return true;
  }

  readonly unloadHandler = (): void => {
    if (this.unloaded) return;
    this.unloaded = true;
    this.commit();
  };

  /** "" for an element that isn't there or can't be read. */
  getValue(element: string): string | number {
    return findElement(this.values, this.scorm_version || "2004", element)?.read?.() ?? "";
  }

  /** False when the write is refused. */
  setValue(element: string, value: string): boolean {
    if (this.isHeld(element, value)) return true;
    const write = findElement(this.values, this.scorm_version || "2004", element, true)?.write;
    // One value that is too long must not keep the others from being saved.
    if (!write || value.length > LONGEST_RECORD / 2) return false;
    write(value);
    this.isWritten = true;
    const isBroken = this.comm_check && element === "cmi.suspend_data" && value.startsWith("|");
    if (isBroken) {
      window.alert(BROKEN_LINE);
      this.diagnostic = "cmi.suspend_data value is invalid";
      leaveFor(this.lms_exit_url, 1000);
    }
    if (COMMITTING.test(element)) this.commit();
    if (this.lms_completed_auto_exit && COMPLETING.test(element) && isDone(value)) {
      leaveFor(this.lms_completed_url || this.lms_exit_url, this.lms_completed_url_delay);
    }
    return !isBroken;
  }

  /** Hands the whole record over, unless it is too long. `finish` marks the end of a run of version 1.2. */
  commit(finish = false): boolean {
    const record = formatData(this.values);
    if (record.length > LONGEST_RECORD) {
      this.diagnostic = `the values are longer than ${LONGEST_RECORD} characters`;
      return false;
    }
    if (this.lms_commit_url) return this.send(record);
    post(this.lmsProvider, { message: finish ? "LMSFinish" : "LMSCommit", data: JSON.parse(record) });
    return true;
  }

  /** In version 2004 what was reached isn't taken back. */
  private isHeld(element: string, value: string): boolean {
    const { completion_status, success_status } = this.values;
    if (element === "cmi.success_status") return success_status === "passed" && value === "failed";
    return element === "cmi.completion_status" && isDone(completion_status) && ["incomplete", "failed"].includes(value);
  }

  private load(): boolean {
    const { reply, failure } = ask("GET", this.lms_init_url);
    const isRecord = failure === undefined && /^\s*\{.*\}/.test(reply);
    if (isRecord) initData(this.values, reply);
    else this.diagnostic = failure ?? reply;
    return isRecord;
  }

  private send(record: string): boolean {
    const { reply, failure } = ask("POST", this.lms_commit_url, record, this.commit_async);
    // Nothing is known of a reply that isn't waited for.
    if (this.commit_async) return false;
    if (failure !== undefined && this.lms_init_url) this.diagnostic = failure;
    if (!reply) return false;
    Object.assign(this.values, { exit: NONE, session_time: 0 });
    this.log = "";
    const isStored = reply.startsWith("store complete");
    if (!isStored) this.diagnostic = reply;
    return isStored && failure === undefined;
  }
}

function isDone(status: string): boolean {
  return status === "completed" || status === "passed";
}

function leaveFor(address: string, delay: number): void {
  setTimeout(() => window.location.assign(address), delay);
}

const FAILURES: Partial<Record<string, string>> = {
  0: "Not connected.\n Verify network connection.",
  404: "Requested page not found. [404]",
  500: "Internal Server Error [500].",
  SyntaxError: "Requested JSON parse failed.",
  TimeoutError: "Time out error.",
  AbortError: "Ajax request aborted.",
};

/** The package's calls answer at once, so they wait for the reply. */
function ask(method: string, address: string, body?: string, isAsync = false): { reply: string; failure?: string } {
  const request = new XMLHttpRequest();
  try {
    request.open(method, address, isAsync);
    if (body) request.setRequestHeader("content-type", "application/json; charset=utf-8");
    request.send(body);
    const { status, responseText: reply } = request;
    if (status < 200 || status >= 300) return { reply, failure: FAILURES[status] ?? `Uncaught Error.\n${reply}` };
    // A reply that calls itself JSON must be that.
    if (request.getResponseHeader("content-type")?.includes("json")) JSON.parse(reply);
    return { reply };
  } catch (error) {
    return { reply: request.responseText, failure: FAILURES[Object(error).name] ?? FAILURES[0] };
  }
}
