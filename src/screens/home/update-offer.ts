import { state } from "../../core/state";
import { corvath_update_dialog_show } from "../../core/update-dialog";

declare module "../../core/state" {
  interface State {
    /** How often an update that may wait was offered since the page was loaded. */
    UPDATE_DIALOG_MESSAGE_COUNT?: number;
  }
}

/** Offers a forced update each time, and another one once at every so many starts. */
export function showUpdateDialog(): void {
  const get = (key: string): string => Platform.getPreference(key);
  const offer = (): void => corvath_update_dialog_show(get("dailog_title"), get("dailog_description"));
  if (get("force_update_app") === "true") offer();
  if (get("force_update_app") !== "false" || get("update_app_dailog") !== "false") return;
  const isDue = Number.parseInt(get("session_count"), 10) % Number.parseInt(get("message_cycle"), 10) === 0;
  if (!isDue || state.UPDATE_DIALOG_MESSAGE_COUNT) return;
  offer();
  Platform.setPreference("update_dialog", "true");
  state.UPDATE_DIALOG_MESSAGE_COUNT = 1;
}
