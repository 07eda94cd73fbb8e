/*
 * Tests both ways into review mode, by password and by passcode, on a phone that can be taken
 * offline. The helpers signIn and enter fill in the forms and wait for the progress display to go
 * away. Between sign-ins, reload ends review mode and restarts the page while the stored teacher
 * record stays, so a later sign-in meets what the earlier one left behind.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { open, startPage, startSignedIn } from "../../../test/app";
import { message, press, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import { state } from "../../core/state";
import { getUserInfoOffline } from "../../services/user/profile";
import { getreviewerID, isReviewing } from "../../services/user/reviewer";
import { field } from "../../widgets/credentials";

beforeEach(() => startSignedIn());

async function signIn(address: string, password: string): Promise<void> {
  await open("GeneratePasscode");
  field("signin_email").value = address;
  field("signin_password").value = password;
  byId("signin_submit")?.click();
  await vi.waitUntil(() => phone.shown.progress === undefined);
}

async function enter(passcode: string): Promise<void> {
  await open("Tchrlogin");
  // The boxes are numbered from 1: the digit at index 0 of 123456 goes into inp_1.
  for (const [index, digit] of [...passcode].entries()) field(`inp_${index + 1}`).value = digit;
  press("Sign-In");
  await vi.waitUntil(() => phone.shown.progress === undefined);
}

function reload(): void {
  Platform.setPreference("teacherreview", "off");
  startPage();
}

test.each([
  ["teacher@school.test", "wrong", "Passcode could not be generated. Please try again."],
  ["student@school.test", "learn2026", "This is not a valid Faculty ID"],
  ["", "", "Please enter all the fields"],
])("%s with the password '%s' gets no passcode", async (address, password, refusal) => {
  await signIn(address, password);
  expect([text("#error-text"), isReviewing()]).toEqual([refusal, false]);
});

test("the password gives a passcode that lets the teacher in later; only its digest is stored", async () => {
  await signIn("teacher@school.test", "learn2026");
  const passcode = text("#passcode");
  expect([passcode, state.TEACHER_PASSCODE]).toEqual([expect.stringMatching(/^\d{6}$/), passcode]);
  const teacher = getreviewerID();
  // Teacher and student must stay apart: the reviewer has an id of his own, and the student's
  // offline profile isn't replaced by the teacher's.
  expect(teacher).not.toBe(state.OBJECT_USER_ID);
  expect(getUserInfoOffline(state.OBJECT_USER_ID)?.[0]?.uid).not.toBe(teacher);

  reload();
  // The refused passcode also shows that reload really ended review mode, so the next success is
  // due to the right passcode.
  await enter("000000");
  expect([message(), isReviewing()]).toEqual([expect.stringContaining("Passcode entered is incorrect."), false]);
  await enter(passcode);
  expect(getreviewerID()).toBe(teacher);
  const stored = Platform.getObjectsOfType("teacher");
  expect(stored).toContain(Platform.getMD5String("learn2026"));
  // Neither the password nor the passcode may stand in the stored record. The digest checked above
  // has also survived a sign-in by passcode alone.
  expect(stored).not.toMatch(new RegExp(`learn2026|${passcode}`));
});

test("an expired passcode, a lost profile and a missing network each say so", async () => {
  answer("/api/2.0/user/passcode/verify", [], 410);
  await enter("123456");
  expect(message()).toBe("Your Passcode has expired. Please generate a new Passcode.");
  // Verification succeeds this time, so the fault comes from the profile lookup.
  answer("/api/2.0/user/passcode/verify", [{ passcode: "123456", email: "nobody@school.test" }]);
  await enter("123456");
  expect(message()).toBe("Error while getting user info");
  phone.online = false;
  await enter("123456");
  expect([message(), isReviewing()]).toEqual(["Internet is required.", false]);
});

test("offline the password lets in only a teacher whom the phone knows, and without a passcode", async () => {
  // No teacher is stored yet, so even the right password fails; the online sign-in below stores
  // the record that the offline one needs.
  phone.online = false;
  await signIn("teacher@school.test", "learn2026");
  expect(text("#error-text")).toBe("Internet is required.");
  phone.online = true;
  await signIn("teacher@school.test", "learn2026");

  reload();
  phone.online = false;
  await signIn("teacher@school.test", "wrong");
  expect(isReviewing()).toBe(false);
  // The capital T checks that the stored address is found regardless of case.
  await signIn("Teacher@school.test", "learn2026");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "HomePage");
  expect([isReviewing(), state.TEACHER_PASSCODE]).toEqual([true, undefined]);
});
