/*
 * Draws the strip at the top of the home screen and opens the screens behind its parts. The
 * profile comes from the portal when online and otherwise from the stored copy, and its programs
 * are put into the shared `state` on the way. Profile and badges are fetched anew when tapped, so
 * those two taps need a network.
 */
import "./templates/homepageheader.hbs";
import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import { whenTapped } from "../core/dom";
import { whenOnline } from "../core/online";
import { withProgress } from "../core/progress";
import type { ProfileRecord } from "../core/records";
import { state } from "../core/state";
import { renderTemplate } from "../core/templates";
import { ERROR_MESSAGE, GET_USER_INFO_FAILURE } from "../edition/messages";
import { callAccessDenied } from "../shell/signout";

/** The student's strip: picture, points, badges and the bell. */
export function renderHomeHeader(): void {
  const profile = currentProfile();
  // Replaced on each drawing, so without a profile the programs become an empty object rather than
  // those of an earlier one.
  state.USER_PROGRAMS = profile?.user_programs ?? {};
  const picture = profile?.profile_image ?? "";
  // `||` also passes over empty names: with a `first_name` of "" and a `firstname` of "asha" the
  // initial is "A".
  const name = profile?.first_name || state.OBJECT_USER_DATA?.firstname || state.OBJECT_USER_NAME;
  const context = {
    // The initial stands in for a picture that wasn't chosen or can't be fetched.
    profile_image: picture.includes("user_default") || !Platform.getNetworkState() ? "" : picture,
    initial: name.slice(0, 1).toUpperCase(),
    points: profile?.points ?? 0,
  };
  renderTemplate("homepageheader", context, "#header_wrapper", true);

  whenTapped(".titlelogo_image", whenOnline(renderMyprofileView));
  whenTapped(
    ".titlelogo_points",
    whenOnline(() => CONTROLLER.loadView("Redeem")),
  );
  whenTapped(".titlelogo_badges", whenOnline(renderMyBadges));
  whenTapped("#notifications", () => CONTROLLER.loadView("Notifications"));
}

/** From the portal, or as it was last seen. */
function currentProfile(): ProfileRecord | undefined {
  const user = CONTROLLER.getService("User");
  const fresh = Platform.getNetworkState() ? user.getUserInfo(state.OBJECT_USER_NAME) : undefined;
  // Any reply but a list, be it a failure value or the undefined of being offline, leads to the
  // stored profile. An empty list counts as a reply, so it yields undefined and the strip shows 0
  // points.
  return (Array.isArray(fresh) ? fresh : user.getUserInfoOffline(state.OBJECT_USER_ID))?.[0];
}

export function renderMyprofileView(): void {
  withProgress("Loading", () => {
    const { username = "", email } = state.OBJECT_USER_DATA ?? {};
    const profile = CONTROLLER.getService("User").getUserInfo(username, email);
    if (profile === GET_USER_INFO_FAILURE) alert(ERROR_MESSAGE);
    else CONTROLLER.loadView("MyProfile", profile);
  });
}

export function renderMyBadges(): void {
  withProgress("Loading", () => {
    const badges = CONTROLLER.getService("User").getUserBadge();
    // A failure here goes to `callAccessDenied`, whereas a failed profile only brings an alert.
    if (badges === GET_USER_INFO_FAILURE) callAccessDenied();
    else CONTROLLER.loadView("MyBadges", badges);
  });
}
