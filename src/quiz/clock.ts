import { ntp } from "../core/clock";
import { portalGetInBackground } from "../core/portal";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../edition/messages";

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
      const known = answer.status === 200 && Number.isFinite(time);
      const offset = known ? Math.round(ntp(sent, time, time, Date.now()).offset) : ERROR_MESSAGE;
      const callers = waiting;
      waiting = [];
      for (const call of callers) call(offset);
    },
  );
}
