/*
 * Shows pages of the portal in a frame, one view for each page, with a shared base class that
 * sends Back to the home page. Two views pass a path and its query to showPortalPage, while the
 * partner's view first has the platform sign an address and frames the result. A missing network
 * is handled here for Raduz alone, which then draws a local template instead of a frame.
 */
import "./templates/raduz_offline.hbs";
import { AUTH_ENABLED, portalAddress } from "../../core/portal";
import { state } from "../../core/state";
import { SKILL_AT_HOME_CATEGORY_ID } from "../../edition/addresses";
import { INTERNET_ERROR } from "../../edition/messages";
import { INTERACTIVE_SNIPPET } from "../../edition/words";
import { renderFooter } from "../../shell/footer";
import { openHome, PlainView } from "../../shell/plain-view";
import { showFrame, showPortalPage } from "../../widgets/framed-page";

// Parts of the programme that are pages of the portal.

abstract class ActivityPageView extends PlainView {
  override onBack(): void {
    openHome();
  }
}

/** Today's thing to make. Its row on the home page opens it without a network too. */
export class RaduzView extends ActivityPageView {
  override getTitle(): string {
    return "Raduz";
  }

  override renderContent(): void {
    if (!Platform.getNetworkState()) this.renderTemplate("raduz_offline", { INTERNET_ERROR }, "#content_wrapper", true);
    else showPortalPage("/static/html/load", { title: INTERACTIVE_SNIPPET, type: "print" }, { title: this.getTitle() });
  }
}

export class SkillAtHomeView extends ActivityPageView {
  override getTitle(): string {
    return "Vazaz @ Eziz";
  }

  override renderFooter(): void {
    // The bare name is the imported function, not this method, so the call doesn't recurse.
    renderFooter();
  }

  override renderContent(): void {
    const frame = { id: "faq_content", title: this.getTitle(), wait: 2000 };
    showPortalPage("/faq", { cat_id: SKILL_AT_HOME_CATEGORY_ID, dialog: true }, frame);
  }
}

/** A partner's courses, behind a sign-in address of their own. */
export class DadizView extends ActivityPageView {
  override getTitle(): string {
    return "DADIZ";
  }

  override renderContent(): void {
    const query = { uid: state.OBJECT_USER_ID, redirect_path: "dadiz", auth: AUTH_ENABLED };
    // Handed over as a function, so the signed address is made when showFrame asks for it, not
    // while the query is put together.
    const signed = () =>
      Platform.getAuthenticatedURL(portalAddress("/api/gantrel/loginredirect", query), "GET", "cloud");
    showFrame(signed, { id: "flash_iframe", title: this.getTitle(), wait: 5000 });
  }
}
