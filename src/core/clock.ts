import { ERROR_MESSAGE, INTERNET_ERROR } from "../edition/messages";
import { portalGetInBackground } from "./portal";
import { state } from "./state";

/** The portal's time in milliseconds, as far as it has been measured; else the device's. */
export function getSyncedServerTime(): number {
  return Date.now() + (state.SERVER_CLIENT_OFFSET ?? 0);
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
 */
export function getServerClientOffset(callback: (offset: number | string) => void): void {
  if (!Platform.getNetworkState()) {
    callback(INTERNET_ERROR);
    return;
  }
  waiting.push(callback);
  if (waiting.length > 1) return;
  const sent = Date.now();
  portalGetInBackground<{ time: number | string }[]>(
    "onGetServerClientOffsetComplete",
    "/api/gettime",
    {},
    (answer) => {
      const time = Number(answer.data?.[0]?.time) * 1000;
      const known = answer.status === 200 && Number.isFinite(time) && time > 0;
      const offset = known ? Math.round(ntp(sent, time, time, Date.now()).offset) : ERROR_MESSAGE;
      const callers = waiting;
      waiting = [];
      for (const call of callers) call(offset);
    },
  );
}

/** Clock offset and delay of one exchange: sent, received there, answered there, received here. */
export function ntp(t0: number, t1: number, t2: number, t3: number): { roundtripdelay: number; offset: number } {
  return { roundtripdelay: t3 - t0 - (t2 - t1), offset: (t1 - t0 + (t2 - t3)) / 2 };
}
