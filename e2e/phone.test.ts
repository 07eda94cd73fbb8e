/*
 * Tests the phone that the page offers as the global Platform, mainly whether its records and
 * files outlast reloads, crashes, lost rows and a full storage. A typical test writes through
 * Platform, disturbs the browser or the network, and then asks a newly loaded page or reads the
 * database's log directly. Both views are needed: Platform shows what the app would get, the log
 * what is really stored. Further tests cover the screen's shape, a second tab, downloaded pages
 * and networks that fail.
 */
import { readdirSync, rmSync } from "node:fs";
import { chromium, expect, type Page } from "@playwright/test";
import type { PlatformHost } from "../src/host/contract";
import { App, test } from "./app";

/**
 * This gives only the type. Functions passed to evaluate run in the browser, where the page
 * provides the object; in the test's own process it doesn't exist.
 */
declare const Platform: PlatformHost;

/**
 * Gives an empty text also while the page has no Platform yet, so a poll can go on through a
 * reload. A test that expects the empty text has to wait for Platform first, or it would pass too
 * early.
 */
const read = (page: Page): Promise<string> =>
  page.evaluate(() => ("Platform" in window ? Platform.getObjectProperty("lang", "1", "content") : ""));

/** The entries that the phone has written to the browser's database. */
const readLog = (page: Page): Promise<string[]> =>
  page.evaluate(async () => {
    const result = <T>(request: IDBRequest<T>) =>
      new Promise<T>((done) => request.addEventListener("success", () => done(request.result)));
    // Without a version number, open takes the database as it stands and can't start an upgrade
    // under the running page.
    const database = await result(indexedDB.open("phone"));
    const entries = await result(database.transaction("log").objectStore("log").getAll());
    return entries.map((entry) => JSON.stringify(entry));
  });

/**
 * Loads the start page anew, so that work finds what was stored and not what an earlier page held
 * in memory. The function is sent to the browser as text: it can't use variables of the test
 * around it, and its result has to be serializable.
 */
async function inFreshPhone<T>(page: Page, work: () => T): Promise<T> {
  await page.goto("/");
  await page.waitForFunction(() => "Platform" in window);
  return page.evaluate(work);
}

/** Saves a record that finds no room. Its text begins with "precious". */
async function saveWithoutRoom(page: Page): Promise<void> {
  await page.evaluate(() => {
    // 100,000 random fractions of mostly 17 or more digits make well over a million characters,
    // far more than the quotas set by the callers, and random digits leave little to compress.
    const filler = Array.from({ length: 100_000 }, Math.random).join();
    Platform.saveObject("lang", "1", "content", `"precious ${filler}"`);
  });
  await expect(page.locator("#toast")).toContainText("storage is full");
}

/** From its next start on, the phone has to read each batch of rows at the moment when it is asked for. */
const neverReadAhead = (page: Page) =>
  page.addInitScript(() => Object.assign(Blob.prototype, { text: () => new Promise(() => {}) }));

test("what is saved or removed right before a reload stays so, also behind a large write", async ({ page, app }) => {
  await page.goto("/");
  await expect(app.find("#signin_form")).toBeVisible();
  const savedAndLeft = page.evaluate(async () => {
    // This record and the relation to it exist only to be removed below, which shows whether the
    // removal takes the relation along.
    Platform.saveObject("lang", "2", "content", '"old"');
    Platform.addRelation("user", "1", "lang", "2", "1");
    const text = JSON.stringify({ title: "x".repeat(1000) });
    for (let nid = 0; nid < 10_000; nid++) Platform.saveObject("workout", nid, "content", text);
    // The timer lets the page go on to its pending work, so the 10,000 records, over ten million
    // characters, are ahead of the last save and the removal when the reload comes.
    await new Promise((written) => setTimeout(written));
    Platform.saveObject("lang", "1", "content", '"kept"');
    Platform.removeObject("lang", "2");
    window.location.reload();
  });
  // The reload may take the answer with it.
  await savedAndLeft.catch(() => {});
  // While the page reloads, evaluate may throw; the catch turns that into one more round of the
  // poll.
  await expect.poll(() => read(page).catch(() => "")).toBe('"kept"');
  expect(await page.evaluate(() => Platform.getRelationsOfType("user", "1", "lang"))).toBe("");
  expect(await page.evaluate(() => JSON.parse(Platform.getObjectsOfType("workout")).workout.length)).toBe(10_000);
});

test("many records are there at once after a reload without a network, in their order, also when the log was written anew", async ({
  page,
  app,
}) => {
  await inFreshPhone(page, () => {
    // Gives books 0 to 2499, each related to the next, so the relation of any one of them can be
    // foretold: 1500 leads to 1501.
    for (let nid = 0; nid < 2500; nid++) {
      Platform.saveObject("book", nid, "content", `"पाठ ${nid}"`);
      Platform.addRelation("book", nid, "book", nid + 1);
    }
  });
  await inFreshPhone(page, async () => {
    Platform.removeObject("book", 0);
    Platform.saveObject("book", 1, "content", '"changed"');
    // The await ends the current step after each setting, so the 500 calls don't reach the phone
    // in a single go.
    for (let turn = 0; turn < 500; turn++) await Promise.resolve(Platform.setPreference("turn", String(turn)));
  });
  await expect
    .poll(async () => {
      // Each round writes once more before it counts. Fewer than 100 entries after 500 settings
      // show that the log was written anew and not merely added to.
      await page.evaluate(() => Platform.setPreference("turn", "last"));
      return (await readLog(page)).length;
    })
    .toBeLessThan(100);
  // This has to come before the next load, as an init script has no effect on a page that is
  // already open.
  await neverReadAhead(page);
  await app.goOffline();
  const [books, next] = await inFreshPhone(page, () => [
    Platform.getObjectsOfType("book"),
    Platform.getRelationsOfType("book", 1500, "book"),
  ]);
  // Book 0 is gone and book 1 keeps its place with its new text. Then come 2498 books, from 0 + 2
  // = 2 to 2497 + 2 = 2499.
  expect(JSON.parse(books).book).toEqual(["changed", ...Array.from({ length: 2498 }, (_, at) => `पाठ ${at + 2}`)]);
  expect(next).toBe('["1501"]');
});

test("what is saved as the page goes stays, also where a long log hasn't been read yet", async ({ page }) => {
  await neverReadAhead(page);
  await inFreshPhone(page, () => {
    for (let nid = 0; nid < 1000; nid++) Platform.saveObject("book", nid, "content", '"a"');
  });
  // A stylesheet has the same origin and thus the same database, but runs no app that could write
  // to the log while the test fills it.
  await page.goto("/pages.css");
  await page.evaluate(async () => {
    const opening = indexedDB.open("phone");
    await new Promise((opened) => opening.addEventListener("success", opened));
    const transaction = opening.result.transaction("log", "readwrite");
    // The entries are empty: they make the log longer without adding a record.
    for (let turn = 0; turn < 500; turn++) transaction.objectStore("log").add([]);
    await new Promise((written) => transaction.addEventListener("complete", written));
  });
  // The phone writes nothing of its own before that.
  await page.route("**/pages/index.html", (route) => route.fulfill({ body: "" }));
  // The listener fires when the next line's call leaves this page, so the setting is made at the
  // last possible moment.
  await inFreshPhone(page, () => addEventListener("pagehide", () => Platform.setPreference("last", "kept")));
  expect(await inFreshPhone(page, () => Platform.getPreference("last"))).toBe("kept");
});

test("a reset leaves no trace, also when a reload cuts it off behind other writes", async ({ page }) => {
  await inFreshPhone(page, () => Platform.saveObject("lang", "1", "content", '"precious"'));
  // The wait starts before the reload is set off; started afterwards, it could miss the event.
  const reloaded = page.waitForEvent("load");
  await page
    .evaluate(async () => {
      const opening = indexedDB.open("phone");
      await new Promise((opened) => opening.addEventListener("success", opened));
      const log = opening.result.transaction("log", "readwrite").objectStore("log");
      // Each count that succeeds asks for the next within the same transaction, which therefore
      // stays open. Other writes to the log have to queue behind it until the reload ends the
      // page.
      const keepBusy = () => log.count().addEventListener("success", keepBusy);
      keepBusy();
      Platform.saveObject("lang", "2", "content", '"ahead"');
      // Gives the save of "ahead" a turn of its own, so the reset comes as a separate step behind
      // it.
      await Promise.resolve();
      Platform.deleteDatabase();
      window.location.reload();
    })
    .catch(() => {});
  await reloaded;
  await page.waitForFunction(() => "Platform" in window);
  expect(await read(page)).toBe("");
  // An empty answer from Platform isn't enough, as the old text could still lie in the database.
  expect((await readLog(page)).join().includes("precious")).toBe(false);
});

test("a record saved 300 ms before the browser is killed is there afterwards", async ({
  baseURL,
  launchOptions,
}, info) => {
  const startBrowser = async () => {
    // The profile is a folder of this test's output, so the second browser finds what the first
    // one left on the disk.
    const context = await chromium.launchPersistentContext(info.outputPath("profile"), { ...launchOptions, baseURL });
    const page = await context.newPage();
    await page.goto("/");
    await page.waitForFunction(() => "Platform" in window);
    return { context, page };
  };
  const first = await startBrowser();
  await first.page.evaluate(() => Platform.saveObject("lang", "1", "content", '"kept"'));
  await first.page.waitForTimeout(300);
  // Nothing is closed in order, as when a phone's battery is empty.
  const devtools = await first.context.browser()?.newBrowserCDPSession();
  // The browser dies before it can answer this command, so the error is expected.
  await devtools?.send("Browser.crash").catch(() => {});

  const second = await startBrowser();
  expect(await read(second.page)).toBe('"kept"');
  await second.context.close();
});

test("rows that the browser has lost don't keep the app from starting, and come again with a sync", async ({
  baseURL,
  launchOptions,
}, info) => {
  const profile = info.outputPath("profile");
  const startBrowser = async () => {
    const context = await chromium.launchPersistentContext(profile, { ...launchOptions, baseURL });
    return { context, app: new App(await context.newPage()) };
  };
  // Records without a title are left out and the rest is sorted. The "{}" fillers saved below
  // therefore don't count, and the order of delivery doesn't matter.
  const titles = (app: App) =>
    app.run(({ Platform }) => {
      const { module }: { module: { title?: string }[] } = JSON.parse(Platform.getObjectsOfType("module"));
      return module.flatMap(({ title }) => title ?? []).sort();
    });
  const first = await startBrowser();
  await first.app.start();
  const delivered = await titles(first.app);
  // If nothing had been delivered, the comparison at the end would hold for two empty lists.
  expect(delivered).not.toEqual([]);
  // So many rows at once go into a file of the browser's.
  await first.app.run(({ Platform }) => {
    const { module }: { module: { nid: string }[] } = JSON.parse(Platform.getObjectsOfType("module"));
    // The delivered records are saved again in one go with the fillers, so that they are among the
    // rows that get lost.
    for (const record of module) Platform.saveObject("module", record.nid, "content", JSON.stringify(record));
    for (let nid = 0; nid < 1000; nid++) Platform.saveObject("module", `x${nid}`, "content", "{}");
  });
  await first.context.close();
  const files = readdirSync(profile, { recursive: true, encoding: "utf8" });
  // Only the folders with the outsourced values go. The database itself stays and still refers to
  // them, which is the state that the app has to start with.
  for (const name of files.filter((name) => name.endsWith(".indexeddb.blob")))
    rmSync(`${profile}/${name}`, { recursive: true });

  const { context, app } = await startBrowser();
  // Opens the page without signing in again, so the header also shows that the user is still
  // known.
  await app.page.goto("/");
  await expect(app.find("#new_header")).toBeVisible();
  await expect.poll(() => titles(app)).toEqual(delivered);
  expect(app.console.errors).toEqual([]);
  await context.close();
});

test("work is kept although the browser has cleared the database under the open app", async ({ page, baseURL }) => {
  await inFreshPhone(page, () => Platform.saveObject("lang", "2", "content", '"early"'));
  const devtools = await page.context().newCDPSession(page);
  // The page stays open, so from here on "early" exists only in its memory and has to be written
  // again from there.
  await devtools.send("Storage.clearDataForOrigin", { origin: String(baseURL), storageTypes: "indexeddb" });
  await page.evaluate(() => Platform.saveObject("lang", "1", "content", '"late"'));
  // What is asked while the browser is still clearing may never be answered.
  const countDatabases = () =>
    Promise.race([indexedDB.databases(), new Promise<[]>((done) => setTimeout(done, 500, []))]).then(
      ({ length }) => length,
    );
  // The log is read only once the database is back, because opening a missing one by name would
  // create it empty, without the log's store.
  await expect.poll(() => page.evaluate(countDatabases)).toBe(1);
  // Both records have to be there, but either may be written first.
  await expect.poll(async () => (await readLog(page)).join()).toMatch(/early.*late|late.*early/);
});

test("a turn gives the app a new shape, and a resize also where nothing has to change", async ({ page, app }) => {
  await page.goto("/");
  await expect(app.find("#signin_form")).toBeVisible();
  const shapeAfter = (orientation: "portrait" | "landscape"): Promise<string> =>
    page.evaluate(
      (wanted) =>
        new Promise<string>((resolve) => {
          // Within this function, window means the app's frame and not the phone's page around it.
          // The listener is set before the orientation, so the event can't be missed.
          const window = document.querySelector<HTMLIFrameElement>("#app")?.contentWindow;
          window?.addEventListener("resize", () => resolve(`${window.innerWidth} ${window.innerHeight}`), {
            once: true,
          });
          Platform.setDeviceOrientation(wanted);
        }),
      orientation,
    );
  // If a call caused no resize, its promise would stay open and the test would time out. That
  // covers the case where the phone already has the shape asked for.
  expect(await shapeAfter("portrait")).toBe("390 844");
  expect(await shapeAfter("landscape")).toBe("844 390");
  expect(await shapeAfter("portrait")).toBe("390 844");
});

test("a keyboard that leaves less height than width doesn't turn the phone", async ({ page, app }) => {
  await page.goto("/");
  await app.find("#signin_password").focus();
  await page.evaluate(() => Platform.setDeviceOrientation("portrait"));
  await page.setViewportSize({ width: 640, height: 360 });
  const shape = () => app.run((window) => `${window.innerWidth} ${window.innerHeight}`);
  // A portrait app in a window of 640 x 360 gets the sides swapped, so it was turned before the
  // keyboard's case begins.
  await expect.poll(shape).toBe("360 640");
  // 360 x 340 is wider than high, like a portrait phone whose keyboard takes up the lower part.
  // The app has to keep 360 x 340 and not get 340 x 360.
  await page.setViewportSize({ width: 360, height: 340 });
  await expect.poll(shape).toBe("360 340");
  await expect(page.locator("#phone")).not.toHaveClass(/turned/);
});

test("a downloaded file is served in parts without a network", async ({ page, app }) => {
  await app.start();
  await page.evaluate(() => {
    const videos: { nid: string; type: string }[] = JSON.parse(Platform.getObjectsOfType("workout")).workout;
    const nid = videos.find(({ type }) => type === "Video")?.nid;
    const request = { objectid: "1", objecttype: "resource", message: "", type: "content", localurl: "video/1/a.mp4" };
    const serverurl = `${Platform.getPortalDomain()}/api/downloadworkout?nid=${nid}&redirect=true&format=480`;
    Platform.downloadFile(JSON.stringify({ ...request, serverurl }));
  });
  await expect.poll(() => page.evaluate(() => Platform.getFileDownloadStatus("/video/1/a.mp4"))).toBe(2);
  await app.goOffline();
  const part = await page.evaluate(async () => {
    const address = `${Platform.getLocalServerPath()}//video/1/a.mp4`;
    // Both ends of a range count, so 4-7 asks for four bytes. In an MP4 file the first four hold
    // the size of a box and the next four its type, "ftyp". Status 206 tells that only a part was
    // sent.
    const reply = await fetch(address, { headers: { range: "bytes=4-7" } });
    return [reply.status, await reply.text()];
  });
  expect(part).toEqual([206, "ftyp"]);
});

test("a second tab waits until the first is closed", async ({ page, app }) => {
  await app.start();
  // A page of the same context shares the storage with the first, as a second tab does.
  const second = await page.context().newPage();
  await second.goto("/");
  await expect(second.locator("#elsewhere")).toBeVisible();
  expect(await second.evaluate(() => "Platform" in window)).toBe(false);
  await page.close();
  // The second tab is neither reloaded nor touched: it has to start by itself when the first one
  // closes.
  await expect(second.frameLocator("#app").locator("#new_header")).toBeVisible();
});

test("what finds no room is told and written later; a reset leaves no trace of it", async ({ page, app, baseURL }) => {
  const devtools = await page.context().newCDPSession(page);
  const origin = String(baseURL);
  await devtools.send("Storage.overrideQuotaForOrigin", { origin, quotaSize: 200_000 });
  // Hides the service worker from the page, so that no files it caches use up the small quota.
  await page.addInitScript(() => Object.defineProperty(navigator, "serviceWorker", {}));
  await page.goto("/");
  await expect(app.find("#signin_form")).toBeVisible();
  await saveWithoutRoom(page);
  // Without a size, the command lifts the limit. The test saves nothing more, so the phone has to
  // try the write again by itself.
  await devtools.send("Storage.overrideQuotaForOrigin", { origin });
  await expect.poll(async () => (await readLog(page)).join().includes("precious")).toBe(true);
  await page.evaluate(() => Platform.deleteDatabase());
  await expect.poll(async () => (await readLog(page)).join().includes("precious")).toBe(false);
});

test("what found no room outlives a reload and then a crash", async ({ page, baseURL }) => {
  const devtools = await page.context().newCDPSession(page);
  const origin = String(baseURL);
  await page.addInitScript(() => Object.defineProperty(navigator, "serviceWorker", {}));
  await page.goto("/");
  await page.waitForFunction(() => "Platform" in window);
  // The limit comes after the start, so the phone could still set up its database.
  await devtools.send("Storage.overrideQuotaForOrigin", { origin, quotaSize: 1 });
  await saveWithoutRoom(page);
  // The page that comes next saves nothing on its way out, as in a crash.
  await page.addInitScript(() => window.addEventListener("pagehide", (event) => event.stopImmediatePropagation()));
  // Two reloads are needed. The first leaves the page that holds the record, which may still save
  // it on its way out. The second leaves a page whose pagehide listeners are stopped, so the
  // record must have been stored by then.
  for (let start = 0; start < 2; start++) {
    await page.reload();
    await page.waitForFunction(() => "Platform" in window);
  }
  expect(await read(page)).toContain("precious");
});

test("a downloaded page runs no script, and an indicator goes with its page", async ({ page, app }) => {
  await app.start();
  await page.waitForFunction(() => navigator.serviceWorker.controller);
  app.expectedError = /Blocked script execution/;
  const hasRun = await page.evaluate(async () => {
    const markup = new Response("<script>parent.hasRun = true</script>", { headers: { "content-type": "text/html" } });
    // Puts the page straight into the cache, as if it had been downloaded. Its script would set
    // hasRun on the parent, which is this window.
    await (await caches.open("files")).put("/phone-files/a/page.html", markup);
    const frame = Object.assign(document.createElement("iframe"), { src: "/phone-files/a/page.html", hidden: true });
    await new Promise((loaded) => document.body.appendChild(frame).addEventListener("load", loaded));
    return "hasRun" in window;
  });
  expect(hasRun).toBe(false);

  // Passed as text, since Client isn't declared for TypeScript here.
  await page.evaluate("Client.showProgressBar('Submitting')");
  await app.run((window) => window.location.replace("/pages/bootstrapfailed.html"));
  await expect(page.locator("#progress")).toBeHidden();
});

// A status of 0 is no reply at all: the route handler below then leaves the request hanging. With
// 502 each caught request is answered at once.
for (const [network, status] of Object.entries({ "never answers": 0, "answers only with errors": 502 })) {
  test(`the app starts on a network that ${network}, and is online again when it does`, async ({ page, app }) => {
    await app.start();
    await page.waitForFunction(() => navigator.serviceWorker.controller);
    if (status) app.expectedError = /status of 502/;
    await page.context().route("**", (route) => {
      // Requests sent by the service worker and those of type xhr are caught here. Others fall
      // through, so that the worker gets to see them.
      const request = route.request();
      // A page's own request goes on to the service worker, which sends it out.
      if (!request.serviceWorker() && request.resourceType() !== "xhr") void route.fallback();
      else if (status) void route.fulfill({ status });
    });
    await page.reload();
    await expect(app.find("#new_header")).toBeVisible();
    if (!status) expect(await page.evaluate(() => Platform.getNetworkState())).toBe(false);
    await page.context().unrouteAll();
    // Nothing is reloaded after the routes are gone; the phone has to notice by itself that the
    // network answers again.
    await expect.poll(() => page.evaluate(() => Platform.getNetworkState())).toBe(true);
  });
}
