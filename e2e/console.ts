import type { BrowserContext, Request } from "@playwright/test";

/** How the app logs a failure that it has caught, and a screen that it doesn't know. */
const CAUGHT = /^(function : |Exception thrown)/;
const NO_NETWORK = /net::ERR_(FAILED|INTERNET_DISCONNECTED) (\S*)/;

/** What goes wrong in the tabs and frames of one phone. */
export class PhoneConsole {
  readonly errors: string[] = [];
  private readonly underWay = new Set<Request>();
  /** Whether the request to this address may fail for want of a network. */
  private isExcused = (_address: string) => false;

  constructor(phone: BrowserContext) {
    phone.on("request", (request) => this.underWay.add(request));
    phone.on("requestfinished", (request) => this.underWay.delete(request));
    phone.on("requestfailed", (request) => this.underWay.delete(request));
    phone.on("weberror", (thrown) => this.errors.push(String(thrown.error())));
    phone.on("console", (message) => {
      const line = `${message.text()} ${message.location().url}`;
      const unreached = NO_NETWORK.exec(line)?.[2];
      if (unreached !== undefined && this.isExcused(unreached)) return;
      if (message.type() === "error" || CAUGHT.test(line)) this.errors.push(line);
    });
  }

  /** Requests that are under way when the network goes fail through nobody's fault. */
  async whileCutting(cut: () => Promise<void>): Promise<void> {
    this.isExcused = () => true;
    await cut();
    const cutOff = [...this.underWay].map((request) => request.url());
    this.isExcused = (address) => cutOff.includes(address);
  }

  /** The service worker may learn a moment later than the page that the network is back. */
  excusePortal(): void {
    this.isExcused = (address) => address.includes("/api/");
  }
}
