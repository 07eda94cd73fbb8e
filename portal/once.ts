import type { PortalReply } from "../src/host/exchange";
import { md5 } from "./accounts";
import type { Routes, SignedInCall } from "./route";

// A phone that got no reply can't tell whether its request was lost, was answered or is still on its way. The portal can:
// the phone's next requests name it.

/** What a request has done, in case that its reply gets lost. */
export interface Deed {
  /** Of the request that was answered last. */
  number: string;
  /** Digest of address and body. */
  asked: string;
  reply: PortalReply;
}

/** Deeds, and numbers of late reports, that an account remembers. */
const REMEMBERED = 100;

/** For a deed that each request would do again: the same request, sent again for want of a reply, gets the first one. */
export function once(route: Routes[string]): Routes[string] {
  return (call) => {
    const { account, address, body, numbers } = call;
    const [number] = numbers;
    if (!number) return route(call);
    const asked = md5(address + JSON.stringify(body));
    const done = account.deeds.find((deed) => deed.asked === asked && numbers.includes(deed.number));
    const reply = done?.reply ?? route(call);
    const others = account.deeds.filter((deed) => deed !== done);
    if (reply.status === 200) account.deeds = [...others, { number, asked, reply }].slice(-REMEMBERED);
    return reply;
  };
}

/** Whether a later report of the same phone has come first: what this one says may be out of date. The phone sends it anew. */
export function isOvertaken({ account, numbers: [number = "", ...earlier] }: SignedInCall): boolean {
  if (account.overtaken.includes(number)) return true;
  account.overtaken = [...new Set([...account.overtaken, ...earlier])].slice(-REMEMBERED);
  return false;
}
