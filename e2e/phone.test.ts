import { chromium, expect, type Page } from "@playwright/test";
import type { PlatformHost } from "../src/host/contract";
import { test } from "./app";

declare const Platform: PlatformHost;

const read = (page: Page): Promise<string> =>
  page.evaluate(() => ("Platform" in window ? Platform.getObjectProperty("lang", "1", "content") : ""));

test("what is saved or removed right before a reload stays so, also behind a large write", async ({ page, app }) => {
  await page.goto("/");
  await expect(app.find("#signin_form")).toBeVisible();
  const savedAndLeft = page.evaluate(async () => {
    Platform.saveObject("lang", "2", "content", '"old"');
    Platform.addRelation("user", "1", "lang", "2", "1");
    const text = JSON.stringify({ title: "x".repeat(1000) });
    for (let nid = 0; nid < 10_000; nid++) Platform.saveObject("workout", nid, "content", text);
    await new Promise((written) => setTimeout(written));
    Platform.saveObject("lang", "1", "content", '"kept"');
    Platform.removeObject("lang", "2");
    window.location.reload();
  });
  // The reload may take the answer with it.
  await savedAndLeft.catch(() => {});
  await expect.poll(() => read(page).catch(() => "")).toBe('"kept"');
  expect(await page.evaluate(() => Platform.getRelationsOfType("user", "1", "lang"))).toBe("");
});

test("a record saved 300 ms before the browser is killed is there afterwards", async ({
  baseURL,
  launchOptions,
}, info) => {
  const startBrowser = async () => {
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
  await devtools?.send("Browser.crash").catch(() => {});

  const second = await startBrowser();
  expect(await read(second.page)).toBe('"kept"');
  await second.context.close();
});

test("a turn gives the app a new shape, and a resize also where nothing has to change", async ({ page, app }) => {
  await page.goto("/");
  await expect(app.find("#signin_form")).toBeVisible();
  const shapeAfter = (orientation: "portrait" | "landscape"): Promise<string> =>
    page.evaluate(
      (wanted) =>
        new Promise<string>((resolve) => {
          const window = document.querySelector<HTMLIFrameElement>("#app")?.contentWindow;
          window?.addEventListener("resize", () => resolve(`${window.innerWidth} ${window.innerHeight}`), {
            once: true,
          });
          Platform.setDeviceOrientation(wanted);
        }),
      orientation,
    );
  expect(await shapeAfter("portrait")).toBe("390 844");
  expect(await shapeAfter("landscape")).toBe("844 390");
  expect(await shapeAfter("portrait")).toBe("390 844");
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
    const reply = await fetch(address, { headers: { range: "bytes=4-7" } });
    return [reply.status, await reply.text()];
  });
  expect(part).toEqual([206, "ftyp"]);
});
