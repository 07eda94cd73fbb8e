/*
 * Drives the sign-in form as a student would, on a simulated phone and portal, and checks both the
 * text shown and the records left on the device. The helper signIn returns the form's error text,
 * where an empty string means that none is shown. Page changes are mocked, so a restart of the app
 * is seen only as a recorded call of openPage and has to be played with startPage. Tests about
 * ended sessions first sign in through signedInBefore, because they need a stored user and
 * finished content.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { open, setForTest, startPage } from "../../../test/app";
import { answer, phone } from "../../../test/phone";
import { readRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import { leaveFor, openPage } from "../../core/pages";
import type { UserRecord } from "../../core/records";
import { onAccessDenied } from "../../core/session";
import { switches } from "../../edition/switches";
import { signedInUser } from "../../services/user/current-user";
import { callAccessDenied, loadSigninPage } from "../../shell/signout";

// Vitest hoists this call above the imports, so the views get the mocked openPage and leaveFor too
// and the test page is never left.
vi.mock("../../core/pages");

const STUDENT = "student@school.test";
const SECOND = "second@school.test";
const PASSWORD = "learn2026";

beforeEach(() => {
  // Recorded calls outlive a test. A leftover one would end the wait in signIn at once and spoil
  // the counts.
  vi.mocked(openPage).mockClear();
  startPage();
});

/** Fills in the form, submits it and gives the error text when everything has come to rest. */
async function signIn(email: string, password: string): Promise<string> {
  fill("signin_email", email);
  fill("signin_password", password);
  byId("signin_submit")?.click();
  const isBusy = () => phone.shown.progress !== undefined || phone.shown.wait !== undefined;
  // Either sign ends the wait: a call of openPage, after which a real page would be gone, or the
  // absence of both indicators. Clear the earlier calls first where a test has already reopened
  // the app, or the text is read too soon.
  await vi.waitUntil(() => vi.mocked(openPage).mock.calls.length || !isBusy());
  return byId("error-div")?.classList.contains("hidden") ? "" : (byId("error-text")?.textContent ?? "");
}

function fill(id: string, text: string): void {
  const field = byId<HTMLInputElement>(id);
  // A script could overwrite a read-only input, which a student can't. Skipping it keeps the
  // locked address, on which the test of the unshared phone relies.
  if (field && !field.readOnly) field.value = text;
}

/**
 * Leaves a stored user and completed content, then begins a new page with no recorded openPage
 * call, as if the app had been started again.
 */
async function signedInBefore(): Promise<void> {
  await open("Signin");
  await signIn(STUDENT, PASSWORD);
  vi.mocked(openPage).mockClear();
  startPage();
}

test("the first sign-in brings the content, keeps the password's digest only and starts the app anew", async () => {
  await open("Signin");
  // The box is read when the form is submitted, so it has to be ticked before signIn.
  byId("signin_rememberme")?.click();
  expect(await signIn(` ${STUDENT} `, PASSWORD)).toBe("");

  expect(openPage).toHaveBeenCalledWith("index", { ftl: "true" });
  expect(Platform.getBootstrapStatus()).toBe("completed");
  const user = readRecord<UserRecord>("currentuser", 1);
  expect(user).toMatchObject({ email: STUDENT, password: Platform.getMD5String(PASSWORD) });
  expect(user?.groups?.length).toBeGreaterThan(0);
  // The address was typed with a space on either side and must be remembered without them.
  expect(JSON.parse(Platform.getPreference("remember_me_details"))).toEqual({ email: STUDENT });
});

test("a session that has run out is resumed in the same page, with the password of today", async () => {
  await signedInBefore();
  CONTROLLER.getService("User").changePassword(PASSWORD, "changed");
  onAccessDenied();
  await vi.waitUntil(() => byId("signin_form"));
  // The portal decides here: the old password is refused although this student signed in with it
  // before, and the new one is accepted.
  expect(await signIn(STUDENT, PASSWORD)).toBe("The email and password do not match");
  expect(globalThis).not.toHaveProperty("doSetTimeout");
  expect(await signIn(STUDENT, "changed")).toBe("");
  expect(globalThis).toHaveProperty("doSetTimeout");

  await vi.waitUntil(() => CONTROLLER.activeViewName === "HomePage");
  // A resumed session loads a view in the running page, while a first sign-in reopens the app.
  expect(openPage).not.toHaveBeenCalled();
  expect(readUser()).toMatchObject({ loginRequiredOnline: false, password: Platform.getMD5String("changed") });
});

// Each row gives the case, the switch, the way the session ends and the student who must be signed
// in afterwards. In the last row the address is locked, so filling in the second student changes
// nothing and the first one is submitted.
test.each([
  ["another student may sign in", "true", onAccessDenied, SECOND],
  ["another student may sign in, also when an item was refused", "true", callAccessDenied, SECOND],
  ["only the same student may, where the phone isn't shared", "false", onAccessDenied, STUDENT],
] as const)("after the end of a session %s", async (_case, MULTIUSER_SUPPORT, end, next) => {
  setForTest(switches, { MULTIUSER_SUPPORT });
  await signedInBefore();
  end();
  await vi.waitUntil(() => byId("signin_form"));
  // The app was closed meanwhile.
  startPage();
  await open("Signin");
  expect(byId<HTMLInputElement>("signin_email")).toMatchObject({ value: STUDENT, readOnly: next === STUDENT });
  // Both students have the same password, so this succeeds in every row; only the stored address
  // tells who got in.
  expect(await signIn(SECOND, PASSWORD)).toBe("");
  expect(readUser().email).toBe(next);
});

test("after the activities were refused the password renews the session, and lets in without a network too", async () => {
  await signedInBefore();
  const user = CONTROLLER.getService("User");
  // Ends the session as a refused request does and waits for the form, so that it can be done
  // twice in one test.
  const refuse = async () => {
    user.logout();
    user.onAccesDenied();
    await vi.waitUntil(() => byId("signin_form"));
  };
  await refuse();
  expect(await signIn(STUDENT, PASSWORD)).toBe("");
  expect([user.isUserSessionActive(), signedInUser()?.email]).toEqual([true, STUDENT]);

  await refuse();
  phone.online = false;
  expect(await signIn(STUDENT, PASSWORD)).toBe("");
  // The single call comes from the offline sign-in, which reopens the app; the online one before
  // it went on in the same page. Getting in offline also shows that this kind of refusal leaves
  // loginRequiredOnline unset.
  expect([vi.mocked(openPage).mock.calls.length, signedInUser()?.email]).toEqual([1, STUDENT]);
});

test("whose session the portal has ended unnoticed doesn't get in without a network after Logout", async () => {
  await signedInBefore();
  answer("/api/user/isloggedin", "", 403);
  const { uid } = readUser();
  loadSigninPage();
  // Offline sign-in looks through the stored users, so the mark has to reach the user's own record
  // before the network is cut. The form alone could be there earlier.
  await vi.waitUntil(() => readRecord<UserRecord>("user", uid)?.loginRequiredOnline && byId("signin_form"));
  phone.online = false;
  expect(await signIn(STUDENT, PASSWORD)).toContain("Internet is required");
  phone.online = true;
  expect(await signIn(STUDENT, PASSWORD)).toBe("");
});

test("another student on the same phone gets content of his own", async () => {
  await signedInBefore();
  // Both students are read from the same record, so the first must be taken before the second
  // sign-in overwrites it.
  const first = readUser();
  loadSigninPage();
  await vi.waitUntil(() => byId("signin_form"));
  expect(await signIn(SECOND, PASSWORD)).toBe("");
  const second = readUser();
  expect(second.email).toBe(SECOND);
  expect(second.groups).not.toEqual(first.groups);
  expect(Platform.isUserExistInDB(JSON.stringify(second))).toBe(true);
});

test("an outside sign-in that can't be finished ends in the form, with the reason", async () => {
  Platform.setPreference("samlLogin", "true");
  await open("Signin");
  await vi.waitUntil(() => byId("signin_form"));
  expect(byId("error-text")?.textContent).toContain("Installation cannot be completed");
  // With the flag still set, the next opening would try to finish the outside sign-in again
  // instead of drawing the form.
  expect(Platform.getPreference("samlLogin")).toBe("");
});

describe("the form tells what is wrong and stays usable", () => {
  test.each([
    ["", "", "Please enter all the fields"],
    ["", PASSWORD, "Please enter username."],
    ["student@school", PASSWORD, "Please provide a valid username."],
    [STUDENT, "", "Please provide the Password"],
    [STUDENT, "wrong", "The email and password do not match"],
    ["nobody@school.test", PASSWORD, "User is not registered"],
  ])("%j with %j", async (email, password, text) => {
    await open("Signin");
    expect(await signIn(email, password)).toBe(text);
    expect(readRecord("currentuser", 1)).toBeUndefined();
    // The second try uses the same form without opening it again, which shows that a fault leaves
    // it working.
    expect(await signIn(STUDENT, PASSWORD)).toBe("");
  });

  test.each([
    ["/api/login/user", 500, "There is some problem while logging in. Please try later."],
    ["/api/getgroupsforuser", 500, "User group(s) not supported"],
  ])("%s fails", async (path, status, text) => {
    answer(path, "", status);
    await open("Signin");
    expect(await signIn(STUDENT, PASSWORD)).toBe(text);
    // The groups are asked for after the portal has accepted the password, so this also covers a
    // sign-in that breaks off halfway.
    expect(readRecord("currentuser", 1)).toBeUndefined();
  });

  test("the content can't be brought", async () => {
    answer("/api/phone/content", "", 500);
    await open("Signin");
    expect(await signIn(STUDENT, PASSWORD)).toContain("Contact Zolvane support");
    expect(readRecord("currentuser", 1)).toBeUndefined();
    expect(phone.shown.wait).toBeUndefined();
  });
});

describe("without a network", () => {
  test("nobody has signed in before: an alert says what is needed", async () => {
    phone.online = false;
    await open("Signin");
    // With no stored users signInOffline raises an alert and returns an empty outcome, hence no
    // text in the form itself.
    expect(await signIn(STUDENT, PASSWORD)).toBe("");
    expect(byId("alert_dialog")?.textContent).toContain("Internet is required.");
  });

  test("a known student gets in with his password, another one is told why not", async () => {
    await signedInBefore();
    loadSigninPage();
    phone.online = false;
    await open("Signin");
    expect(await signIn(SECOND, PASSWORD)).toBe("Internet is required.");
    expect(await signIn(STUDENT, "wrong")).toBe("The email and password do not match");
    expect(openPage).not.toHaveBeenCalled();
    // Addresses are compared without regard to case, so the capitals still find the stored
    // student.
    expect(await signIn(STUDENT.toUpperCase(), PASSWORD)).toBe("");
    expect(openPage).toHaveBeenCalledWith("index", { ftl: "true" });
  });

  test("a session that the portal has ended needs the portal", async () => {
    await signedInBefore();
    // The content is complete and the password right, so this mark alone is what keeps the student
    // out.
    CONTROLLER.getService("User").saveUser({ ...readUser(), loginRequiredOnline: true });
    phone.online = false;
    await open("Signin");
    expect(await signIn(STUDENT, PASSWORD)).toBe("Internet is required.");
    expect(openPage).not.toHaveBeenCalled();
  });
});

function readUser(): UserRecord {
  const user = readRecord<UserRecord>("currentuser", 1);
  if (!user) throw new Error("nobody is stored");
  return user;
}

test("a form with a partner's sign-up leaves for the partner's page, which is told the way back", async () => {
  await open("Signin");
  // The click handler sits on the wrapper and goes by the button's id, so a button added after
  // drawing works like one of the form's own.
  byId("signin_wrapper")?.insertAdjacentHTML("beforeend", `<button id="register_btn_submit"></button>`);
  phone.online = false;
  byId("register_btn_submit")?.click();
  expect(byId("error-text")?.textContent).toBe("Internet is required.");
  phone.online = true;
  byId("register_btn_submit")?.click();
  const pages = vi.mocked(leaveFor).mock.calls.map(([page]) => new URL(page).searchParams.get("redir"));
  // One entry for two clicks: the offline one must not leave the page. The timestamp is the one
  // stored when the form was drawn.
  expect(pages).toEqual([
    expect.stringContaining(`timestamp=${Platform.getPreference("senttimestamp")}&samlLogin=true`),
  ]);
});
