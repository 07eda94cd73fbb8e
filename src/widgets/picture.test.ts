/*
 * Follows a picture from the choice on the sheet to the portal's answer, with the simulated phone
 * calling back as a real one would. The form stands for the screen that asked: while it is in the
 * page, pictures are attached and failures told; once it is removed, neither may happen.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { startSignedIn } from "../../test/app";
import { message, tap } from "../../test/page";
import { answer, phone } from "../../test/phone";
import { CONTROLLER } from "../core/controller";
import { state } from "../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../edition/messages";
import { signedInUser } from "../services/user/current-user";
import { type Picture, renderAttachFile, type UploadedFile, uploadFileifImagePath } from "./picture";

let form: HTMLElement;

beforeEach(() => {
  startSignedIn();
  form = document.body.appendChild(document.createElement("form"));
});

/**
 * Settles only when a picture is attached; a choice that brings none leaves the promise pending.
 */
function choose(source: "gallery" | "camera"): Promise<Picture> {
  return new Promise((attach) => {
    renderAttachFile({ id: "sheet", sources: [{ id: "choice", text: source, source }] }, form, attach);
    tap("#choice");
  });
}

const upload = (picture: Picture) =>
  new Promise<UploadedFile | undefined>((done) => uploadFileifImagePath(picture, "forum", form, done));

test.each(["gallery", "camera"] as const)("a picture from the %s reaches the portal", async (source) => {
  // A photo's path contains the user name. Its slashes and double dots are replaced, giving
  // "____rosa", so the photo stays in its folder.
  state.OBJECT_USER_NAME = "../../rosa";
  expect((await upload(await choose(source)))?.fid).toBeTruthy();
  expect(phone.requests.at(-1)?.body).toBe(`data:image/png;base64,${btoa("picture")}`);
});

test("an upload that is refused or has no network says so, and one without a session leads to the sign-in", async () => {
  const picture = await choose("gallery");
  // The body names a stored file, but the status alone makes this a failure.
  answer("/api/forumupload", [{ fid: "1", filepath: "a.png" }], 500);
  expect([await upload(picture), message()]).toEqual([undefined, ERROR_MESSAGE]);
  phone.online = false;
  expect([await upload(picture), message()]).toEqual([undefined, INTERNET_ERROR]);
  phone.online = true;
  answer("/api/forumupload", [], 403);
  await upload(picture);
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Signin");
});

test("what arrives late shows nothing on the next screen", async () => {
  const attach = vi.fn();
  // The explorer does nothing here, so the test can deliver the picture itself after the form has
  // gone.
  vi.spyOn(Platform, "openFileExplorer").mockImplementation(() => {});
  choose("gallery").then(attach);
  answer("/api/forumupload", [], 403);
  const uploading = upload({ address: "a.png", file: "a.png" });
  form.remove();
  phone.call("resultcallback", "a.png");
  // This ends only because the upload's callback runs even without its form. The 403 must not sign
  // the user out then.
  await uploading;
  expect([attach.mock.calls, message(), signedInUser()?.uid]).toEqual([[], "", "9001"]);
});
