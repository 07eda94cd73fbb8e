import { expect } from "@playwright/test";
import { test } from "./app";

test("on a wide window the phone stands upright; Back closes the app, and it opens again", async ({ page, app }) => {
  await page.setViewportSize({ width: 1280, height: 900 });
  await page.goto("/");
  await expect(app.find("#signin_form")).toBeVisible();
  const { width = 0, height = 0 } = (await page.locator("#app").boundingBox()) ?? {};
  expect(height).toBeGreaterThan(width);

  await page.locator("#back").click();
  await page.getByRole("button", { name: "Open the app" }).click();
  await expect(app.find("#signin_form")).toBeVisible();
});
