/*
 * Exercises sign-up, the choice of a class and the forgotten password through their screens, on a
 * simulated phone and portal. The sign-up tests change some fields of one valid form, submit it
 * and look at the text shown, the requests sent and the records left behind. Page changes are
 * mocked, so a finished sign-up shows as a call of openPage. Views and answers arrive later than
 * the tap, which is why the tests wait for a view, a text or that call before they compare.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { chooseGeneric, open, startPage, startSignedIn } from "../../../test/app";
import { expectCleanConsole, message, press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { readRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { openPage } from "../../core/pages";
import { edition } from "../../edition/edition";
import { loadSigninPage } from "../../shell/signout";
import { field } from "../../widgets/credentials";

vi.mock("../../core/pages");

/**
 * A form that must be accepted as it stands, with a hyphen, an accent, an apostrophe, a plus sign,
 * and a password with a quote, a backslash and outer spaces. The parent's address may stay empty.
 */
const FORM = {
  firstname: "Anne-Marie",
  grade: "AGE 9-10 SP",
  parent_name: "José D'Souza",
  parent_num: "5550001234",
  parent_email: "",
  email: "mia+maths@riverside.school",
  password: ' a"b\\c ',
};
type Form = Partial<typeof FORM>;

beforeEach(() => {
  vi.mocked(openPage).mockClear();
  startPage();
});

const shown = (view: string) => vi.waitUntil(() => CONTROLLER.activeViewName === view);
/**
 * Stays fulfilled once openPage has been called, so a second wait in one test needs mockClear
 * first.
 */
const reopened = () => vi.waitUntil(() => vi.mocked(openPage).mock.calls.length);
const told = (words: string) => vi.waitFor(() => expect(text("#error-text")).toContain(words));
/**
 * Bodies travel as URI-encoded JSON. Requests are filtered by path before parsing, so other bodies
 * needn't have that shape; the order of sending is kept.
 */
const sent = (path: string) =>
  phone.requests
    .filter(({ address }) => address.startsWith(path))
    .map(({ body }) => JSON.parse(decodeURIComponent(body)));

/**
 * Returns right after the tap, without waiting for the outcome; the caller has to wait for the
 * sign that it expects.
 */
async function register(changes: Form = {}): Promise<void> {
  await open("Register");
  for (const [name, value] of Object.entries({ ...FORM, ...changes })) field(`register_${name}`).value = value;
  tap("#register_submit");
}

/**
 * The grade "0" is the entry that counts as not chosen. With any single field filled, the general
 * message gives way to the one for the first fault.
 */
const NOTHING = { firstname: "", grade: "0", parent_name: "", parent_num: "", email: "", password: "" };

// The third column names the field that has the focus afterwards, empty for none, and the fourth
// is the value left in it. The address "mia" is thus cleared when refused, while the blank
// password stays.
test.each<[Form, string, string, string?]>([
  [NOTHING, "Please enter all the fields", "firstname", ""],
  [{ ...NOTHING, grade: FORM.grade }, "Enter Firstname.", "firstname", ""],
  [{ firstname: "M1a" }, "Enter alphabet only", ""],
  [{ grade: "0" }, "Select a grade", "grade", "0"],
  [{ parent_name: "" }, "Enter Parent's Name", "parent_name", ""],
  [{ parent_name: "L3na" }, "Enter alphabet only", "parent_name", ""],
  [{ parent_num: "" }, "Enter Parent's contact Number", ""],
  [{ parent_num: "55500 1234" }, "Please provide a valid mobile number.", "parent_num", ""],
  [{ email: "" }, "Please enter username.", "email", ""],
  [{ email: "mia" }, "Please provide a valid username.", "email", ""],
  [{ parent_email: "lena" }, "Invalid Email Address", "parent_email", ""],
  [{ password: " " }, "Please provide the Password", "password", " "],
  [{ email: "student@school.test" }, "The Email Id already exists.", ""],
])("a form with %j says %j", async (changes, fault, focused, left) => {
  await register(changes);
  await told(fault);
  const [active] = all<HTMLInputElement>("form :focus");
  expect([active?.id.replace("register_", "") ?? "", active?.value]).toEqual([focused, left]);
  expect(sent("/api/createuser")).toEqual([]);
});

test("the welcome page leads to the sign-in and to the form, and Back from that to the sign-in", async () => {
  expectCleanConsole();
  await open("Welcome");
  tap("#welcome_signin");
  await shown("Signin");
  await open("Welcome");
  tap("#welcome_register");
  await shown("Register");
  expect(text("#register_grade option")).toContain("5");
  // Register was reached from the welcome page, yet Back goes to the sign-in and not to where the
  // user came from.
  CONTROLLER.onBack();
  await shown("Signin");
});

test("offline the form sends nothing", async () => {
  phone.online = false;
  await register();
  await told("Internet is required.");
  expect(phone.requests).toEqual([]);
});

test("a free number proposes its user name, a taken one the name with an a", async () => {
  const leaveNumber = async (): Promise<string> => {
    await open("Register");
    field("register_parent_num").value = "+555000123";
    // Setting a value by script fires no event, so leaving the field has to be played. The
    // proposal is read with no wait and must therefore be there when the handler returns.
    field("register_parent_num").dispatchEvent(new Event("blur"));
    return field("register_email").value;
  };
  expect(await leaveNumber()).toBe("+555000123@school.test");
  // A status of true means that the name is taken, so "+555000123" is proposed with an "a" before
  // it.
  answer("/api/isuserexist", [{ status: true }]);
  expect(await leaveNumber()).toBe("a+555000123@school.test");
  await told("Username +555000123@school.test is already registered.");
});

test("a sign-up is sent once and as typed, and the new student has a programme and signs in again offline", async () => {
  await register();
  // A second tap while the first is still at work. The comparison below demands exactly one
  // request, as arrays must match in length.
  tap("#register_submit");
  await reopened();
  // The password loses its outer spaces but keeps quote and backslash, and the age group chosen in
  // the form is sent as grade "5".
  expect(sent("/api/createuser")).toMatchObject([{ password: 'a"b\\c', grade: "5", groups: "AGE 9-10 SP, SP Batch2" }]);
  expect(sent("/api/createuser")[0]).not.toHaveProperty("parentemail");
  startPage();
  await open("HomePage");
  expect(text("#program_completion h2")).toBe("Tarrow Advantage Completion");

  loadSigninPage();
  await shown("Signin");
  phone.online = false;
  // The sign-up has already called openPage; without this the last wait would succeed before the
  // offline sign-in had done anything.
  vi.mocked(openPage).mockClear();
  field("signin_email").value = FORM.email;
  field("signin_password").value = FORM.password.trim();
  tap("#signin_submit");
  await reopened();
});

test("a sign-up that stops after the portal has made the user leaves nobody on the phone", async () => {
  answer("/api/getgroupsforuser", []);
  await register();
  await told("User group(s) not supported");
  // Neither the current user nor an entry among the stored users may remain, though the portal
  // already has the account.
  expect([readRecord("currentuser", 1), Platform.getObjectsOfType("user")]).toEqual([undefined, ""]);
});

describe("with a choice of classes", () => {
  beforeEach(chooseGeneric);

  test("one stream registers at once, and a second try goes on with the user that the first has made", async () => {
    edition.APP_USER_GROUPS = [{ nid: "12", title: "Science" }];
    // A job left from before, with the timestamp 77. After the sign-up there must still be one
    // job, with that timestamp kept and the new group in its address.
    Platform.registerCronJob("http://school.test/?timestamp=77&uid=1", 1, "objectsmodified-Science");
    await register();
    await shown("Class");
    // Lets the installation fail after the user has been created, which is the state that the
    // second press must cope with.
    answer("/api/getuserproducts", "", 500);
    press("Class 4");
    await vi.waitFor(() => expect(message()).toContain("Installation cannot be completed."));
    expect(readRecord("currentuser", 1)).toBeUndefined();
    answer("/api/getuserproducts", []);
    press("Class 4");
    await reopened();
    // Index 1 is the request of the second try, which posts to the same path again.
    expect(sent("/api/createuser")[1]).toMatchObject({ groups: "Science", stream: "science", role: "Student" });
    expect(JSON.parse(Platform.getAllCronJobs())).toMatchObject([
      { url: expect.stringMatching(/=77&.*groups=Science$/) },
    ]);
  });

  test.each([
    ["offline", () => Object.assign(phone, { online: false }), "Internet is required."],
    ["without the list", () => answer("/mobiledata/class.json", "", 404), "contact Riverside support"],
  ])("%s the message leads back to the form", async (_case, breakIt, words) => {
    breakIt();
    CONTROLLER.loadView("Class");
    await vi.waitUntil(() => byId("register_submit"));
    expect(message()).toContain(words);
  });
});

describe("a forgotten password", () => {
  async function ask(email: string): Promise<void> {
    await open("ForgotPassword");
    field("signin_fgp_input").value = email;
    tap("#signin_fgp_submit");
  }

  test.each([
    [401, "your account is blocked"],
    [404, "User is not registered"],
    [405, "Parent's email id is not registered"],
    [0, "Internet is required."],
  ])("tells the status %i", async (status, words) => {
    answer("/api/forgot/password", "", status);
    // 0 isn't an HTTP status: that row takes the phone off the network.
    phone.online = status !== 0;
    await ask("second@school.test");
    await told(words);
  });

  test("is no longer checked against the digest on this phone", async () => {
    startSignedIn();
    await ask("second@school.test");
    await shown("Signin");
    // Asking for someone else's address must not force the stored student to the portal.
    expect(readRecord("currentuser", 1)).not.toHaveProperty("loginRequiredOnline", true);
    // The stray space and the capital must not hide that this is the stored student. Once marked,
    // he can't sign in offline with the old password.
    await ask(" Student@school.test ");
    await shown("Signin");
    expect(readRecord("currentuser", 1)).toMatchObject({ uid: "9001", loginRequiredOnline: true });
  });

  // A longer name keeps its first and last two letters, as "abcdefghi" shows. For "abcd" those
  // would be the whole name, so all of it is covered. An empty address leaves the message without
  // one.
  test.each([
    [undefined, ": gr***********mi@school.test"],
    ["abcdefghi@home.test", ": ab*******hi@home.test"],
    ["abcd@home.test", ": ****@home.test"],
    ["", ""],
  ])("never shows the whole address %j, also within another's session", async (parent_mail, address) => {
    startSignedIn();
    if (parent_mail !== undefined) answer("/api/getuserinfo", [{ parent_mail }]);
    await ask("second@school.test");
    await shown("Signin");
    expect(message()).toMatch(/^An email has been sent/);
    expect(message().split("email id")[1]).toBe(`${address}. Please Signin to continue`);
  });
});
