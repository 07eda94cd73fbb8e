import "./templates/error.hbs";
import { confirm } from "../../core/dialogs";
import { hide, show, whenTapped } from "../../core/dom";
import { ifOnline } from "../../core/online";
import { edition } from "../../edition/edition";
import { DATA_SYNC_MESSAGE, FORCE_LOGIN_USER_BLOCK_MESSAGE, NETWORK_ERROR } from "../../edition/messages";
import { platformView } from "../../shell/platform-view";
import { syncNow } from "../../shell/sync";
import { reopenApp } from "./arrival";

/** What the phone reports; "null" for what it doesn't tell. */
export interface ErrorPageParams {
  errortype: string;
  block: string;
  /** "true": a reminder to go online, "false": the phone insists on it. */
  warn: string;
  /** Days since the phone was last online. */
  days: string;
}

declare module "../../core/state" {
  interface State {
    /** What the platform's error screen has shown last. */
    ERROR_TYPE?: ErrorPageParams;
  }
}

/** Stands in for the app when it can't go on as usual. */
export class ErrorView extends platformView<ErrorPageParams> {
  override renderFooter(): void {}

  override renderContent(params: ErrorPageParams): void {
    this.renderTemplate("error", { message: this.messageOf(params) }, "#content_wrapper", true);
    show("#force_login_continue", params.warn === "true");
    show("#force_login_sync", params.warn === "false");
    whenTapped("#force_login_continue", reopenApp);
    whenTapped("#force_login_sync", () => ifOnline(() => confirm(DATA_SYNC_MESSAGE, syncAndClose)));
  }

  protected messageOf({ errortype, warn, days }: ErrorPageParams): string {
    if (errortype === "proxyerror") return NETWORK_ERROR;
    if (errortype === "sync error") return errortype;
    if (warn === "false") return FORCE_LOGIN_USER_BLOCK_MESSAGE;
    if (warn !== "true") return "";
    const weeks = Math.round(Number(days) / 7);
    const since = Number.isFinite(weeks) ? `${weeks} week[s]` : "a while";
    return `It's been ${since} since you last connected to the internet. Please connect to the internet to get the latest system updates.`;
  }

  override getTitle(): string {
    return edition.CLIENT_NAME;
  }

  override setCustomStyles(): void {
    hide("#back, #search_wrapper, #right-menu-icon");
  }

  override onBack(): void {
    Platform.closeApplication();
  }
}

function syncAndClose(): void {
  syncNow();
  Platform.closeApplication();
}
