/*
 * Checks who gets into the app and what brings a student back to the sign-in form: a wrong
 * password, a missing network, a session that the portal has ended, or a first download that
 * fails. The faults are made from outside, by a request header that the portal answers to or by a
 * route that replaces its reply. Each is taken away again before the step that has to succeed.
 */
import { expect } from "@playwright/test";
import { test } from "./app";

const STUDENT = "student@school.test";
const SECOND = "second@school.test";

test("a student signs in, sees the content arrive and is known after a reload", async ({ page, app }) => {
  await page.goto("/");
  await app.signIn(SECOND, "wrong");
  await expect(app.find("#error-div")).toHaveText("The email and password do not match");
  await app.signIn(SECOND);
  await expect(page.getByText("Downloading Course Content")).toBeVisible();
  await expect(app.find(".points_font")).toHaveText("35");
  await page.reload();
  await expect(app.find(".points_font")).toHaveText("35");
});

test("without a network only a student whom the phone knows gets in", async ({ page, app }) => {
  await app.start();
  await app.run((window) => window.Platform.saveObject("currentuser", 1, "content", ""));
  // The page is reloaded without a network, so both sign-ins below are decided by what the phone
  // holds.
  await app.goOffline();
  await page.reload();
  await app.signIn(SECOND);
  await expect(app.find("#error-div")).toHaveText("Internet is required.");
  await app.signIn(STUDENT);
  await expect(app.find("#new_header")).toBeVisible();
});

for (const side of ["portrait", "landscape"] as const) {
  test(`a session that the portal has ended leads to the sign-in, from ${side}`, async ({ page, app }) => {
    await app.start();
    if (side === "landscape") {
      await app.run((window) => window.Platform.setDeviceOrientation("landscape"));
      // The turn takes a moment. Without this wait the session could end while the phone is still
      // upright, and both runs would test the same thing.
      await expect.poll(() => app.run((window) => window.innerWidth > window.innerHeight)).toBe(true);
    }
    await page.setExtraHTTPHeaders({ "portal-fault": "session" });
    await app.find(".titlelogo_badges").click();
    await expect(page.getByText("your session has expired")).toBeVisible();
    await expect(app.find("#signin_form")).toBeVisible();
    // Holds for both sides: the sign-in stands upright even if the session ended in landscape.
    expect(await app.run((window) => window.innerWidth < window.innerHeight)).toBe(true);

    await page.setExtraHTTPHeaders({});
    await app.signIn(STUDENT);
    await expect(app.find("#new_header")).toBeVisible();
  });
}

test("a portal page in a frame whose session has ended leads to the sign-in", async ({ page, app }) => {
  app.expectedError = /status of 403/;
  await app.start();
  await page.setExtraHTTPHeaders({ "portal-fault": "session" });
  // Any request will do here: it carries the header to the portal while that is still set. The
  // header is gone before the FAQ opens, so what refuses the frame's page is the ended session and
  // not the header.
  await app.run(({ Platform }) => Platform.makeHttpGetCall("/api/gettime"));
  await page.setExtraHTTPHeaders({});
  await app.find("#hamburger_menu_icon").click();
  await app.find("#faq").click();
  await expect(page.getByText("your session has expired")).toBeVisible();
  await expect(app.find("#signin_form")).toBeVisible();
});

test("where the app fetches the content itself, a download that has failed goes on with a tap", async ({
  page,
  app,
}) => {
  app.expectedError = /status of 500/;
  await page.goto("/?start=networkbootstrap");
  // Fails only the requests for the time, so the sign-in itself still passes and the failure falls
  // into the download that follows it.
  await page.route(/api\/gettime/, (route) => route.fulfill({ status: 500 }));
  await app.signIn(STUDENT);
  await expect(app.find("#error_template_wrapper")).toContainText("Bootstrap failed!");
  // Must come before the tap on retry, which would otherwise meet the same status 500.
  await page.unrouteAll();
  await app.find("#retry").click();
  await expect(page.getByText("Initializing content")).toBeVisible();
  // All the content is fetched before home appears, hence the long limit.
  await expect(app.find("#new_header")).toBeVisible({ timeout: 60_000 });
  expect(await app.run((window) => window.Platform.getBootstrapStatus())).toBe("completed");
});
