import { ERROR_MESSAGE, INTERNET_ERROR } from "../edition/messages";
import { type PortalAnswer, portalGet, portalGetInBackground } from "./portal";
import { state } from "./state";

/** The portal's time in milliseconds, as far as it has been measured; else the device's. */
export function getSyncedServerTime(): number {
  return Date.now() + (state.SERVER_CLIENT_OFFSET ?? 0);
}

/** The same in whole seconds. */
export function serverSeconds(): number {
  return Math.round(getSyncedServerTime() / 1000);
}

/** Measures the portal's clock in the background. `callback` runs at the end, also after a failure. */
export function generateSeverClientOffset(callback?: () => void): void {
  getServerClientOffset((offset) => {
    if (offset !== INTERNET_ERROR && offset !== ERROR_MESSAGE) state.SERVER_CLIENT_OFFSET = Number(offset);
    callback?.();
  });
}

let waiting: ((offset: number | string) => void)[] = [];

/**
 * Asks the portal for its time in the background. `callback` gets the portal's clock minus the device's in
 * milliseconds, or the text of what went wrong. Whoever asks while a request is on its way shares its answer.
 * Without a callback it waits and gives the same.
 */
export function getServerClientOffset(callback?: (offset: number | string) => void): number | string | undefined {
  const sent = Date.now();
  if (!callback) return Platform.getNetworkState() ? offsetOf(portalGet("/api/gettime"), sent) : INTERNET_ERROR;
  if (!Platform.getNetworkState()) callback(INTERNET_ERROR);
  else if (waiting.push(callback) === 1) askInBackground(sent);
  return undefined;
}

type TimeReply = { time: number | string }[];

function offsetOf({ status, data }: PortalAnswer<TimeReply>, sent: number): number | string {
  const time = Number(data?.[0]?.time) * 1000;
  return status === 200 && Number.isFinite(time) && time > 0
    ? Math.round(ntp(sent, time, time, Date.now()).offset)
    : ERROR_MESSAGE;
}

function askInBackground(sent: number): void {
  portalGetInBackground<TimeReply>("onGetServerClientOffsetComplete", "/api/gettime", {}, (answer) => {
    const offset = offsetOf(answer, sent);
    const callers = waiting;
    waiting = [];
    for (const call of callers) call(offset);
  });
}

/** Clock offset and delay of one exchange: sent, received there, answered there, received here. */
function ntp(t0: number, t1: number, t2: number, t3: number): { roundtripdelay: number; offset: number } {
  return { roundtripdelay: t3 - t0 - (t2 - t1), offset: (t1 - t0 + (t2 - t3)) / 2 };
}
