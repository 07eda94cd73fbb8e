import { type Browser, expect, type Locator, type Page, type TestInfo } from "@playwright/test";
import type { HostCallbacks } from "../src/host/callbacks";
import type { PlatformHost } from "../src/host/contract";
import { PhoneConsole } from "./console";
import { test as withPortal } from "./portal";
import { noteSightings } from "./sightings";

export const pause = (milliseconds: number) => new Promise((over) => setTimeout(over, milliseconds));

/** The app inside the phone's page. */
export class App {
  /** What the browser may complain about, where a journey breaks something on purpose. */
  expectedError: RegExp | undefined;

  readonly console: PhoneConsole;

  constructor(readonly page: Page) {
    this.console = new PhoneConsole(page.context());
  }

  find(selector: string): Locator {
    return this.page.frameLocator("#app").locator(selector);
  }

  /** Opens the app and signs in. */
  async start(email = "student@school.test", edition: "shipped" | "generic" = "shipped"): Promise<void> {
    await this.page.goto(edition === "generic" ? "/?edition=generic" : "/");
    await this.signIn(email);
    await this.find("#new_header, #home_header").waitFor();
  }

  async signIn(email: string, password = "learn2026"): Promise<void> {
    await this.find("#signin_email").fill(email);
    await this.find("#signin_password").fill(password);
    await this.find("#signin_submit").click();
  }

  /** Puts a finger on the middle of an element and moves it so many pixels. */
  async drag(element: Locator, right: number, down: number): Promise<void> {
    await element.scrollIntoViewIfNeeded();
    const box = await element.boundingBox();
    if (!box) throw new Error("nothing to drag");
    // It stays attached: its end would tell a page without a network that the network is back.
    const browser = await this.page.context().newCDPSession(this.page);
    const at = (share: number) => [
      { x: box.x + box.width / 2 + right * share, y: box.y + box.height / 2 + down * share },
    ];
    await browser.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints: at(0) });
    for (const share of [0.25, 0.5, 0.75, 1]) {
      await browser.send("Input.dispatchTouchEvent", { type: "touchMove", touchPoints: at(share) });
    }
    // The finger rests before it lifts: the browser would swallow the first tap after a fling.
    await this.page.waitForTimeout(150);
    await browser.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
  }

  /** Taps a control that lies over a video. It goes some seconds after the tap that brings it, unless a mouse is on it. */
  async tapOverVideo(selector: string): Promise<void> {
    const control = this.find(selector);
    await expect(async () => {
      await this.run((page) => page.onTap());
      await control.hover({ timeout: 1000 });
    }).toPass();
    await control.click();
  }

  /** Two touches of one spot. The second doesn't wait for what the first has set going. */
  async touchTwice(target: Locator): Promise<void> {
    await target.scrollIntoViewIfNeeded();
    const box = await target.boundingBox();
    if (!box) throw new Error("nothing to touch");
    const finger = await this.page.context().newCDPSession(this.page);
    const touchPoints = [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }];
    const touch = () => [
      finger.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints }),
      finger.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] }),
    ];
    // The tap before them is over.
    await pause(400);
    const first = touch();
    await pause(200);
    await Promise.all([...first, ...touch()]);
  }

  /** Drags the items of a sequence to the top, the last one first. */
  async putInOrder(items: string[]): Promise<void> {
    const rows = this.find("#sortable > li");
    for (const item of items.toReversed()) {
      const place = (await rows.allInnerTexts()).indexOf(item);
      await this.drag(rows.nth(place), 0, -64 * place);
      await expect(rows.first()).toHaveText(item);
    }
  }

  /** Takes the network away, once the phone can do without it. */
  async goOffline(): Promise<void> {
    await this.page.waitForFunction(() => navigator.serviceWorker.controller);
    await this.console.whileCutting(async () => {
      await this.page.context().setOffline(true);
      await this.page.waitForFunction(() => !navigator.onLine);
    });
  }

  async goOnline(): Promise<void> {
    this.console.excusePortal();
    await this.page.context().setOffline(false);
  }

  /** Calls a host object as the app does, or a global of the app as the phone does. */
  run<T, A = undefined>(
    work: (app: Window & { Platform: PlatformHost } & HostCallbacks, value: A) => T,
    value?: A,
  ): Promise<T> {
    return this.page.evaluate(`(${work})(document.querySelector("#app").contentWindow, ${JSON.stringify(value)})`);
  }
}

/** A journey fails when the console shows an error or a logged failure on the way. */
export const test = withPortal.extend<{ app: App; other: App; third: App }>({
  app: ({ page }, use, journey) => watch(page, use, journey),
  /** A second phone. */
  other: ({ browser }, use, journey) => furtherPhone(browser, use, journey),
  /** And a third. */
  third: ({ browser }, use, journey) => furtherPhone(browser, use, journey),
});

type Use = (app: App) => Promise<void>;

async function furtherPhone(browser: Browser, use: Use, journey: TestInfo): Promise<void> {
  const page = await browser.newPage();
  await watch(page, use, journey);
  await page.close();
}

async function watch(page: Page, use: Use, journey: TestInfo): Promise<void> {
  const attachSightings = await noteSightings(page);
  const app = new App(page);
  await use(app);
  await attachSightings(journey);
  expect(app.console.errors.filter((text) => !app.expectedError?.test(text))).toEqual([]);
}
