/*
 * Passes the phone's requests to the server's relay, either blocking the page until the reply is
 * there or in the background. What describes a request or reply travels as JSON in the `air`
 * header, apart from its data. A failed call, or a reply without that header, becomes status 0
 * instead of an exception.
 */
import type { AirReply, AirRequest } from "../../src/host/air";
import type { AirLine } from "../peers/air-line";

const RELAY = "/air/";
/** Milliseconds; the relay ends every request sooner. */
const TIMEOUT = 15_000;
const NO_REPLY: AirReply = { status: 0 };

/** The relay at the address that this page came from. */
export const airLine: AirLine = {
  now(request) {
    try {
      const call = new XMLHttpRequest();
      call.open("POST", RELAY, false);
      call.setRequestHeader("air", heading(request));
      call.send();
      return replyOf(call.getResponseHeader("air"), call.responseText);
    } catch {
      return NO_REPLY;
    }
  },
  send(request, then) {
    const headers = { air: heading(request) };
    fetch(RELAY, { method: "POST", headers, body: request.data, signal: AbortSignal.timeout(TIMEOUT) })
      .then(async (reply) => replyOf(reply.headers.get("air"), new Uint8Array(await reply.arrayBuffer())))
      .then(then, () => then?.(NO_REPLY));
  },
};

function heading(request: AirRequest): string {
  // JSON leaves out the undefined `data`; the encoding keeps other characters than ASCII out of
  // the header.
  return encodeURIComponent(JSON.stringify({ ...request, data: undefined }));
}

function replyOf(header: string | null, data: AirReply["data"]): AirReply {
  return header ? { ...JSON.parse(decodeURIComponent(header)), data } : NO_REPLY;
}
