// Runs before each test file. The phone must be there before the app's modules load: constants are read from it.
import { ReadableStream } from "node:stream/web";
import { afterEach, beforeEach, vi } from "vitest";
import { startPhone } from "./phone";

// jsdom lacks these; the app's ids need no escaping.
Object.assign(globalThis, { CSS: { escape: (text: string) => text }, ReadableStream });
HTMLCanvasElement.prototype.getContext = () => null;
HTMLDialogElement.prototype.showModal ??= function (this: HTMLDialogElement) {
  this.open = true;
};
HTMLDialogElement.prototype.close ??= function (this: HTMLDialogElement) {
  this.open = false;
};

// Left to themselves these two look every 50 ms and give up after one second, which a busy machine can need for a
// screen's files.
const { waitFor, waitUntil } = vi;
const patience = { timeout: 30_000, interval: 5 };
vi.waitFor = (check, options = patience) => waitFor(check, options);
vi.waitUntil = (check, options = patience) => waitUntil(check, options);

// All tests of a file share one page. A long delay that one leaves behind, such as a frame's time limit, would end in a
// later test on a busy machine, and close its indicator or leave its screen.
const delays: ReturnType<typeof setTimeout>[] = [];
const startDelay = setTimeout;
Object.assign(globalThis, {
  setTimeout(...[run, time = 0, ...values]: Parameters<typeof setTimeout>) {
    const delay = startDelay(run, time, ...values);
    if (time >= 200) delays.push(delay);
    return delay;
  },
});
afterEach(() => delays.splice(0).forEach(clearTimeout));

startPhone();
beforeEach(startPhone);
// A screen that is still loading when its test ends would be drawn into the next one.
afterEach(() => vi.dynamicImportSettled());
