/*
 * Tests how `Air` carries questions between a hot spot and its members, with a fake clock in place
 * of real waiting. All requests go through `say`, whose reply stays empty until `Air` answers, so
 * a test can hold an open question and look at it later. `open` gives the key of a hot spot,
 * `join` that of a member.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { AirReply, AirRequest } from "../src/host/air";
import { Air } from "./air";

let air: Air;

beforeEach(() => {
  vi.useFakeTimers();
  air = new Air();
});
afterEach(() => void vi.useRealTimers());

/** The reply, which fills in when it comes. */
function say(request: AirRequest): Partial<AirReply> & { hangUp?: () => void } {
  // The same object is returned and later filled in, so `.data` can be read at once only if `Air`
  // answers at once.
  const reply = {};
  return Object.assign(reply, { hangUp: air.carry(request, (given) => Object.assign(reply, given)) });
}

const open = (device: string) => String(say({ operation: "open", device }).data);
const join = (device: string) => String(say({ operation: "join", device }).data);
const inReach = () => JSON.parse(String(say({ operation: "list" }).data));

test("a hot spot is in reach while it polls, and one name isn't given twice", () => {
  const [key] = [open("rosa"), open("rosa")];
  expect(inReach()).toEqual(["rosa", "rosa (2)"]);
  const poll = say({ operation: "poll", key });
  // The first "rosa" has an open poll and stays in the list. "rosa (2)" never polled and has
  // dropped out by now.
  vi.advanceTimersByTime(4000);
  expect(inReach()).toEqual(["rosa"]);

  const pass = join("rosa");
  poll.hangUp?.();
  // Hanging up ends the poll, and 3001 ms without a new one take the name off the list.
  vi.advanceTimersByTime(3001);
  expect(inReach()).toEqual([]);
  // It may only be busy, so a question waits for it. Once one has waited in vain, the next ends at once.
  say({ operation: "ask", key: pass, address: "/late" });
  // The question was asked while nobody polled, yet the next poll still delivers it and brings
  // "rosa" back into reach.
  expect(say({ operation: "poll", key }).data).toContain("/late");
  expect(inReach()).toEqual(["rosa"]);
  vi.advanceTimersByTime(8000);
  expect(say({ operation: "ask", key: pass, address: "/" }).status).toBe(502);
});

test("only a member asks, only the sender answers, and no question waits for ever", () => {
  const key = open("rosa");
  const [pass, stranger] = [join("rosa"), open("tom")];
  // Even the hot spot's own key can't ask; that takes the key from `join`.
  for (const wrong of ["", key]) expect(say({ operation: "ask", key: wrong, address: "/" }).status).toBe(403);
  for (const operation of ["poll", "members", "close"] as const) expect(say({ operation, key: pass }).status).toBe(403);

  const asked = say({ operation: "ask", key: pass, address: "/file" });
  const [{ id }] = JSON.parse(String(say({ operation: "poll", key }).data));
  // Neither the member who asked nor another hot spot can answer. Their attempts leave the
  // question open, so it ends with 504 after 8000 ms, not with their 200.
  for (const wrong of [pass, stranger]) say({ operation: "answer", key: wrong, id, status: 200 });
  vi.advanceTimersByTime(8000);
  expect(asked.status).toBe(504);

  say({ operation: "leave", key: pass });
  // A key that worked before is refused once its member has left.
  expect(say({ operation: "ask", key: pass, address: "/" }).status).toBe(403);
});
