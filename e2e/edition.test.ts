/*
 * Checks which edition's files the browser loads, and that a chosen edition outlasts a reload and
 * a logout.
 */
import { expect } from "@playwright/test";
import { test } from "./app";

test("the phone chooses the edition, and the shipped one loads nothing of the other", async ({ app, page }) => {
  // Looks through the browser's own list of what this page has loaded, which starts afresh with
  // each page load.
  const loadsGeneric = () =>
    app.run((window) => window.performance.getEntriesByType("resource").some(({ name }) => /\/generic-/.test(name)));
  await page.setViewportSize({ width: 900, height: 900 });
  await app.start();
  expect(await loadsGeneric()).toBe(false);

  await page.getByLabel("Edition").selectOption("generic");
  await page.waitForURL("**/?edition=generic");
  await page.reload();
  // Once there is content, the edition's files have been asked for and the list can be trusted to
  // name them.
  await expect(app.find("#content_wrapper")).not.toBeEmpty();
  expect(await loadsGeneric()).toBe(true);
  const title = () => app.run((window) => window.document.title);
  expect(await title()).toBe("Riverside");

  // Ends the session on the portal first, then tells the page.
  await app.run(({ Platform, location }) => Platform.makeHttpPostCall(`${location.origin}/api/logout`, ""));
  await app.find("body").evaluate(() => window.postMessage({ message: "logout" }));
  await expect(app.find("#signin_password")).toBeVisible();
  expect(await title()).toBe("Riverside");
});
