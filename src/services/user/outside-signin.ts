import { switches } from "../../edition/switches";
import { setCurrentUser } from "./current-user";
import { getUserInfo } from "./profile";
import { loginRedirect } from "./session";

/**
 * Takes over a sign-in that was made outside the app, if the portal confirms its session. The sign-in screen completes
 * it then without its form.
 */
export function acceptOutsideSignIn(email: string, proof?: string): boolean {
  if (loginRedirect(email, "", proof) !== true || !setUserData(email)) return false;
  Platform.setPreference("samlLogin", "true");
  Platform.setPreference("saml_access_denied", "");
  Platform.setPreference("emailid", email);
  return true;
}

/** Makes the owner of an address the page's user, not yet stored. False when the portal doesn't tell who that is. */
function setUserData(email: string): boolean {
  const profiles = getUserInfo("", email);
  const profile = Array.isArray(profiles) ? profiles[0] : undefined;
  if (!profile?.uid) return false;

  const { name, mail, uid } = profile;
  setCurrentUser({ username: name, email: mail, uid, isloggedin: true, loginRequiredOnline: false, groups: "" });
  Platform.setUserID(uid);
  return true;
}

/** Whoever has signed in on the portal's own page may still be known there by his address. */
export function renewsOutsideSignIn(): boolean {
  const isOutside = switches.SAML_LOGIN === "true" && Platform.getPreference("samlLogin") === "true";
  return isOutside && loginRedirect(Platform.getPreference("emailid")) === true;
}
