import { withQuery } from "./address";

type Page = "index" | "bootstrap" | "bootstrapfailed" | "player";

/**
 * Leaves this page for another of the app's once the calling handler has ended. The page left isn't one to go back to:
 * Back belongs to the screens.
 */
export function openPage(page: Page, query: Record<string, string> = {}): void {
  // A relative address would be resolved against the caller's page, which may be the phone's.
  window.location.replace(new URL(withQuery(`${page}.html`, query), window.location.href));
}

/** Leaves the app for a page that will lead back to it. */
export function leaveFor(address: string): void {
  window.location.replace(address);
}
