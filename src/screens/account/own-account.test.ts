/*
 * Drives the screens of a signed-in student through the page itself, by filling fields, pressing
 * buttons and going back, against a simulated phone and portal. The outcome is read from three
 * places: what the page shows, which requests the phone has recorded, and which records are
 * stored. Screens change asynchronously, so the helpers `refuses` and `arrives` wait for the
 * result instead of reading it at once. The groups cover the password, the profile with its photo,
 * and the portal's framed pages.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone, schoolPortal } from "../../../test/phone";
import { readRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import type { ScreenName } from "../../core/screens";
import { state } from "../../core/state";
import { getLastLoggedinUser } from "../../services/user/current-user";
import { getUserInfo, getUserInfoOffline } from "../../services/user/profile";
import { renderMyprofileView, renderScoreCard } from "../../shell/student";
import { field } from "../../widgets/credentials";

/**
 * Waits until the visible error line has the text and the progress display is gone. Both are
 * compared together, so a message shown while work still goes on isn't enough.
 */
const refuses = (told: string) =>
  vi.waitFor(() => expect([text("#error-div:not(.hidden)"), phone.shown.progress]).toEqual([told, undefined]));
const arrives = (name: ScreenName) => vi.waitFor(() => expect(CONTROLLER.activeViewName).toBe(name));
/**
 * The bodies of the requests to a path, in the order they were sent, decoded from their
 * percent-encoding and parsed.
 */
const sentTo = (path: string) =>
  phone.requests
    .filter(({ address }) => address.includes(path))
    .map(({ body }) => JSON.parse(decodeURIComponent(body)));

function fill(values: Record<string, string | undefined>): void {
  // An undefined value empties the field, through the default in the pattern.
  for (const [id, value = ""] of Object.entries(values)) {
    field(id).value = value;
    // Setting a value from a script fires no event. The profile form listens for "input" on the
    // form element, so the event has to bubble, or the form would count as unchanged.
    field(id).dispatchEvent(new Event("input", { bubbles: true }));
  }
}

describe("changing the password", () => {
  beforeEach(async () => {
    startSignedIn();
    // Opened first so that there is a previous screen to return to after a successful change.
    await open("RightMenu");
    await open("ChangePassword");
  });

  function submit(old_password: string, new_password: string, confirm_password: string): void {
    fill({ old_password, new_password, confirm_password });
    tap("#submit_change_password");
  }

  // The rows follow the order of the checks, and several break more than one rule to show which is
  // told first. A wrong old password is told only when the new one is in order. The last row has
  // the right password with blanks around it: it is trimmed and accepted against the stored
  // digest, so the network is what is left to complain about.
  test.each([
    [" ", "", "", "Please enter all the fields"],
    ["", "", "a", "Enter Old Password"],
    ["a", "", "a", "Enter New Password"],
    ["a", "a", "", "Enter Confirm Password"],
    ["a", "a-b", "c", "New Password contains space or special characters."],
    ["a", "a<>^", "A<>^", "New Password and Confirm Password do not match"],
    ["a", "b", "b", "Enter valid Old Password"],
    [" learn2026 ", "b", "b", "Internet is required."],
  ])("offline, %j, %j and %j give %j", async (old, wanted, confirmed, told) => {
    phone.online = false;
    submit(old, wanted, confirmed);
    await refuses(told);
  });

  test("the new digest is kept only once the portal has it, and the session goes on", async () => {
    submit("learn2026", "n3w!", "n3w!");
    await arrives("RightMenu");
    const password = Platform.getMD5String("n3w!");
    // The digest lives in the stored user and in the page's own copy; both must change, as the
    // page's copy is stored again when a session ends.
    expect([getLastLoggedinUser(), state.OBJECT_USER_DATA]).toMatchObject([{ password }, { password }]);
    // Asking the portal for the profile shows that the session still works after the change.
    expect(getUserInfo(state.OBJECT_USER_NAME)).toMatchObject([{ first_name: "Rosa" }]);

    // Now the portal refuses, although the old password passes the check on the phone. The digest
    // of the first change must survive.
    answer("/api/chgpwd", [], 422);
    await open("ChangePassword");
    submit("n3w!", "other", "other");
    await refuses("Old password is incorrect.");
    expect(getLastLoggedinUser()).toMatchObject({ password });
  });
});

describe("the profile", () => {
  async function openProfile(): Promise<void> {
    await open("RightMenu");
    tap(".open_profile");
    await arrives("MyProfile");
  }
  const photo = () => byId<HTMLImageElement>("profile_display_image")?.src;
  function pickPhoto(): void {
    press("Change Image");
    tap("#attach_image_wrapper");
  }

  beforeEach(async () => {
    startSignedIn();
    await openProfile();
  });

  // The rows with two faults show which comes first: an empty first name is told before a short
  // pincode. The row with both last name and parent's name empty asks for the parent's name, so a
  // last name isn't required.
  test.each([
    [{ users_firstname: " ", users_parent: "" }, "Please enter all the fields"],
    [{ users_firstname: "", users_pincode: "1" }, "Enter Firstname."],
    [{ users_firstname: "R2" }, "Enter alphabet only"],
    [{ users_lastname: "K_", users_parent: "" }, "Enter alphabet only"],
    [{ users_lastname: "", users_parent: "" }, "Enter Parent's Name"],
    [{ users_parent: "M4" }, "Enter alphabet only"],
    [{ users_parent_email: "maria", users_school: "." }, "Invalid Email Address"],
    [
      { users_school: "St. Mary #1" },
      "School Name can contain letters, digits, spaces and the characters & - . , ' ( )",
    ],
    [{ users_apartment: "1/2" }, "Apartment Name can contain letters, digits, spaces and the characters & - . , ' ( )"],
    [{ users_center_name: "_" }, "Center Name can contain letters, digits, spaces and the characters & - . , ' ( )"],
    [{ users_school: "A & B-2", users_pincode: "12345" }, "Pincode should contain 6 digits only"],
  ])("%j gives %j", async (values, told) => {
    fill(values);
    press("Submit");
    await refuses(told);
    // A refused entry must be stopped on the phone, before any request.
    expect(sentTo("/api/edituser")).toEqual([]);
  });

  test("names and addresses are taken as people write them", async () => {
    // Accents, both kinds of apostrophe, combining vowel signs and a zero-width non-joiner must
    // pass the letter check, and a plus sign must pass in the e-mail address. The blanks around
    // that address are expected to be gone from what is sent.
    fill({
      users_firstname: "José J.",
      users_lastname: "D’Souza-O'Neil",
      users_parent: "आरव علی\u200cرضا",
      users_parent_email: " maria+school@riverside.school ",
      users_school: "St. Mary's School (Girls), Pune",
      users_apartment: "Flat 2 & 3",
    });
    press("Submit");
    await arrives("RightMenu");
    expect(sentTo("/api/edituser")).toMatchObject([
      { parentname: "आरव علی\u200cرضا", parentemail: "maria+school@riverside.school" },
    ]);
  });

  test("an unchanged form sends nothing, and a changed one keeps what wasn't touched", async () => {
    press("Submit");
    await arrives("RightMenu");
    expect(sentTo("/api/edituser")).toEqual([]);

    // Opened anew, so that the values compared below come from a fresh profile and not from the
    // fields just filled.
    await openProfile();
    fill({ users_address: "1 New Road", users_parent_email: "" });
    press("Submit");
    await arrives("RightMenu");
    await openProfile();
    // One value was changed, one was emptied on purpose and two weren't touched. The emptied one
    // has to come back as "", not as the former address.
    const shown = ["users_address", "users_parent_email", "users_birthday", "users_gender"].map(
      (id) => field(id).value,
    );
    expect(shown).toEqual(["1 New Road", "", "14-05-2014", "female"]);
  });

  test("after a refusal the form is still unsaved, so Back asks", async () => {
    answer("/api/edituser", [], 500);
    fill({ users_address: "1 New Road" });
    press("Submit");
    await refuses("There is some problem in editing the user.Please try later.");
    // Back has to ask, because the refused save has left the change unsaved.
    CONTROLLER.onBack();
    expect(message()).toBe("Edited data will not be saved on clicking Back");
  });

  test("a photo goes with its owner's save, and with nobody else's", async () => {
    pickPhoto();
    // The upload finishes on its own; the stored file id is the sign that the photo is ready to go
    // with the save.
    await vi.waitUntil(() => Platform.getPreference("image_filepath_fid"));
    press("Submit");
    await arrives("RightMenu");
    // Reads the phone's own copy of the profile. The defaults turn an absent record into "", which
    // the following checks would then reject.
    const [{ profile_image = "" } = {}] = getUserInfoOffline("9001") ?? [];
    expect(await (await phone.fetched(profile_image, 0)).text()).toBe("picture");
    expect(getUserInfo(state.OBJECT_USER_NAME)).toMatchObject([{ profile_image }]);

    // Another student signs in on the same phone, after a photo was uploaded and saved by the
    // first.
    startSignedIn("second@school.test");
    await openProfile();
    fill({ users_address: "1 New Road" });
    press("Submit");
    await arrives("RightMenu");
    // Looks for the key itself, not its value: the second student's request must not mention a
    // photo at all.
    expect(sentTo("/api/edituser").map((body) => "profile_image_fid" in body)).toEqual([true, false]);
  });

  test.each([
    [true, "Something went wrong"],
    [false, "Internet is required."],
  ])("a failed upload brings the former photo back (online: %s)", async (online, told) => {
    // Noted before the pick, to be compared with what the form shows after the failure.
    const former = photo();
    // Makes the online row fail at the portal; the offline row fails for want of a network.
    answer("/api/forumupload", [], 500);
    phone.online = online;
    pickPhoto();
    await vi.waitFor(() => expect(message()).toContain(told));
    expect(photo()).toBe(former);
  });

  test.each([renderMyprofileView, renderScoreCard])("a session that has ended elsewhere ends at %o", async (openIt) => {
    chooseGeneric();
    // Ends the session of the latest request at the portal's side. The phone learns of it when it
    // next asks, which happens in `openIt`.
    schoolPortal().endSession(phone.requests.at(-1)?.session ?? "");
    openIt();
    await arrives("Signin");
    expect(phone.shown.toasts.at(-1)).toContain("your session has expired");
    // The stored user is marked as well, so that the next sign-in has to go through the portal.
    expect(readRecord("user", "9001")).toMatchObject({ loginRequiredOnline: true });
  });

  test("the reply to an upload shows nothing once the form has gone", async () => {
    // Holds the upload back: the call is recorded but never answered, so the test can choose when
    // the reply comes.
    const upload = vi.spyOn(phone.Platform, "makeAsyncTaskCall").mockReturnValue();
    pickPhoto();
    await vi.waitUntil(() => upload.mock.calls.length > 0);
    await open("RightMenu");
    // Plays the late reply by calling the page's global callback after the form has been left. The
    // failed status would bring up a message if the form were still open.
    Reflect.get(globalThis, "getserverImagePath")({ status: 500, data: "" });
    expect(message()).toBe("");
  });
});

describe("the portal's pages", () => {
  // The portal's page is shown in a frame whose address carries the real one in its "path"
  // parameter.
  const framed = () => new URL(document.querySelector("iframe")?.src ?? "").searchParams.get("path");

  test("the FAQ is asked for all the student's groups", async () => {
    startSignedIn("second@school.test");
    await open("UserFaq");
    // This student has two groups, and both must appear, joined by a comma.
    expect(framed()).toBe("http://school.test/faq?cat_id=15285&groupid=12,16&dialog=true");
  });

  test("the certificates lead home once the phone stands upright", async () => {
    chooseGeneric();
    startSignedIn();
    await open("UserCertificate");
    expect(framed()).toBe("http://school.test/certification?dialog=true");
    // Lays the window on its side, 844 wide and 390 high. The width of 390 at the end shows that
    // the phone was upright again by the time the home page had come.
    Object.assign(window, { innerWidth: 844, innerHeight: 390 });
    CONTROLLER.onBack();
    await arrives("HomePage");
    expect(window.innerWidth).toBe(390);
  });
});
