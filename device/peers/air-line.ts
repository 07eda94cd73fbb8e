import type { AirReply, AirRequest } from "../../src/host/air";

/** How the phone reaches others, with or without a network. Status 0: no reply came. */
export interface AirLine {
  /** Blocks until the reply is there; for texts only. */
  now(request: AirRequest): AirReply;
  send(request: AirRequest, then?: (reply: AirReply) => void): void;
}

export function textOf({ data = "" }: AirReply): string {
  return typeof data === "string" ? data : new TextDecoder().decode(data);
}

/** The list that the relay has sent; an empty one when it has refused. */
export function listOf<Entry>(reply: AirReply): Entry[] {
  return reply.status === 200 ? JSON.parse(textOf(reply)) : [];
}
