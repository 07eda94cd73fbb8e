import type { PortalReply } from "../../src/host/exchange";
import { type Account, isPassword, md5 } from "../accounts";
import {
  type Call,
  json,
  leadTo,
  type OpenRoutes,
  type Routes,
  type SignedInCall,
  secondsNow,
  signedAddress,
  status,
  withSession,
} from "../route";

/** Signing in and out, and the portal's clock. */
export const openSessionRoutes: OpenRoutes = {
  "/api/login/user": signIn,
  "/api/login/redirect": (call) => (call.query("proof") ? redeemProof(call) : withSession(call, redirect)),
  "/api/gettime": ({ portal }) => json([{ time: secondsNow(portal) }]),
};

export const sessionRoutes: Routes = {
  "/api/logout": signOut,
  "/api/user/isloggedin": () => json([true]),
};

/** The user whom a request names together with the right password, or the status that refuses it. */
export function provenUser({ portal, body }: Call): Account | 401 | 404 {
  const account = portal.accounts.find(body.email) ?? portal.accounts.find(body.username);
  if (!account) return 404;
  return account.blocked || !isPassword(account, body.password, body.hash === true) ? 401 : account;
}

function signIn(call: Call): PortalReply {
  const account = provenUser(call);
  if (typeof account === "number") return status(account);
  const { uid, username, email, roles, groups, profile } = account;
  return {
    ...json([{ uid, username, email, roles, groups, firstname: profile.first_name }]),
    session: call.portal.accounts.signIn(account),
  };
}

/** A sign-in on the firm's page becomes a session, once. */
function redeemProof({ portal, query }: Call): PortalReply {
  const account = portal.accounts.find(query("email"));
  if (!account?.proof || account.proof.digest !== md5(query("proof")) || account.proof.expires < portal.now()) {
    return status(403);
  }
  account.proof.expires = 0;
  return { ...json([true]), session: portal.accounts.signIn(account) };
}

function signOut({ portal, session }: SignedInCall): PortalReply {
  portal.accounts.signOut(session);
  return { ...json([true]), session: "" };
}

/**
 * Shows that the session holds, and leads a frame to a page of the portal, a package or an item's link.
 * An address in the request proves
 * nothing: it must be the session's own.
 */
function redirect(call: SignedInCall): PortalReply {
  const { portal, account, query, origin } = call;
  const email = query("email");
  if (email && email.toLowerCase() !== account.email.toLowerCase()) return status(403);
  const path = query("path");
  if (!path || path === "/") return json([true]);
  if (!URL.canParse(path, origin)) return status(400);
  const target = new URL(path, origin);
  if (target.origin === origin) return leadTo(signedAddress(call, target.href));
  // Elsewhere no token goes along.
  const isLinked = portal.school.workouts.concat(portal.school.supportdocs).some(({ url }) => url === path);
  return isLinked || target.origin === portal.packageOrigin(origin) ? leadTo(target.href) : status(400);
}
