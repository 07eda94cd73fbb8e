import { expect, type Locator, type Page } from "@playwright/test";
import type { HostCallbacks } from "../src/host/callbacks";
import type { PlatformHost } from "../src/host/contract";

import { test as withPortal } from "./portal";

/** The app inside the phone's page. */
export class App {
  /** What the browser may complain about, where a journey breaks something on purpose. */
  expectedError: RegExp | undefined;

  constructor(readonly page: Page) {}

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
    const address = this.find("#signin_email");
    if (await address.isEditable()) await address.fill(email);
    await this.find("#signin_password").fill(password);
    await this.find("#signin_submit").click();
  }

  /** Puts a finger on the middle of an element and moves it so many pixels. */
  async drag(element: Locator, right: number, down: number): Promise<void> {
    await element.scrollIntoViewIfNeeded();
    const box = await element.boundingBox();
    if (!box) throw new Error("nothing to drag");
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
    await browser.detach();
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
    await this.page.context().setOffline(true);
  }

  /** Calls a host object as the app does, or a global of the app as the phone does. */
  run<T, A = undefined>(
    work: (app: Window & { Platform: PlatformHost } & HostCallbacks, value: A) => T,
    value?: A,
  ): Promise<T> {
    return this.page.evaluate(`(${work})(document.querySelector("#app").contentWindow, ${JSON.stringify(value)})`);
  }
}

/** A journey fails when the console shows an error on the way. */
export const test = withPortal.extend<{ app: App; other: App }>({
  app: ({ page }, use) => watch(page, use),
  /** A second phone. */
  other: async ({ browser }, use) => {
    const page = await browser.newPage();
    await watch(page, use);
    await page.close();
  },
});

async function watch(page: Page, use: (app: App) => Promise<void>): Promise<void> {
  const errors: string[] = [];
  page.on(
    "console",
    (message) => message.type() === "error" && errors.push(`${message.text()} ${message.location().url}`),
  );
  page.on("pageerror", (error) => errors.push(String(error)));
  const app = new App(page);
  await use(app);
  expect(errors.filter((text) => !app.expectedError?.test(text))).toEqual([]);
}
