import type { PendingEvent, ServerReply } from "./contract";

/** What a notification asks the app to open. */
export interface NotificationPayload {
  c_type?: string;
  action_type?: string;
  /** The ids that lead there, by name; "" when there is none. */
  action_data?: Record<string, string | undefined> | "";
}

/**
 * Global functions of the page that a phone calls. A phone looks each one up when it needs it, and calls none that
 * isn't there. Besides these it calls the functions that `AsyncTaskRequest.callback` and `DownloadRequest.onComplete`
 * name.
 */
export interface HostCallbacks {
  /** The Back key. */
  handleBackClick(): false | "";
  /** Any tap on the web view. */
  onTap(): void;
  onScreenLocked(): void;
  /** A tap on a notification, as an object or its JSON text. */
  handleAndroidNotificationClick(payload: string | NotificationPayload): void;
  /** A shared link that opened the app. → true when the link's screen opens. */
  onLaunchAppByURL(link?: string): boolean;
  /**
   * An event to apply, on a phone that was set up by `initializeNetworkDataBase`. Each comes once in a page's life, and
   * again to the next page unless `removePendingEvent` has ended it. The function is there from `initializeUser` on.
   */
  doSetTimeout(event: PendingEvent): void;
  /** The app is in front again. */
  onAppResume(): void;
  onSocialLoginSuccess(email: string): void;
  onSocialLoginFailed(text: string): void;
  /** The local path of a picture that was picked. */
  resultcallback(localPath: string): void;
  /** A picture was uploaded. */
  getserverImagePath(reply: ServerReply): void;
  checkWebinarAccountStatus(isUsable: boolean): void;
  /** The user has ended or left the meeting. */
  onWebinarEnded(): void;
  /** The outcome of `connectToServer`: "smartapp", and "success" or "Failed". */
  onAsyncTaskCompleted(type: string, value: string): void;
  /** Entry points for links, called by name. */
  callForum(url: string): void;
  callGame(url: string): void;
  callTestCollection(url: string): void;
  callEbookView(url: string): void;
  callQuizListView(url: string): void;
}
