/*
 * Carries the phone's requests to the portal over HTTP, by a blocking call or by a fetch with a
 * time limit. Both build their headers in one place, so they can't drift apart. Neither checks the
 * status: the body is parsed as JSON whatever it is, and a failure reaches the caller.
 */
import type { PortalReply, PortalRequest } from "../../src/host/exchange";
import type { PortalLine } from "../portal";

/** The portal at the address that this page came from. A request in the background ends after `timeout` milliseconds. */
export function portalLine(timeout: number): PortalLine {
  // Numbers 3 and 5 go as "3 5"; without a session there is no authorization header.
  const headersOf = ({ session, device = "", numbers }: PortalRequest): [string, string][] => [
    ["portal-envelope", "1"],
    ["device-address", device],
    ...(session ? ([["authorization", `Bearer ${session}`]] as [string, string][]) : []),
    ...(numbers ? ([["post-numbers", numbers.join(" ")]] as [string, string][]) : []),
  ];

  return {
    domain: window.location.origin,
    now(request) {
      const call = new XMLHttpRequest();
      call.open(request.method, request.address, false);
      for (const [name, value] of headersOf(request)) call.setRequestHeader(name, value);
      call.send(request.body || null);
      return JSON.parse(call.responseText);
    },
    async later(request): Promise<PortalReply> {
      const { method, address, body } = request;
      const signal = AbortSignal.timeout(timeout);
      const reply = await fetch(address, { method, headers: headersOf(request), body: body || undefined, signal });
      return reply.json();
    },
  };
}
