/*
 * Checks Memory over three runs that share one stored text, each with a fresh instance, so
 * whatever carries over must have passed through save and read.
 */
import { expect, test } from "vitest";
import { Memory } from "./memory";

test("what was changed comes back, also after a run that never asked for it; the rest follows the sample", () => {
  let text: string | undefined;
  const run = (work: (memory: Memory) => void) => {
    const memory = new Memory({
      read: () => text,
      write(written) {
        text = written;
      },
    });
    work(memory);
    memory.save();
  };
  run((memory) => {
    memory.kept("posts", () => ["sample"]).push("mine");
    memory.kept("dates", () => [1]);
  });
  // Nothing is asked for here, so save has to carry over the recalled "posts" by itself.
  run(() => {});
  run((memory) => {
    expect(memory.kept("posts", () => ["other"])).toEqual(["sample", "mine"]);
    expect(memory.kept("dates", () => [2])).toEqual([2]);
  });
});
