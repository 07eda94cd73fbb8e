// Runs before each test file. The phone must be there before the app's modules load: constants are read from it.
import { beforeEach } from "vitest";
import { startPhone } from "./phone";

// The test's page has dialog elements that can't be shown.
HTMLDialogElement.prototype.showModal ??= function () {
  this.open = true;
};
HTMLDialogElement.prototype.close ??= function () {
  this.open = false;
};

startPhone();
beforeEach(startPhone);

// jsdom lacks these two; the app's ids need no escaping.
Object.assign(globalThis, { CSS: { escape: (text: string) => text } });
HTMLDialogElement.prototype.showModal ??= function (this: HTMLDialogElement) {
  this.open = true;
};
