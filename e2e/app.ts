import { test as base, type Locator, type Page } from "@playwright/test";
import type { HostCallbacks } from "../src/host/callbacks";
import type { PlatformHost } from "../src/host/contract";

/** The app inside the phone's page. */
export class App {
  /** What the browser may complain about, where a journey breaks something on purpose. */
  expectedError: RegExp | undefined;

  constructor(private readonly page: Page) {}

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
export const test = base.extend<{ app: App }>({
  app: async ({ page }, use) => {
    const errors: string[] = [];
    page.on("console", (message) => message.type() === "error" && errors.push(message.text()));
    page.on("pageerror", (error) => errors.push(String(error)));
    const app = new App(page);
    await use(app);
    base.expect(errors.filter((text) => !app.expectedError?.test(text))).toEqual([]);
  },
});
