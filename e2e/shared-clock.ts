import { expect, type Locator, type Page } from "@playwright/test";
import { test as base } from "./app";

/** One time for the portal and the phones. Once it is stopped, it passes only as the journey says. */
export class SharedClock {
  private now = 0;
  /** Each phone's page, and by how many milliseconds its device's clock is ahead. */
  private readonly phones = new Map<Page, number>();

  constructor(private readonly portal: string) {}

  /** Before the phone opens its first page. */
  async join(page: Page, ahead = 0): Promise<void> {
    this.phones.set(page, ahead);
    await page.clock.install({ time: Date.now() + ahead });
  }

  /** Stops all clocks, so many seconds after the present time. */
  async stopIn(seconds: number): Promise<void> {
    await this.setPortal(Math.ceil((this.now || Date.now()) / 1000 + seconds) * 1000);
    for (const [page, ahead] of this.phones) await page.clock.pauseAt(this.now + ahead);
  }

  /** Second by second: in one long step, a request that is on its way would time out. */
  async pass(seconds: number): Promise<void> {
    for (let left = seconds * 1000; left > 0; left -= 1000) {
      const step = Math.min(left, 1000);
      await this.setPortal(this.now + step);
      await Promise.all([...this.phones.keys()].map((page) => page.clock.runFor(step)));
    }
  }

  /** Lets time creep until the element is there. */
  async until(element: Locator): Promise<void> {
    const isThere = () => this.pass(0.05).then(() => element.first().isVisible());
    await expect.poll(isThere, { intervals: [100], message: String(element) }).toBe(true);
  }

  private async setPortal(time: number): Promise<void> {
    this.now = time;
    await (await fetch(`${this.portal}/api/gettime`, { headers: { "portal-time": String(time) } })).text();
  }
}

/** Journeys with a portal of their own, which has just started, in a land where it is noon. */
export const test = base.extend<{ clock: SharedClock }>({
  timezoneId: `Etc/GMT${(new Date().getUTCHours() - 12).toLocaleString("en", { signDisplay: "always" })}`,
  clock: ({ baseURL }, use) => use(new SharedClock(String(baseURL))),
});
