/*
 * Exercises the tracking from the package's side, through the APIs of both versions, down to the
 * records that are posted or sent. Before each test a fresh `DataModel` is shared by one API
 * object of each version, and a spy collects the posted messages in `posted`. Time conversion is
 * tested directly, and the frame page with a frame and timers of its own. Within a test the order
 * of calls matters, because the model and the APIs keep their state from one call to the next.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { SCORM_API_1_2, SCORM_API_2004 } from "./api";
import { DataModel } from "./data-model";
import { startFramePage } from "./frame-page";
import type { ScormAdapterMessage } from "./messages";
import * as time from "./time";
import { formatData, initData } from "./values";

let cmi: DataModel;
let old: SCORM_API_1_2;
let api: SCORM_API_2004;
/**
 * The spy looks this variable up at each message, so a test may assign an empty array to start
 * counting afresh.
 */
let posted: ScormAdapterMessage[];

beforeEach(() => {
  posted = [];
  // In a window without a frame around it, `window.parent` is the window itself, so this catches
  // what is posted to the app.
  vi.spyOn(window, "postMessage").mockImplementation((message) => void posted.push(message));
  cmi = new DataModel();
  old = new SCORM_API_1_2(cmi);
  api = new SCORM_API_2004(cmi);
});
afterEach(() => {
  // Also takes back the replaced `send` of the requests, which would otherwise answer in later
  // tests.
  vi.restoreAllMocks();
  vi.useRealTimers();
});

// Each pair is checked in both directions. "P2M10DT5S" is 2 × 2,629,800 + 10 × 86,400 + 5 =
// 6,123,605.
test.each([
  ["PT1H2M5S", 3725],
  ["P2M10DT5S", 6_123_605],
  ["P1YT1S", 31_536_001],
  ["P", 0],
])("%s and %i seconds are the same", (text, seconds) => {
  expect([time._timeinterval_to_seconds(text), time._seconds_to_timeinterval(seconds)]).toEqual([seconds, text]);
});

test("odd times are rounded or count as nothing", () => {
  // Three decimals or a sign don't fit the pattern, so the whole text counts as 0.
  expect(["PT1.5S", "PT1.123S", "PT-5S"].map(time._timeinterval_to_seconds)).toEqual([2, 0, 0]);
  // A lone "30" means hours, hence 108,000. In the last text the unreadable and the negative part
  // are skipped, and 5 seconds remain.
  expect(["00:01:30.5", "30", "x:-1:5"].map(time._cmitimespan_to_seconds)).toEqual([91, 108_000, 5]);
  // Rounding the seconds carries nothing over to the minutes, so 59.6 gives 60 seconds.
  expect([59.6, 360_000].map(time._seconds_to_cmitimespan)).toEqual(["00:00:60", "100:00:00"]);
});

// Each row holds the name, the values written in turn, the answer to the last write, what is then
// read, and the name to read if it is another one. The count of 1 after the refused
// "interactions.0.nothing" shows that the walk adds the entry before the last part fails.
test.each<[string, unknown[], string, string | number, string?]>([
  ["cmi.location", [7], "true", "7", "cmi.core.lesson_location"],
  ["cmi.score.raw", ["80 points", "none"], "true", 80, "cmi.core.score.raw"],
  ["cmi.core.score.scaled", ["1"], "false", ""],
  ["cmi.completion_status", ["completed", "incomplete"], "true", "completed"],
  ["cmi.success_status", ["failed", "passed", "failed"], "true", "passed"],
  ["cmi.core.lesson_status", ["passed", "incomplete"], "true", "incomplete"],
  ["cmi.core.lesson_status", ["failed", "nonsense"], "true", "failed", "cmi.success_status"],
  ["cmi.exit", ["suspend"], "true", ""],
  ["cmi.session_time", ["PT1M30S"], "true", "00:01:30", "cmi.core.total_time"],
  ["cmi.comments", ["one", "two"], "true", 1, "cmi.comments_from_learner._count"],
  ["cmi.comments_from_lms.0.comment", ["x"], "false", 0, "cmi.comments_from_lms._count"],
  ["cmi.interactions.0.nothing", ["x"], "false", 1, "cmi.interactions._count"],
  ["cmi.interactions.1.id", ["x"], "false", 0, "cmi.interactions._count"],
  ["cmi.interactions.0.correct_responses.0.pattern", ["a"], "true", "a"],
  ["cmi.interactions.0.objectives.1.id", ["a"], "false", ""],
  ["cmi.interactions.0.timestamp", ["2026-03-01T09:30", "1969", "soon"], "true", "2026-03-01T09:30:00"],
  ["cmi.objectives.0.status", ["passed"], "true", "passed", "cmi.objectives.0.completion_status"],
  ["adl.nav.request", ["continue"], "true", "false", "adl.nav.request_valid.continue"],
  ["cmi.learner_id", ["me"], "false", ""],
  ["cmi._version", ["2"], "false", "1.0"],
  ["cmi.constructor", ["x"], "false", ""],
])("%s written with %j answers %s", (element, values, answer, value, readAs = element) => {
  api.Initialize("");
  expect(values.map((one) => api.SetValue(element, one)).at(-1)).toBe(answer);
  expect(api.GetLastError()).toBe(answer === "true" ? "0" : "351");
  // Reading gives "" and error "0" even for names that were refused or can't be read.
  expect([api.GetValue(readAs), api.GetLastError()]).toEqual([value, "0"]);
});

test("calls at the wrong time give their version's codes", () => {
  // The error code is fetched right after each call, before the next one can replace it. The
  // functions are called detached, so they have to work without their object.
  const codes = (lastError: () => string, ...calls: (() => unknown)[]) =>
    calls.map((call) => `${call()} ${lastError()}`).join(", ");
  const [get, set] = [() => api.GetValue("cmi.mode"), () => api.SetValue("cmi.location", "1")];
  const round = [get, set, api.Commit, api.Terminate];
  expect(codes(api.GetLastError, ...round)).toBe(" 122, false 132, false 142, false 112");
  expect(codes(api.GetLastError, () => api.Initialize("x"), api.Initialize, api.Initialize, ...round)).toBe(
    "false 201, true 0, false 103, normal 0, true 0, true 0, true 0",
  );
  // After the end the codes differ from those before the start, 123 instead of 122 for example,
  // and a new start is accepted.
  expect(codes(api.GetLastError, ...round, api.Initialize)).toBe(" 123, false 133, false 143, false 113, true 0");

  const refused = () => old.LMSSetValue("cmi.core.student_id", "me");
  // The 2004 object has just been started again on the same model, yet this one still answers 301:
  // each API tracks its own start and end.
  expect(codes(old.LMSGetLastError, refused, old.LMSInitialize, refused, old.LMSFinish, old.LMSCommit)).toBe(
    "false 301, true 0, false 101, true 0, false 301",
  );
  expect([old.LMSGetErrorString("301"), api.GetErrorString(301), api.GetErrorString("")]).toEqual([
    "Not initialized",
    "General get failure",
    "",
  ]);
  // The whole list is compared, so an extra message from one of the refused commits would show up
  // here.
  expect(posted.map(({ message }) => message)).toEqual(["LMSCommit", "LMSCommit", "LMSFinish"]);
});

test("a record comes back as it was written, without the run's own exit and time, and stays out of the log", () => {
  // Quotes, a backslash and a letter beyond ASCII would reveal an error in quoting.
  const secret = 'a "b" \\ ü';
  // An untouched model yields just the 12 tracked fields: the unwritten exit, a session time of 0
  // and the empty lists are left out.
  expect(Object.keys(JSON.parse(formatData(cmi.values)))).toHaveLength(12);
  api.Initialize("");
  api.SetValue("cmi.interactions.0.correct_responses.0.pattern", "a");
  api.SetValue("cmi.interactions.1.id", "second");
  api.SetValue("cmi.session_time", "PT45S");
  expect(posted).toEqual([]);
  api.SetValue("cmi.exit", "");
  api.SetValue("cmi.suspend_data", secret);
  // These two are taken out because `initData` doesn't restore them. An exit of "" is in the
  // record all the same, as it counts as written.
  const { exit, session_time, ...kept } = posted[1].data ?? {};
  expect([exit, session_time, kept.suspend_data]).toEqual(["", 45, secret]);
  expect(cmi.log).toContain('SetValue("cmi.suspend_data", "(Value Omitted)") => 0');

  const next = new DataModel();
  // The first two texts have to change nothing, or the comparison below would fail.
  for (const text of ["no JSON", "null", JSON.stringify(posted[1].data)]) initData(next.values, text);
  expect(JSON.parse(formatData(next.values))).toEqual(kept);
  // The empty list was left out of the record, and the new `Interaction` supplies it again.
  expect(next.getValue("cmi.interactions.1.correct_responses._count")).toBe(0);
});

test("a package hears that its values are too long, and what it had before stays", () => {
  // One such text is accepted, two in one value are refused, and three in separate values add up
  // to 1,200,000 characters, which only the commit turns down.
  const long = "x".repeat(400_000);
  api.Initialize("");
  api.SetValue("cmi.suspend_data", "page 1");
  expect([api.SetValue("cmi.suspend_data", long + long), api.GetLastError()]).toEqual(["false", "351"]);
  expect(api.GetValue("cmi.suspend_data")).toBe("page 1");
  expect(api.Commit("")).toBe("true");

  for (const at of [0, 1, 2]) expect(api.SetValue(`cmi.interactions.${at}.learner_response`, long)).toBe("true");
  posted = [];
  expect([api.Commit(""), api.GetLastError(), posted]).toEqual(["false", "391", []]);
  expect(api.GetDiagnostic("")).toContain("1000000 characters");
});

test("with addresses of its own the model loads and stores there, and tells once why it couldn't", () => {
  const reply = (status: number, responseText: string) =>
    vi.spyOn(XMLHttpRequest.prototype, "send").mockImplementation(function (this: XMLHttpRequest) {
      // Own properties on the request hide the getters of its prototype. Nothing fires later, so
      // the answer has to be there as soon as `send` returns.
      Object.defineProperties(this, { status: { value: status }, responseText: { value: responseText } });
    });
  Object.assign(cmi, { lms_init_url: "/init", lms_commit_url: "/commit" });
  reply(404, "");
  // The diagnostic gives the reason once and after that just the code.
  expect([api.Initialize(""), api.GetDiagnostic(""), api.GetDiagnostic("")]).toEqual([
    "false",
    "Requested page not found. [404]",
    "102",
  ]);
  reply(200, '{"total_time":600}');
  api.Initialize("");
  api.SetValue("cmi.session_time", "PT1M30S");
  // 600 saved seconds and 90 of this run make 690, that is 11 minutes and 30 seconds.
  expect(api.GetValue("cmi.total_time")).toBe("PT11M30S");
  // Status 200 alone isn't enough: with this reply text the commit fails, and the text becomes the
  // diagnostic.
  reply(200, "disk full");
  expect([api.Commit(""), api.GetLastError(), api.GetDiagnostic("")]).toEqual(["false", "391", "disk full"]);
  reply(200, "store complete");
  // A successful store sets the session time back to 0, and with these addresses nothing has been
  // posted to the app.
  expect([api.Commit(""), cmi.values.session_time, posted]).toEqual(["true", 0, []]);
});

// The first path is decoded twice, by the query and by `decodeURI`: "%252520" becomes "%2520" and
// then "%20". A null source isn't the app's window, so its message is ignored; the last path loads
// without any message.
test.each([
  ["http://p.test/a%252520b%2Bc.html", window, "http://p.test/a%20b+c.html"],
  ["javascript:alert(1)", window, ""],
  ["http://p.test/a.html", null, ""],
  ["http://p.test/story_html5.html", null, "http://p.test/story_html5.html"],
])("the frame page with the path %s loads only web pages, and only on the app's word", (path, source, loaded) => {
  // The fake clock has to be in place before the message arrives, so that `runAllTimers` can skip
  // the delay before the package is shown.
  vi.useFakeTimers();
  const frame = document.createElement("iframe");
  startFramePage(frame, `http://p.test/frame.html?path=${path}`);
  window.dispatchEvent(new MessageEvent("message", { source, data: { message: "InitData", data: {} } }));
  vi.runAllTimers();
  expect(frame.src).toBe(loaded);
});
