/*
 * Drives the user services through one MobileUserService against a simulated phone and portal. A
 * fresh sign-in precedes each test, and the tests then compare what an operation returns with what
 * the portal kept, which requests the phone recorded and which message the page shows. Replies can
 * be replaced path by path with `answer`, which is how refusals and broken documents are staged.
 * Within a test the order of calls matters, because earlier calls change what later ones are told.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { startSignedIn } from "../../../test/app";
import { message } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { closeDialog } from "../../core/dialogs";
import { portalGet } from "../../core/portal";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR, OTP_DOES_NOT_MATCH_MESSAGE } from "../../edition/messages";
import { MobileUserService } from "./user-service";

const user = new MobileUserService();
const TEACHER = JSON.stringify({ email: "teacher@school.test", password: "learn2026" });
const MARK = { uid: "9001", trainer_uid: "2", groups: "3", timestamp: 1_700_000_000 };

beforeEach(() => startSignedIn());

test("a remark comes back as it was typed, under its module's title", () => {
  const [remark, tag] = [`"Très" good & 100% — go on`, "A&B 1"];
  // Remark and tag go in already escaped, since setUserRemarks passes its text on untouched, while
  // getUserRemarks escapes the tag itself.
  const body = { uid: state.OBJECT_USER_ID, reviewer_uid: "9003", remark: escape(remark), tags: escape(tag) };
  expect(user.setUserRemarks(JSON.stringify(body))).toBe(200);
  expect(user.getUserRemarks(tag)).toMatchObject({ total_items: 1, 0: { remark } });
  // The last request is the lookup, so this checks that "A&B 1" was sent as "A%26B%201", the same
  // form it was stored under.
  expect(phone.requests.at(-1)?.body).toContain(`"tags":"A%26B%201"`);
});

test.each([undefined, "", "9001", "nobody"])(
  "a remark in the name of %j, who is no teacher, is refused",
  (reviewer_uid) => {
    // JSON.stringify drops a key whose value is undefined, so the first case sends no reviewer_uid
    // at all.
    const body = { uid: state.OBJECT_USER_ID, reviewer_uid, remark: "Perfect", tags: "Angles" };
    expect(user.setUserRemarks(JSON.stringify(body))).toBe(401);
    expect(user.getUserRemarks("Angles")).toEqual({ total_items: 0 });
  },
);

test.each([
  ["/api/set/userremarks", () => user.setUserRemarks("{}")],
  ["/api/adduserpoints", () => user.addUserPoints({ uid: "9001", rule: "", resource: "21", points: 50 })],
  ["/api/setparentfeedback", () => user.submitParentFeedback("Happy", 0, "21", "Maths")],
  ["/api/2.0/user/passcode/generate", () => user.generatePasscode(TEACHER)],
  ["/api/2.0/user/passcode/verify", () => user.verifyPasscode(`{"passcode":"123456"}`)],
])("a 403 of %s leads to the sign-in", async (path, send) => {
  answer(path, "", 403);
  send();
  // Gives work queued as a microtask its turn before the mark on the user is read.
  await Promise.resolve();
  expect(state.OBJECT_USER_DATA?.loginRequiredOnline).toBe(true);
});

test("attendance and a parent's feedback are kept by the portal", () => {
  // The same mark is sent twice: the first call gives true, the second the bare status 409.
  expect([user.markAttendance(MARK), user.markAttendance(MARK)]).toEqual([true, 409]);
  expect(user.getParentFeedback("21")).toBe(204);
  expect(user.submitParentFeedback("Happy", 0, "21", "Maths")).toBe(200);
  expect(user.getParentFeedback("21")).toBe(200);
  expect([user.getLastCompletedSubSkill("No such programme"), user.isUserSessionActive()]).toEqual([204, true]);
  // The network is up here; any status other than 200 and 204 is reported with the same text as a
  // lost connection.
  answer("/api/getparentfeedback", [], 500);
  expect(user.getParentFeedback("21")).toBe(INTERNET_ERROR);
});

test("a passcode is made and checked in the background too", async () => {
  // The promise's resolve function serves as the callback, so each await ends when the background
  // reply arrives.
  const grant = await new Promise((done) => user.generatePasscode(TEACHER, done));
  const holder = await new Promise((done) => user.verifyPasscode(JSON.stringify(grant), done));
  expect(holder).toMatchObject({ email: "teacher@school.test" });
});

test("a one-time code is good for one try", () => {
  const newCode = (): string => {
    expect(user.generateOtp(`{"mobile":"5550199"}`)).toEqual({ status: 200, data: { mobile: "5550199" } });
    const news = portalGet<{ description: string }[]>("/api/getallnotifications").data;
    return JSON.stringify({ otp: news?.at(-1)?.description.match(/\d{6}/)?.[0] });
  };
  const spent = newCode();
  // A wrong guess uses the code up: the right one then gets 403, and only a newly requested code
  // passes.
  expect(user.validateOtp(`{"otp":"1"}`)).toEqual({ status: 401, data: OTP_DOES_NOT_MATCH_MESSAGE });
  expect(user.validateOtp(spent)).toMatchObject({ status: 403 });
  expect(user.validateOtp(newCode())).toEqual({ status: 200 });
  expect(user.generateOtp(`{"mobile":"5550102"}`)).toMatchObject({ status: 406 });
});

test("banners and solutions come as documents", async () => {
  // The method is handed over without its object, so it must work without `this`.
  expect(await new Promise(user.getBannersInfo)).toContainEqual(expect.objectContaining({ title: expect.any(String) }));
  expect(user.getVesquoSolutionInfo()).toBeInstanceOf(Array);
  answer("/solutions.json", "<html>");
  expect(user.getVesquoSolutionInfo()).toBe(ERROR_MESSAGE);
});

test.each<[keyof MobileUserService, unknown[], string | undefined, string]>([
  ["generatePasscode", [TEACHER], undefined, ""],
  ["generateOtp", ["{}"], INTERNET_ERROR, ""],
  ["validateOtp", ["{}"], INTERNET_ERROR, ""],
  ["getBannersInfo", [vi.fn()], INTERNET_ERROR, ""],
  ["getVesquoSolutionInfo", [], INTERNET_ERROR, ""],
  ["submitParentFeedback", ["Happy", 50, "21", "Maths"], undefined, ""],
  ["markAttendance", [MARK], undefined, INTERNET_ERROR],
  ["getUserRemarks", ["Angles"], undefined, INTERNET_ERROR],
  ["setUserInfo", [{ first_name: "Rosa" }], undefined, INTERNET_ERROR],
])("offline %s asks nothing", (operation, args, result, told) => {
  closeDialog();
  phone.online = false;
  const before = phone.requests.length;
  // Array elements are evaluated from left to right, so the operation has run before the message
  // and the request count are read.
  expect([Reflect.apply(user[operation], user, args), message(), phone.requests.length]).toEqual([
    result,
    told,
    before,
  ]);
});
