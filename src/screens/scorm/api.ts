/*
 * Offers a package the SCORM functions under the names of either version, on top of one shared
 * runtime. Starting, finishing, reading, writing and committing first check the state and the
 * argument, then use the data model, and then note the error code and log the call. A package
 * counts as running from a start that worked until its finish. Outside that time the code depends
 * on whether it has already finished.
 */
import { LogSCOAPICall, logStart } from "./call-log";
import type { DataModel } from "./data-model";
import { ERROR_STRINGS } from "./error-strings";
import { followRequest } from "./navigation";
import type { ScormVersion } from "./values";

type Operation = "finish" | "get" | "set" | "commit";

/** The error codes in which the versions differ. */
interface Codes {
  initializedAlready: string;
  initFailed: string;
  setFailed: string;
  commitFailed: string;
  /** For a call before the start, and for one after the end. */
  notRunning: Record<Operation, [before: string, after: string]>;
}

/**
 * Version 1.2 has one code for both sides of a run, so its pairs repeat themselves. Version 2004
 * tells them apart: a set gets 132 before the start and 133 after the end.
 */
const CODES: Record<ScormVersion, Codes> = {
  "1.2": {
    initializedAlready: "101",
    initFailed: "101",
    setFailed: "101",
    commitFailed: "101",
    notRunning: { finish: ["301", "301"], get: ["301", "301"], set: ["301", "301"], commit: ["301", "301"] },
  },
  "2004": {
    initializedAlready: "103",
    initFailed: "102",
    setFailed: "351",
    commitFailed: "391",
    notRunning: { finish: ["112", "113"], get: ["122", "123"], set: ["132", "133"], commit: ["142", "143"] },
  },
};
/**
 * Answers an argument where none belongs, and an empty element name.
 */
const BAD_ARGUMENT = "201";

/** Packages pass numbers too, and leave the empty argument out. */
function asText(argument: unknown): string {
  // null and undefined become "", while the number 0 becomes "0" and so counts as an argument.
  return String(argument ?? "");
}

/**
 * What both versions' objects do. Each step answers the code with which it fails, or nothing; `call` is the name under
 * which the log shows the operation.
 */
class Runtime {
  /**
   * The steps below never leave both flags true: a start clears Terminated, and a finish clears
   * Initialized. Both are false before the first start.
   */
  Initialized = false;
  Terminated = false;
  errorCode = "0";

  constructor(
    private readonly cmi: DataModel,
    private readonly version: ScormVersion,
    private readonly codes = CODES[version],
  ) {}

  protected start(call: string, param: unknown): string {
    // Logged before any check, so a start that fails leaves its surroundings in the log too.
    logStart(this.cmi);
    return this.answerBare(call, param, () => {
      if (this.Initialized) return this.codes.initializedAlready;
      // The flags change only after this has worked, so a package may try again after a failed
      // start.
      if (!this.cmi.init(this.version)) return this.codes.initFailed;
      this.Initialized = true;
      this.Terminated = false;
      return undefined;
    });
  }

  protected finish(call: string, param: unknown): string {
    return this.answerBare(call, param, () => {
      if (!this.Initialized) return this.notRunning("finish");
      this.Initialized = false;
      this.Terminated = true;
      this.cmi.commit(this.version === "1.2");
      // A lesson in a window of its own may start once more before the package is left.
      if (this.cmi.values.exit === "suspend") this.cmi.values.entry = "resume";
      // Comes after the commit, so the values are handed over before the package's wish to move on
      // is followed.
      if (this.version === "2004") followRequest(this.cmi.values.adl_nav_request);
      return undefined;
    });
  }

  protected read(call: string, element: unknown): string | number {
    const name = asText(element);
    const fault = this.refusal("get", name);
    // After a refusal the data model isn't asked, and the package reads "".
    const value = fault ? "" : this.cmi.getValue(name);
    this.answer(call, name, value, fault);
    return value;
  }

  protected write(call: string, element: unknown, value: unknown): string {
    const [name, text] = [asText(element), asText(value)];
    // The write is tried only when nothing was refused. A refused element therefore changes no
    // value, and a write that the data model turns down gets 101 or 351.
    const fault = this.refusal("set", name) ?? (this.cmi.setValue(name, text) ? undefined : this.codes.setFailed);
    return this.answer(call, name, text, fault);
  }

  protected commit(call: string, param: unknown): string {
    return this.answerBare(call, param, () => {
      if (!this.Initialized) return this.notRunning("commit");
      // Fails, for example, when the record is too long: 101 in version 1.2 and 391 in 2004.
      return this.cmi.commit() ? undefined : this.codes.commitFailed;
    });
  }

  protected errorString(call: string, code: unknown): string {
    const asked = asText(code);
    // Number("") is 0, so without the first check an empty code would be looked up as code 0. An
    // unknown code answers "".
    const text = asked && (ERROR_STRINGS[this.version][Number(asked)] ?? "");
    // Logs "0" without touching errorCode, so asking for a text doesn't wipe out the error that it
    // is about.
    LogSCOAPICall(this.cmi, call, asked, asked ? text : "No error string found!", "0");
    return text;
  }

  protected diagnostic(call: string, param: unknown): string {
    // The reason is given out once. Until a new one is set, later calls answer the last error code
    // instead.
    const text = this.cmi.diagnostic || this.errorCode;
    this.cmi.diagnostic = "";
    LogSCOAPICall(this.cmi, call, asText(param), text, "0");
    return text;
  }

  private refusal(operation: Operation, element: string): string | undefined {
    if (!this.Initialized) return this.notRunning(operation);
    return element ? undefined : BAD_ARGUMENT;
  }

  private notRunning(operation: Operation): string {
    // Reached only while not running, so Terminated alone tells after from before.
    return this.codes.notRunning[operation][this.Terminated ? 1 : 0];
  }

  /** For the operations whose argument must be empty. */
  private answerBare(call: string, param: unknown, step: () => string | undefined): string {
    // The step runs only for an empty argument: Initialize("x") answers "false" with code 201 and
    // starts nothing.
    return this.answer(call, asText(param), "", asText(param) ? BAD_ARGUMENT : step());
  }

  private answer(call: string, name: string, value: string | number, fault: string | undefined): string {
    // Success resets the code to "0", so GetLastError speaks of the latest operation only. The
    // package gets "true" or "false" as text.
    this.errorCode = fault ?? "0";
    LogSCOAPICall(this.cmi, call, name, value, this.errorCode);
    return String(!fault);
  }
}

/** What a package finds as `API`. */
export class SCORM_API_1_2 extends Runtime {
  constructor(cmi: DataModel) {
    super(cmi, "1.2");
  }

  /**
   * Arrow functions keep their `this`, so the calls still work when a package takes them off the
   * object.
   */
  LMSInitialize = (param?: unknown) => this.start("LMSInitialize", param);
  LMSFinish = (param?: unknown) => this.finish("LMSFinish", param);
  LMSGetValue = (element: unknown) => this.read("LMSGetValue", element);
  LMSSetValue = (element: unknown, value: unknown) => this.write("LMSSetValue", element, value);
  LMSCommit = (param?: unknown) => this.commit("LMSCommit", param);
  LMSGetLastError = () => this.errorCode;
  LMSGetErrorString = (code: unknown) => this.errorString("LMSGetErrorString", code);
  LMSGetDiagnostic = (param?: unknown) => this.diagnostic("LMSGetDiagnostic", param);
}

/** What a package finds as `API_1484_11`. */
export class SCORM_API_2004 extends Runtime {
  constructor(cmi: DataModel) {
    super(cmi, "2004");
  }

  Initialize = (param?: unknown) => this.start("Initialize", param);
  Terminate = (param?: unknown) => this.finish("Terminate", param);
  GetValue = (element: unknown) => this.read("GetValue", element);
  SetValue = (element: unknown, value: unknown) => this.write("SetValue", element, value);
  Commit = (param?: unknown) => this.commit("Commit", param);
  GetLastError = () => this.errorCode;
  GetErrorString = (code: unknown) => this.errorString("GetErrorString", code);
  GetDiagnostic = (param?: unknown) => this.diagnostic("GetDiagnostic", param);
}
