import { afterEach, expect, test, vi } from "vitest";
import { answer } from "../../test/phone";
import { generateSeverClientOffset, getSyncedServerTime } from "./clock";

afterEach(() => void vi.useRealTimers());

test.each([
  ["a failure", [], 500],
  ["a reply without a time", [{ time: null }], 200],
  ["a page", "<html>", 200],
])("the portal's clock is taken over, and %s leaves it as it was", async (_case, data, status) => {
  vi.useFakeTimers({ now: 1_000_000, toFake: ["Date"] });
  const measure = () => new Promise<void>((ended) => generateSeverClientOffset(ended));
  answer("/api/gettime", [{ time: "1600" }]);
  await measure();
  expect(getSyncedServerTime()).toBe(1_600_000);
  answer("/api/gettime", data, status);
  await measure();
  expect(getSyncedServerTime()).toBe(1_600_000);
});
