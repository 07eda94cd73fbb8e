/*
 * Adapts two error screens to the platform. The main one notes itself and its parameters in shared
 * state before the base class draws, then offers the phone's network settings where they can help.
 * The other one only changes its background.
 */
import { CONTROLLER } from "../../core/controller";
import { byId, hide, show, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { NETWORK_ERROR } from "../../edition/messages";
import { type ErrorPageParams, ErrorView } from "./error-view";
import { SamlErrorView } from "./saml-error-view";

/** The platform's error screen: it keeps its menu, and About Us leads back to it. */
export class PlatformErrorView extends ErrorView {
  override renderContent(params: ErrorPageParams): void {
    CONTROLLER.setVariable("previousView", "Error");
    state.ERROR_TYPE = params;
    super.renderContent(params);
    // After drawing, since the button has to exist by then; it shows for "proxyerror" alone.
    show("#network_settings", params.errortype === "proxyerror");
    whenTapped("#network_settings", () => Platform.openSettings());
  }

  /** Whatever the phone reports is shown as it is. */
  protected override messageOf(params: ErrorPageParams): string {
    // A missing type arrives as the word "null", not as null, and gets the base class's text.
    if (params.errortype === "null") return super.messageOf(params);
    return params.errortype === "proxyerror" ? NETWORK_ERROR : params.errortype;
  }

  override setCustomStyles(): void {
    hide("#back, #search_wrapper, #right-menu-notes");
  }
}

export class PlatformSamlErrorView extends SamlErrorView {
  override setCustomStyles(): void {
    byId("saml_error")?.parentElement?.style.setProperty("background", "var(--brand-soft)");
  }
}
