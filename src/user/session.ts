import { portalPost } from "../core/portal";

/** Ends the portal's session. */
export function logout(): boolean {
  return portalPost("/api/logout").status === 200;
}
