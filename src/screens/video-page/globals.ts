import { pageGlobals } from "../player/settings";

declare module "../player/settings" {
  interface PageGlobals {
    /** Language of the portal's replies, and the name of its site. */
    lang?: string;
    client_name?: string;
    /** The portal's path word for playlists, and its word for a video. */
    playlist_const?: string;
    video?: string;
    /** Gives the login form its actions. */
    UserActionsManager?: { initialize(): void };
    /** Draws the page's buttons for sharing anew. */
    renderSocialButtons?(): void;
  }
}

/** Calls the global function of this name, if there is one. */
export function callGlobal(name: string, ...values: unknown[]): unknown {
  const found: unknown = name && Reflect.get(pageGlobals, name);
  return typeof found === "function" ? found(...values) : undefined;
}
