/*
 * Checks the app as the start command serves it, and the server's behaviour when its data is
 * broken. The first tests use the running server through the browser; the last starts a second
 * server process, needs no page and looks only at how that process ends.
 */
import { spawnSync } from "node:child_process";
import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { expect } from "@playwright/test";
import { test } from "./app";

// The server of `npm start` itself.
test.use({ baseURL: `http://localhost:${process.env.APP_PORT}` });

test("on a wide window the phone stands upright; Back closes the app, and it opens again", async ({ page, app }) => {
  await page.setViewportSize({ width: 1280, height: 900 });
  await page.goto("/");
  await expect(app.find("#signin_form")).toBeVisible();
  // An element that isn't visible has no box. Both sizes are then 0, and the comparison below
  // fails as it should.
  const { width = 0, height = 0 } = (await page.locator("#app").boundingBox()) ?? {};
  expect(height).toBeGreaterThan(width);

  await page.locator("#back").click();
  await page.getByRole("button", { name: "Open the app" }).click();
  await expect(app.find("#signin_form")).toBeVisible();
});

for (const edition of ["", "generic"]) {
  test(`the page of errors says what is wrong ${edition && "in the generic edition"}`, async ({ app, page }) => {
    await page.goto(`/?edition=${edition}`);
    await app.find("#signin_password").waitFor();
    // Evaluated on the app's body, so it is the app's window that moves, and the relative address
    // is resolved against the app's page.
    await app.find("body").evaluate(() => window.location.replace("showerror.html?error=proxyerror"));
    await expect(app.find("#error_template_text")).toContainText(/internet|network/i);
  });
}

// biome-ignore lint/correctness/noEmptyPattern: a test names what it needs by this pattern
test("a portal that can't read its data names the file in one line, and leaves it", ({}, { outputDir }) => {
  mkdirSync(outputDir, { recursive: true });
  const PORTAL_DATA = `${outputDir}/portal-data.json`;
  writeFileSync(PORTAL_DATA, '{"half":');
  // Port 0 lets the system choose a free one, so this process can't collide with the server that
  // is already running.
  const env = { ...process.env, PORT: "0", PORTAL_DATA };
  // Blocks until the process ends. If it were still running after the time limit it would be
  // killed, its status would be null and the check below would fail.
  const { status, stderr } = spawnSync(process.execPath, ["dist/server.js"], {
    env,
    encoding: "utf8",
    timeout: 30_000,
  });
  // Compared as one list, so a failure shows the status, the number of lines and the mention of
  // the file together.
  expect([status, stderr.trim().split("\n").length, stderr.includes(PORTAL_DATA)]).toEqual([1, 1, true]);
  expect(readFileSync(PORTAL_DATA, "utf8")).toBe('{"half":');
});
