import { expect, test } from "@playwright/test";

test("the phone opens with the app in it", async ({ page }) => {
  await page.goto("/");
  await expect(page.frameLocator("iframe").locator("body")).toBeAttached();
});
