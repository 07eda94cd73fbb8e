/*
 * Shows account pages inside a frame in the app. Each view gives showPortalPage a path and a
 * query, or gives showFrame a function that yields an address, and passes its own getTitle() on as
 * the frame's title. The views differ in where Back leads and in what has to be undone on leaving.
 */
import { byId, whenTurned } from "../../core/dom";
import type { ProfileRecord } from "../../core/records";
import { state } from "../../core/state";
import { disableZoom, enableZoom } from "../../core/zoom";
import { FAQ_APP_USAGE_CATEGORY_ID } from "../../edition/addresses";
import { edition } from "../../edition/edition";
import { CERTIFICATES_TITLE, MY_PROFILE_TITLE } from "../../edition/messages";
import { openHome, openMore, PlainView } from "../../shell/plain-view";
import { showFrame, showPortalPage } from "../../widgets/framed-page";

// Parts of the account that are pages of the portal.

export class UserFaqView extends PlainView {
  override getTitle(): string {
    return "FAQ's";
  }

  override renderContent(): void {
    // join() without a separator puts commas between the groups, so 11 and 12 are sent as "11,12".
    const query = { cat_id: FAQ_APP_USAGE_CATEGORY_ID, groupid: state.OBJECT_USER_GROUPS.join(), dialog: true };
    showPortalPage("/faq", query, { id: "faq_content", title: this.getTitle(), wait: 2000 });
  }

  override onBack(): void {
    openMore();
  }
}

export class UserCertificateView extends PlainView {
  override getTitle(): string {
    return CERTIFICATES_TITLE;
  }

  override renderContent(): void {
    const frame = { id: "usercertificate_content", title: this.getTitle(), wait: 2000 };
    showPortalPage(edition.USER_CERTIFICATE_URL ?? "/certification", { dialog: true }, frame);
    // Paired with disableZoom() in leave(); without that the zoom would stay on in the views that
    // follow.
    enableZoom();
  }

  override leave(): void {
    disableZoom();
  }

  override onBack(): void {
    byId("content_wrapper")?.replaceChildren();
    // Home is handed over as a callback of the turn to portrait.
    whenTurned("portrait", openHome);
  }
}

/** "MyProfile" of an edition without a form of its own. */
export class ProfileSettingsView extends PlainView<ProfileRecord[]> {
  override getTitle(): string {
    return MY_PROFILE_TITLE;
  }

  override renderContent(): void {
    const frame = { id: "flash_iframe", title: this.getTitle(), wait: 5000 };
    const { PROFILE_PATH } = edition;
    if (PROFILE_PATH) showFrame(() => Platform.getAuthenticatedURL(PROFILE_PATH, "GET", "cloud"), frame);
    else showPortalPage("/user/profile/settings", { dialog: true, api: true }, frame);
  }

  override onBack(): void {
    openHome();
  }
}
