import { alert, confirm } from "../core/dialogs";
import { resetDevice } from "../core/session";
import { INTERNET_ERROR } from "../edition/messages";

const RESET_QUESTION = `Before you reset the app, please be online and sync/refresh
  the app. You may lose all the scores if the app on your device
  is offline.`;

/** "Reset App": asks, then signs out and empties the phone's database. */
export function resetApp(): void {
  if (Platform.getNetworkState()) confirm(RESET_QUESTION, onResetApp);
  else alert(INTERNET_ERROR);
}

export function onResetApp(): void {
  if (Platform.getNetworkState()) resetDevice();
  else alert(INTERNET_ERROR);
}
