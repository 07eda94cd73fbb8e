/*
 * Writes a package's calls, and what it runs in, as lines with a time stamp. Each line is added to
 * the data model's log if save_log is set, and to the log element if the page has one.
 */
import type { DataModel } from "./data-model";
import { _timestamp_to_time, twoDigitsEach } from "./time";

/** Writes one call of a package into the log: `SetValue("cmi.location", "3") => 0`. */
export function LogSCOAPICall(cmi: DataModel, call: string, name: string, value: string | number, code: string): void {
  const shown = name === "cmi.suspend_data" && !cmi.log_suspend ? "(Value Omitted)" : value;
  // Matches LMSGetValue too. A read shows its value after the dash, because it is the answer and
  // not an argument.
  const line = call.endsWith("GetValue") ? `${call}("${name}") - ${shown}` : `${call}("${name}", "${shown}")`;
  // The reason is only read here, not cleared, so the package can still fetch it.
  const reason = Number(code) > 0 && cmi.diagnostic ? ` (${cmi.diagnostic})` : "";
  AppendToSCOLog(cmi, `${line} => ${code}${reason}`);
}

/** What the package runs in. A page that looks for the Flash plug-in tells so in the global `FlashDetect`. */
export function logStart(cmi: DataModel): void {
  const flash: { installed?: boolean; raw?: string } = Reflect.get(window, "FlashDetect") ?? {};
  AppendToSCOLog(cmi, `User Agent: ${navigator.userAgent}`);
  AppendToSCOLog(cmi, flash.installed ? `Flash is installed - Version info: ${flash.raw}` : "Flash was not detected");
}

function AppendToSCOLog(cmi: DataModel, text: string): void {
  const line = `${FormatSCOLogTimeStamp(new Date())} - ${text}`;
  if (cmi.save_log) cmi.log += `${line}\n`;
  UpdateSCOLog(line);
}

function FormatSCOLogTimeStamp(time: Date): string {
  // getMonth() counts from 0, so January needs the 1.
  const day = twoDigitsEach([time.getMonth() + 1, time.getDate(), time.getFullYear()], "/");
  return `${day} ${_timestamp_to_time(time.getTime() / 1000)}`;
}

function UpdateSCOLog(line: string): void {
  // append() adds the line as text, so markup in a value is shown and not run.
  document.getElementById("sco-node-log")?.append(line, document.createElement("br"));
}
