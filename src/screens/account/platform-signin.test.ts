/*
 * Drives the platform's sign-in through its drawn form, with replies of the portal set by
 * answer(), and then reads what the phone has stored. The cases cover refused addresses, failed
 * products and content, a change of student, the choice of groups, the firm's own page and the
 * error screens. Page changes are mocked, so a completed sign-in shows as a call of openPage. Each
 * test starts from a fresh generic edition.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startPage, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone, schoolPortal } from "../../../test/phone";
import { readRecord } from "../../../test/records";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { leaveFor, openPage } from "../../core/pages";
import { portalGet, readReply } from "../../core/portal";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { acceptOutsideSignIn } from "../../services/user/outside-signin";
import { getUserProducts } from "../../services/user/products";
import { loadSigninPage } from "../../shell/signout";
import { onSocialLoginSuccess } from "../../shell/social-signin";
import { field } from "../../widgets/credentials";
import { filterGroupsData } from "./product-arrival";

// Leaving and opening pages become recorded calls; reopened() and the test of the firm's address
// read them.
vi.mock("../../core/pages");

beforeEach(() => {
  // reopened() counts calls of openPage, so one left from an earlier test would end its wait too
  // early.
  vi.clearAllMocks();
  chooseGeneric();
  startPage();
});

const shown = (view: string) => vi.waitUntil(() => CONTROLLER.activeViewName === view);
/**
 * A count of 0 is falsy and keeps waitUntil polling; the first call ends it.
 */
const reopened = () => vi.waitUntil(() => vi.mocked(openPage).mock.calls.length);

async function signIn(email: string, password = "learn2026"): Promise<void> {
  await open("Signin");
  field("signin_email").value = email;
  field("signin_password").value = password;
  tap("#signin_submit");
}

test.each([
  ["", "Email field cannot be left empty"],
  ["rosa", "Invalid Email Address"],
])("the address %j is refused with %j", async (email, fault) => {
  await signIn(email);
  // The refused address is also emptied from its field, hence the second value.
  expect([text("#error-text"), field("signin_email").value]).toEqual([fault, ""]);
});

test("a 403 on the products stores nobody", async () => {
  answer("/api/getuserproducts", "", 403);
  await signIn("student@school.test");
  await vi.waitFor(() => expect(text("#error-text")).toContain("Installation cannot be completed."));
  // No current user, no stored user and no wait dialog left open: three values, all undefined.
  expect([readRecord("currentuser", 1), readRecord("user", "9001"), phone.shown.wait]).toEqual(
    Array(3).fill(undefined),
  );
});

test("a second student on the phone gets his own content", async () => {
  startSignedIn();
  // The first student's content stays on the phone here, so the second sign-in must not take it
  // for his own.
  loadSigninPage();
  await shown("Signin");
  await signIn("second@school.test");
  await reopened();
  expect(JSON.parse(Platform.getUserLearningPath("9002"))).toHaveLength(1);
});

test("content that fails to come signs its student not in, and keeps nobody else out", async () => {
  startSignedIn();
  loadSigninPage();
  await shown("Signin");
  answer("/api/phone/content", "", 500);
  await signIn("second@school.test");
  await vi.waitFor(() => expect(text("#error-text")).toContain("refused the content (500)"));
  expect(readRecord("currentuser", 1)).toBeUndefined();

  // Offline from here on: the student who was on this phone before signs in with what it has kept,
  // although the other's download has just failed.
  phone.online = false;
  await signIn("student@school.test");
  await reopened();
  expect(readRecord("currentuser", 1)).toMatchObject({ uid: "9001" });
});

test("of several products the main one chooses among the edition's groups", async () => {
  edition.APP_USER_GROUPS = [{ nid: "12", title: "Biology" }];
  // Two products, so groupsOfMainProduct applies. The first has 11 and 12, the edition owns only
  // 12, and 12 is left; 13 of the second product plays no part.
  answer("/api/getuserproducts", [{ type: "course", groups: ["11", "12"] }, { groups: ["13"] }]);
  await signIn("student@school.test");
  await reopened();
  expect(readRecord("currentuser", 1)).toMatchObject({ groups: ["12"] });
});

test("a product without a type keeps nobody out", async () => {
  // One product is fewer than the two that groupsOfMainProduct needs, so the groups of the sign-in
  // stand. Its missing type must not break the later look for "course".
  answer("/api/getuserproducts", [{ nid: "9201", title: "Maths" }]);
  await signIn("student@school.test");
  await reopened();
  startSignedIn();
  await open("AllSubjects");
  expect(message()).toBe("");
});

test.each([
  ["Classic Maths", false],
  ["Maths", true],
])("with the main product %j activities and books stay: %s", (title, stay) => {
  startSignedIn();
  // The products are the stored ones with the title replaced, since filterGroupsData goes by the
  // first product's title.
  filterGroupsData((getUserProducts("9001") || []).map((product) => ({ ...product, title })));
  // getObjectsOfType gives an empty string once the last object of a type is removed.
  expect(["activity", "book"].map((type) => Platform.getObjectsOfType(type) !== "")).toEqual([stay, stay]);
});

test("where the app fills the store itself, the user and his products are kept and the download begins", async () => {
  state.NETWORK_BOOTSTRAP = true;
  await open("Signin");
  // Stubbed only after the form is open, because open() may need the real loadView; from here
  // "Bootstrap" is recorded and not drawn.
  const load = vi.spyOn(CONTROLLER, "loadView").mockImplementation(() => {});
  field("signin_email").value = "student@school.test";
  field("signin_password").value = "learn2026";
  tap("#signin_submit");
  await vi.waitFor(() => expect(load).toHaveBeenCalledWith("Bootstrap", expect.arrayContaining(["11"])));
  load.mockRestore();
  expect([readRecord("currentuser", 1), getUserProducts("9001")]).toMatchObject([{ uid: "9001" }, expect.any(Array)]);
  // The flag must be down again, or the next arrival would take the bootstrap way once more.
  expect(state.NETWORK_BOOTSTRAP).toBe(false);
});

test("the firm's address leads to its page, whose proof signs in once; an address alone doesn't", async () => {
  // Set before the form opens: drawForm binds the keyup listener only while this is on.
  switches.SAML_LOGIN = "true";
  const SAM = "sam@quorvel.test";
  const type = (address: string): boolean => {
    field("signin_email").value = address;
    field("signin_email").dispatchEvent(new Event("keyup"));
    return field("signin_password").readOnly;
  };
  await open("Signin");
  // "rosa" is no valid address, so the password keeps the lock it had from the start. The school's
  // address unlocks it. The firm's address in capitals is lowered before the comparison and locks
  // it again.
  expect(["rosa", "rosa@school.test", SAM.toUpperCase()].map(type)).toEqual([true, false, true]);
  // The first call of leaveFor holds the firm's page as its first argument.
  const [[page]] = vi.mocked(leaveFor).mock.calls;
  const redirect = new URL(page).searchParams.get("redirect") ?? "";
  expect(redirect).toContain(`index.html?timestamp=${Platform.getPreference("senttimestamp")}&samlLogin=true`);
  // Here the page and the portal don't share their origin.
  expect(readReply(Platform.makeHttpGetCall(page)).status).toBe(400);

  // Posts the firm's form straight to the simulated portal and gives the address it redirects to,
  // or undefined if it refuses.
  const send = (password: string) =>
    schoolPortal()({
      method: "POST",
      address: page.replace(Platform.getPortalDomain(), ""),
      body: `email=${SAM}&password=${password}`,
      session: "",
      origin: window.location.origin,
    }).location;
  expect(send("wrong")).toBeUndefined();
  const proof = new URL(send("learn2026") ?? "").searchParams.get("proof") ?? "";
  // Neither an address without a proof nor one with a made-up proof is accepted.
  expect([acceptOutsideSignIn(SAM), acceptOutsideSignIn(SAM, "forged")]).toEqual([false, false]);
  expect(acceptOutsideSignIn(SAM, proof)).toBe(true);
  // The proof is used up by the acceptance above, so the portal refuses it the second time.
  expect(portalGet("/api/login/redirect", { email: SAM, proof }).status).toBe(403);
  // Nothing is tapped here: opening the form is enough to complete the accepted sign-in.
  await open("Signin");
  await reopened();
  expect(readRecord("currentuser", 1)).toMatchObject({ email: SAM });
});

test("a sign-in elsewhere that fails lands on the welcome page with its reason", async () => {
  // The address is unknown to the portal, so the reason is shown and the socialLogin preference is
  // set back to "false".
  onSocialLoginSuccess("nobody@school.test");
  await shown("SigninLanding");
  expect([text("#error-div"), Platform.getPreference("socialLogin")]).toEqual(["User is not registered", "false"]);
  press("Register");
  await shown("Register");
});

test("the error screen offers the network settings, and About Us leads back to it", async () => {
  // The parameters are texts, so the absent ones are given as the word "null".
  await open("Error", { errortype: "proxyerror", block: "null", warn: "null", days: "null" });
  expect(text(".notice button:not(.hidden)")).toBe("Network Settings");
  tap("#right-menu-info");
  await shown("InfoList");
  // Back from About Us finds its way through the previousView variable that the error screen has
  // set.
  handleBackClick();
  await shown("Error");
  expect(text("#error_template_text")).toContain("Mobile Data Settings");

  await open("SamlError", "No");
  all("#retry_login")[0].click();
  await shown("Signin");
});
