// Fills the phone with a large school and prints how fast the app starts and reads in Chromium, beside what to reach.
import { spawn } from "node:child_process";
import { gzipSync } from "node:zlib";
import { findChromium, installChromium, installPackages } from "../scripts/prepare.mjs";
import {
  fillPhone,
  learnLargePath,
  noteFirstScreen,
  openScreen,
  openSubskill,
  readPaths,
  readStore,
  writeStore,
} from "./inpage.mjs";

const STARTS = 7;

installPackages();
installChromium();
const { chromium } = await import("@playwright/test");

const server = spawn(process.execPath, ["scripts/start.mjs"], {
  env: { ...process.env, PORT: "0", PORTAL_DATA: "" },
  stdio: ["ignore", "pipe", "inherit"],
});
const address = await new Promise((resolve, reject) => {
  server.stdout.on("data", (text) => {
    const found = /http:\/\/localhost:\d+/.exec(text);
    if (found) resolve(found[0]);
  });
  server.on("exit", () => reject(new Error("The server has not started.")));
});
const browser = await chromium.launch({ executablePath: findChromium() });

try {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true });
  await page.addInitScript(noteFirstScreen);
  await page.goto(address);
  const app = page.frameLocator("#app");
  await app.locator("#signin_email").fill("student@school.test");
  await app.locator("#signin_password").fill("learn2026");
  await app.locator("#signin_submit").click();
  await app.locator("#new_header").waitFor();
  await page.evaluate(fillPhone);

  const scripts = new Map();
  page.on("response", (response) => {
    const { pathname } = new URL(response.url());
    if (pathname.endsWith(".js") && response.frame() !== page.mainFrame()) scripts.set(pathname, response.body());
  });
  const starts = [];
  for (let start = 0; start < STARTS; start++) {
    scripts.clear();
    await page.reload();
    starts.push(await (await page.waitForFunction(() => window.firstScreen)).jsonValue());
  }
  const sizes = (await Promise.all(scripts.values())).map((script) => gzipSync(script).length);

  const frame = page.frames().find((one) => one !== page.mainFrame());
  const paths = await frame.evaluate(readPaths);
  const reads = await frame.evaluate(readStore);
  const writes = await frame.evaluate(writeStore);

  // Without a network no screen waits for the portal.
  await page.evaluate(learnLargePath);
  await page.context().setOffline(true);
  const home = [];
  const week = [];
  for (let visit = 0; visit < STARTS; visit++) {
    week.push(await frame.evaluate(openScreen, { tap: "#resume_icon", screen: "#weeks" }));
    home.push(await frame.evaluate(openScreen, { tap: "#home_icon", screen: "#home_content_wrapper" }));
  }

  const session = await page.context().newCDPSession(page);
  await session.send("Performance.enable");
  const scriptTime = async () => {
    const { metrics } = await session.send("Performance.getMetrics");
    return metrics.find(({ name }) => name === "ScriptDuration").value * 1000;
  };
  const subskill = [];
  for (let visit = 0; visit < STARTS; visit++) {
    const before = await scriptTime();
    await frame.evaluate(openSubskill);
    subskill.push((await scriptTime()) - before);
    await frame.evaluate(openScreen, { tap: "#back", screen: "#weeks" });
  }

  await session.send("HeapProfiler.collectGarbage");
  const { usedSize } = await session.send("Runtime.getHeapUsage");

  const figures = [
    ["First screen after a reload", median(starts), "ms", "within 500"],
    ["Home page, 100 sub-skills", median(home), "ms", "within 100"],
    ["Weekly programme, 100 sub-skills", median(week), "ms", "within 100"],
    ["Scripts of a sub-skill, 100 workouts", median(subskill), "ms", "within 100"],
    ["Path of a sub-skill, 10,000 workouts", median(paths), "ms", "within 5"],
    ["Store reads a second", reads, "", "1,000,000 or more"],
    ["Store writes a second", writes, "", ""],
    ["Scripts before the first screen, gzip", sizes.reduce((sum, size) => sum + size, 0) / 1000, "kB", "within 150"],
    ["Memory of app and phone", usedSize / 1e6, "MB", "within 150"],
  ];
  for (const [name, figure, unit, goal] of figures) {
    const value = `${figure.toLocaleString("en", { maximumFractionDigits: figure < 10 ? 1 : 0 })} ${unit}`;
    console.log(`${name.padEnd(38)} ${value.padStart(14)}   ${goal}`);
  }
} finally {
  await browser.close();
  server.kill();
}

function median(values) {
  return values.sort((a, b) => a - b)[Math.floor(values.length / 2)];
}
