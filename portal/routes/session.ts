import type { PortalReply } from "../../src/host/exchange";
import { isPassword } from "../accounts";
import { type Call, json, type OpenRoutes, type Routes, type SignedInCall, status } from "../route";

/** Signing in and out, and the portal's clock. */
export const openSessionRoutes: OpenRoutes = {
  "/api/login/user": signIn,
  "/api/gettime": ({ portal }) => json([{ time: Math.floor(portal.now() / 1000) }]),
};

export const sessionRoutes: Routes = {
  "/api/login/redirect": redirect,
  "/api/logout": signOut,
  "/api/user/isloggedin": () => json([true]),
};

function signIn({ portal, body }: Call): PortalReply {
  const account = portal.accounts.find(body.email) ?? portal.accounts.find(body.username);
  if (!account) return status(404);
  if (account.blocked || !isPassword(account, body.password, body.hash === true)) return status(401);
  const { uid, username, email, roles, groups, profile } = account;
  return {
    ...json([{ uid, username, email, roles, groups, firstname: profile.first_name }]),
    session: portal.accounts.signIn(account),
  };
}

function signOut({ portal, session }: SignedInCall): PortalReply {
  portal.accounts.signOut(session);
  return { ...json([true]), session: "" };
}

/**
 * Shows that the session holds, and leads a frame to one of the portal's pages. An address in the request proves
 * nothing: it must be the session's own.
 */
function redirect({ account, query, origin }: SignedInCall): PortalReply {
  const email = query("email");
  if (email && email.toLowerCase() !== account.email.toLowerCase()) return status(403);
  const path = query("path");
  if (!path || path === "/") return json([true]);
  if (!URL.canParse(path, origin)) return status(400);
  const target = new URL(path, origin);
  return target.origin === origin ? { status: 302, data: "", location: target.href } : status(400);
}
