import { all } from "../core/dom";
import { state } from "../core/state";

/** Writes the number of unread notifications beside every bell. */
export function checkNotifications(): void {
  const count = Platform.getNotificationUnReadCount(state.OBJECT_USER_ID);
  for (const badge of all(".unread_notification")) {
    badge.textContent = String(count);
    badge.classList.toggle("hidden", Number(count) === 0);
    badge
      .closest("button")
      ?.setAttribute("aria-label", Number(count) ? `Notifications, ${count} unread` : "Notifications");
  }
}
