import { ERROR_MESSAGE, INTERNET_ERROR } from "../edition/messages";
import { CONTROLLER } from "./controller";
import { state } from "./state";

/** The portal's time in milliseconds, as far as it has been measured; else the device's. */
export function getSyncedServerTime(): number {
  return Date.now() + (state.SERVER_CLIENT_OFFSET ?? 0);
}

/** Measures the portal's clock in the background. `callback` runs at the end, also after a failure. */
export function generateSeverClientOffset(callback?: () => void): void {
  CONTROLLER.getService("Quiz").getServerClientOffset((offset) => {
    if (offset !== INTERNET_ERROR && offset !== ERROR_MESSAGE) state.SERVER_CLIENT_OFFSET = Number(offset);
    callback?.();
  });
}

/** Clock offset and delay of one exchange: sent, received there, answered there, received here. */
export function ntp(t0: number, t1: number, t2: number, t3: number): { roundtripdelay: number; offset: number } {
  return { roundtripdelay: t3 - t0 - (t2 - t1), offset: (t1 - t0 + (t2 - t3)) / 2 };
}
