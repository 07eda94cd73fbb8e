import type { PortalReply } from "../src/host/exchange";
import { md5 } from "./accounts";
import { type Routes, type SignedInCall, secondsNow } from "./route";

// A phone that got no reply can't tell whether its request was lost, was answered or is still on its way. The portal can:
// the phone's next requests name it.

/** What a request has done, in case that its reply gets lost. */
export interface Deed {
  /** As they came with the request that was answered last: its own, and those of earlier ones. */
  numbers: string[];
  /** Digest of address and body. */
  asked: string;
  reply: PortalReply;
  /** Unix seconds. */
  time: number;
}

/** Deeds, and numbers of late reports, that an account remembers. */
const REMEMBERED = 100;
/** Seconds. Whoever asks for the same later has seen meanwhile what his first request did, and wants it once more. */
const LONGEST_RETRY = 86_400;

/** For a deed that each request would do again: the same request, sent again for want of a reply, gets the first one. */
export function once(route: Routes[string]): Routes[string] {
  return (call) => {
    const { portal, account, address, body, numbers } = call;
    const [number] = numbers;
    if (!number) return route(call);
    const asked = md5(address + JSON.stringify(body));
    const time = secondsNow(portal);
    const recent = account.deeds.filter((deed) => deed.time > time - LONGEST_RETRY);
    const same = recent.filter((deed) => deed.asked === asked);
    // The repetition may come before the first request.
    const repetition = same.find((deed) => deed.numbers.includes(number));
    if (repetition) return repetition.reply;
    const done = same.find((deed) => numbers.includes(deed.numbers[0]));
    const reply = done?.reply ?? route(call);
    const others = recent.filter((deed) => deed !== done);
    if (reply.status === 200) account.deeds = [...others, { numbers, asked, reply, time }].slice(-REMEMBERED);
    return reply;
  };
}

/** Whether a later report of the same phone has come first: what this one says may be out of date. The phone sends it anew. */
export function isOvertaken({ account, numbers: [number = "", ...earlier] }: SignedInCall): boolean {
  if (account.overtaken.includes(number)) return true;
  account.overtaken = [...new Set([...account.overtaken, ...earlier])].slice(-REMEMBERED);
  return false;
}
