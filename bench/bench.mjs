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
  searchWorkouts,
  writeStore,
} from "./inpage.mjs";

/**
 * Odd, so that a median is a measured value: the fourth of seven.
 */
const STARTS = 7;

// Both installs come before the import below, which is dynamic because a static one would be
// resolved before they ran.
installPackages();
installChromium();
const { chromium } = await import("@playwright/test");

/**
 * The address isn't known beforehand, so the server's output is piped and searched for it.
 */
const server = spawn(process.execPath, ["scripts/start.mjs"], {
  env: { ...process.env, PORT: "0", PORTAL_DATA: "" },
  stdio: ["ignore", "pipe", "inherit"],
});
/**
 * Settles once. When the server is killed at the end, its exit calls `reject` on a settled
 * promise, which does nothing.
 */
const address = await new Promise((resolve, reject) => {
  server.stdout.on("data", (text) => {
    const found = /http:\/\/localhost:\d+/.exec(text);
    if (found) resolve(found[0]);
  });
  server.on("exit", () => reject(new Error("The server has not started.")));
});
const browser = await chromium.launch({ executablePath: findChromium(), args: ["--disable-gpu"] });

try {
  const blanks = await reloadBlankPage();
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true });
  // Runs anew in each frame at each load, so every reload below gets a fresh `firstScreen`.
  await page.addInitScript(noteFirstScreen);
  await page.goto(address);
  const app = page.frameLocator("#app");
  await app.locator("#signin_email").fill("student@school.test");
  await app.locator("#signin_password").fill("learn2026");
  await app.locator("#signin_submit").click();
  await app.locator("#new_header").waitFor();
  const largeSkill = await page.evaluate(fillPhone);

  const scripts = new Map();
  // Keeps scripts of the app's frame, not of the phone's page around it. `body()` gives a promise,
  // which is stored unawaited so that reading doesn't hold up the start.
  page.on("response", (response) => {
    const { pathname } = new URL(response.url());
    if (pathname.endsWith(".js") && response.frame() !== page.mainFrame()) scripts.set(pathname, response.body());
  });
  const starts = [];
  for (let start = 0; start < STARTS; start++) {
    // After the loop the map holds the scripts of the last start alone.
    scripts.clear();
    await page.reload();
    starts.push(await (await page.waitForFunction(() => window.firstScreen)).jsonValue());
  }
  const sizes = (await Promise.all(scripts.values())).map((script) => gzipSync(script).length);

  // Taken after the last reload, and good until the `goto` below replaces the app's frame.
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
    // The two taps depend on each other: each visit to the programme starts from the home page
    // that the visit before ended on.
    week.push(await frame.evaluate(openScreen, { tap: "#resume_icon", screen: "#weeks" }));
    home.push(await frame.evaluate(openScreen, { tap: "#home_icon", screen: "#home_content_wrapper" }));
  }

  const session = await page.context().newCDPSession(page);
  await session.send("Performance.enable");
  const scriptTime = async () => {
    // The browser counts these in seconds since it began, so a figure is the difference between
    // two readings. From 1.250 to 1.292 it is 42 ms.
    const { metrics } = await session.send("Performance.getMetrics");
    const of = (wanted) => metrics.find(({ name }) => name === wanted).value * 1000;
    // "ScriptDuration" leaves out what runs after a promise, as a screen's drawing does.
    return of("TaskDuration") - of("LayoutDuration") - of("RecalcStyleDuration");
  };
  /** Milliseconds of script that a step takes in the app's page; `back` returns to where it began. */
  const scriptsOf = async (step, back) => {
    const times = [];
    for (let visit = 0; visit < STARTS; visit++) {
      // `back` runs after the second reading, so the way back isn't counted.
      const before = await scriptTime();
      await step();
      times.push((await scriptTime()) - before);
      await back();
    }
    return median(times);
  };
  // Gives a function that looks the frame up at each call. That keeps the steps usable after the
  // `goto` below, when `frame` is gone.
  const inApp = (work, value) => () => page.mainFrame().childFrames()[0].evaluate(work, value);
  const tapping = (tap, screen) => inApp(openScreen, { tap, screen });
  const subskill = await scriptsOf(inApp(openSubskill), tapping("#back", "#weeks"));
  const toProgress = tapping("#dashboard_icon", "#dashboard_weeks");
  const progress = await scriptsOf(toProgress, tapping("#back", "#home_content_wrapper"));

  // Without this, the heap size would include garbage that merely hasn't been collected yet.
  await session.send("HeapProfiler.collectGarbage");
  const { usedSize } = await session.send("Runtime.getHeapUsage");

  // A phone that starts tries to send its 20,000 views. That is no work of the screens below.
  const sending = page.waitForRequest(/\/api\/phone\/sync/);
  await page.goto(`${address}/?edition=generic`);
  // The wait was set up before `goto`, so a request sent during loading isn't missed. Only after
  // it does "0" below mean that the sync has ended, not that it hasn't begun.
  await sending;
  await page.waitForFunction(() => window.Platform.isDataSyncHappening() === "0");
  await app.locator(".home_tile").first().waitFor();
  // The new load has made a new `Platform`, without the replaced method.
  await page.evaluate(learnLargePath);
  const toTiles = tapping("#back", ".home_tile");
  // `toTiles` taps Back, so it must start from My Progress. Each round ends there too, which is
  // why it is called once more before the skill is opened.
  await toProgress();
  const tiles = await scriptsOf(toTiles, toProgress);
  await toTiles();
  await app.locator(".home_tile", { hasText: "All Skills" }).click();
  await app.locator(`#category_${largeSkill}`).waitFor();
  const toSkill = tapping(`#category_${largeSkill}`, "#course_1000001");
  const skill = await scriptsOf(toSkill, tapping("#back", `#category_${largeSkill}`));
  const search = await scriptsOf(inApp(searchWorkouts), tapping("#back", `#category_${largeSkill}`));

  // Name, figure, unit and goal of each row. The goals are only printed: a figure that misses its
  // goal doesn't fail the run.
  const figures = [
    ["First screen after a reload", median(starts), "ms", "within 300"],
    ["A blank page after a reload", median(blanks), "ms", ""],
    ["Home page, 100 sub-skills", median(home), "ms", "within 100"],
    ["Weekly programme, 100 sub-skills", median(week), "ms", "within 100"],
    ["Scripts of a sub-skill, 100 workouts", subskill, "ms", "within 100"],
    ["Scripts of My Progress, 100 sub-skills", progress, "ms", "within 50"],
    ["Scripts of the generic home", tiles, "ms", "within 50"],
    ["Scripts of a skill, 100 sub-skills", skill, "ms", "within 50"],
    ["Scripts of a search, 10,000 workouts", search, "ms", "within 50"],
    ["Path of a sub-skill, 10,000 workouts", median(paths), "ms", "within 5"],
    ["Store reads a second", reads, "", "1,000,000 or more"],
    ["Store writes a second", writes, "", ""],
    ["Scripts before the first screen, gzip", sizes.reduce((sum, size) => sum + size, 0) / 1000, "kB", "within 90"],
    ["Memory of app and phone", usedSize / 1e6, "MB", "within 40"],
  ];
  for (const [name, figure, unit, goal] of figures) {
    // Figures below 10 keep one decimal, others none: 4.26 becomes "4.3" and 87.6 becomes "88".
    const value = `${figure.toLocaleString("en", { maximumFractionDigits: figure < 10 ? 1 : 0 })} ${unit}`;
    console.log(`${name.padEnd(38)} ${value.padStart(14)}   ${goal}`);
  }
} finally {
  // Runs after a failed step too; otherwise browser and server would outlive the bench.
  await browser.close();
  server.kill();
}

/** What browser and machine need by themselves: the times until a page without anything is painted. */
async function reloadBlankPage() {
  const page = await browser.newPage();
  await page.goto(`${address}/package-origin`);
  const times = [];
  for (let start = 0; start < STARTS; start++) {
    await page.reload();
    // The load can end before anything is painted, so the entry may not be there yet. Its
    // `startTime` counts from the start of the navigation, as `firstScreen` does.
    await page.waitForFunction(() => performance.getEntriesByType("paint").length > 0);
    times.push(await page.evaluate(() => performance.getEntriesByType("paint")[0].startTime));
  }
  await page.close();
  return times;
}

function median(values) {
  // Sorts the given array in place, by number, since the default order compares text and puts 100
  // before 20. Of an even count it takes the upper middle: index 50 of the 100 paths.
  return values.sort((a, b) => a - b)[Math.floor(values.length / 2)];
}
