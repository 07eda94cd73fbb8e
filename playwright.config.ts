import { defineConfig } from "@playwright/test";
import { findChromium } from "./scripts/prepare.mjs";

export default defineConfig({
  testDir: "e2e",
  fullyParallel: true,
  timeout: 120_000,
  expect: { timeout: 15_000 },
  forbidOnly: !!process.env.CI,
  reporter: "list",
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    screenshot: "only-on-failure",
    // Without a graphics card, Chromium would spend most of its time imitating one.
    launchOptions: { executablePath: findChromium(), args: ["--disable-gpu"] },
  },
  // Builds what the journeys' own portals serve. It takes any free port; the name of the group carries it to APP_PORT.
  webServer: {
    command: "node scripts/start.mjs",
    env: { PORT: "0", PORTAL_FAULTS: "1" },
    wait: { stdout: /http:\/\/localhost:(?<APP_PORT>\d+)/ },
    timeout: 120_000,
  },
});
