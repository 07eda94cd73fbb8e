/*
 * Stores each notification twice, once among all and once among the unread, then fetches its
 * picture and brings the count on the page up to date. When the whole list is applied, the poll is
 * registered anew with the time of the last notification.
 */
import { guarded } from "../../core/log";
import { portalAddress } from "../../core/portal";
import { type ListOf, saveRecord, storedRecords } from "../../core/store";
import { edition } from "../../edition/edition";
import type { PendingEvent } from "../../host/contract";
import { downloadImage } from "../files/posters";
import { applyAtOnce } from "./pending";
import { removeObject } from "./relations";

// The store's copy of the portal's notifications. The screen and the header's badge read the phone's own list.

interface NotificationRecord {
  nid: string;
  /** Unix seconds. */
  created: string | number;
  thumbnail_filename?: string;
}

/**
 * Makes both kinds known to the typed store functions. It has no effect at run time.
 */
declare module "../../core/records" {
  interface StoreRecords {
    notifications: NotificationRecord;
    unreadnotifications: NotificationRecord;
  }
}

const POLL = "notifications";

/**
 * Nothing stored gives "", which callers can test like undefined.
 */
export function getAllNotifications(): ListOf<"notifications"> | "" | undefined {
  return guarded("getAllNotifications", () => storedRecords("notifications") ?? "");
}

export function getAllUnreadNotifications(): ListOf<"unreadnotifications"> | "" | undefined {
  return guarded("getAllUnreadNotifications", () => storedRecords("unreadnotifications") ?? "");
}

/** Stores the notifications, which come oldest first, and has the poll go on behind the last. */
export function downloadNotifications(notifications: NotificationRecord[], event: PendingEvent): void {
  applyAtOnce(notifications, event, (notification) => {
    const { nid, thumbnail_filename } = notification;
    removeObject("notifications", nid);
    saveRecord("notifications", nid, notification);
    saveRecord("unreadnotifications", nid, notification);
    downloadImage(nid, thumbnail_filename);
    // Must follow the saving, as the count is read back from the store.
    showUnreadCount();
  });
  // The event is already removed here. An empty list has no time, so the present poll stays.
  const timestamp = notifications.findLast((notification) => notification?.created)?.created;
  if (!timestamp) return;
  Platform.unregisterCronJob(POLL);
  Platform.registerCronJob(portalAddress("/api/getallnotifications", { timestamp, type: "general" }), 1, POLL);
}

function showUnreadCount(): void {
  // Without a selector in the edition, or without its element on the page, the store isn't read at
  // all.
  const element = edition.NOTIF_COUNT_DISPLAY_ELEMENT && document.querySelector(edition.NOTIF_COUNT_DISPLAY_ELEMENT);
  const unread = element && getAllUnreadNotifications();
  // With nothing stored as unread the element keeps its text and isn't set to 0.
  if (element && unread) element.textContent = String(unread.unreadnotifications.length);
}
