import "./templates/notifications.hbs";
import "./notifications.css";
import { getFormattedDate } from "../../core/dates";
import { whenTapped } from "../../core/dom";
import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { GENERAL_NOTIFICATIONS_TITLE } from "../../edition/messages";
import type { NotificationPayload } from "../../host/callbacks";
import { handleAndroidNotificationClick, isActionable } from "../../shell/openers";
import { PlainView } from "../../shell/plain-view";

interface NotificationRecord extends NotificationPayload {
  title: string;
  description?: string;
  /** Unix seconds. */
  created: string;
  /** Address of its picture on the portal. */
  thumbnail_filename?: string;
}

type Kind = "announcements" | undefined;

/** What the portal has told the student, newest first: everything, or only the announcements. */
export class NotificationsView extends PlainView<Kind> {
  override getTitle(kind: Kind): string {
    return kind ? GENERAL_NOTIFICATIONS_TITLE : "Notifications";
  }

  override renderContent(kind: Kind): void {
    const list = userNotifications()
      .filter(({ c_type }) => !kind || c_type === "user" || c_type === "general")
      .sort((a, b) => Number(b.created) - Number(a.created));
    const notifications = list.map((notification) => ({
      ...notification,
      image: Platform.getNetworkState() && notification.thumbnail_filename,
      date: Number(notification.created) ? getFormattedDate(Number(notification.created)) : "",
      isActionable: isActionable(notification),
    }));
    this.renderTemplate("notifications", { notifications }, "#content_wrapper", true);
    whenTapped("button.notification", ({ dataset }) => handleAndroidNotificationClick(list[Number(dataset.index)]));
  }
}

/** The phone counts them as read from now on. */
function userNotifications(): NotificationRecord[] {
  const read = () =>
    readJson<{ notifications: NotificationRecord[] }>(Platform.getUserNotification(state.OBJECT_USER_ID)).notifications;
  return guarded("getUserNotification", read) ?? [];
}
