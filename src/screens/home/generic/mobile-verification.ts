import "./templates/mobile_verification.hbs";
import { openDialog, removeDialog } from "../../../core/dialogs";
import { byId, whenTapped } from "../../../core/dom";
import { getLoginRedirectUrl } from "../../../core/portal";
import { renderMarkup } from "../../../core/templates";
import { switches } from "../../../edition/switches";
import { getOwnUserInfo } from "../../../services/user/profile";

/** Asks a user whose mobile number the portal hasn't verified to have that done. */
export function verifyMobilenumberOnOtp(): void {
  const profiles = getOwnUserInfo();
  const profile = Array.isArray(profiles) ? profiles[0] : undefined;
  if (profile?.mobile && profile.mobile_verified !== "true") showVerification();
}

/** The code is exchanged inside the portal's page, which only tells when it is done. */
function showVerification(): void {
  const listening = new AbortController();
  const panel = openDialog({
    id: "mobilenum_verification_wrapper",
    className: "sheet",
    content: renderMarkup("mobile_verification", { address: getLoginRedirectUrl("/mobile/verify?dialog=true") }),
    onGone: () => listening.abort(),
  });
  const frame = byId<HTMLIFrameElement>("verify_mob_num_iframe", panel);
  window.addEventListener(
    "message",
    ({ source, data }) => {
      if (source && source === frame?.contentWindow && data?.message === "OTP Verification Successful") {
        removeDialog(panel);
      }
    },
    { signal: listening.signal },
  );
  whenTapped("#mobilenum_verification_cancel", () => {
    switches.SHOW_MOBILE_VERIFICATION = "false";
    removeDialog(panel);
  });
}
