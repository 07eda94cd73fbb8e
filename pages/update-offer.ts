import { guarded } from "../src/core/log";
import type { UpdateInfo } from "../src/host/contract";

/** Notes the phone's offer of a newer app for the dialog that reminds the user of it now and then. */
export function noteUpdateOffer(): void {
  const offer = guarded("Update is not available", updateApplication);
  guarded("update is not available", () => {
    if (offer) note(offer);
    else forget();
  });
}

function updateApplication(): UpdateInfo | "" {
  const text = Platform.isUpdateAvailable();
  return text && JSON.parse(text);
}

function forget(): void {
  Platform.setPreference("force_update_app", "false");
  for (const key of ["session_count", "dailog_title", "dailog_description", "message_cycle"]) {
    Platform.deletePreference(key);
  }
}

function note({ force, title, description, message_cycle }: UpdateInfo): void {
  Platform.setPreference("force_update_app", force);
  Platform.setPreference("update_app_dailog", "false");
  Platform.setPreference("dailog_title", title);
  Platform.setPreference("dailog_description", description);
  Platform.setPreference("message_cycle", Number.parseInt(message_cycle, 10));
  if (force !== "false") return;

  // Starts are counted from the reminder on; until it has been shown they count as none.
  const starts = Platform.getPreference("session_count");
  if (["", "nan"].includes(starts)) Platform.setPreference("update_dialog", "false");
  const reminded = Platform.getPreference("update_dialog") !== "false";
  Platform.setPreference("session_count", reminded ? Number.parseInt(starts, 10) + 1 : 0);
}
