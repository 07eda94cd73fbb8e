import { withQuery } from "./address";

type Page = "index" | "bootstrap" | "bootstrapfailed";

/**
 * Leaves this page for another of the app's once the calling handler has ended. The page left isn't one to go back to:
 * Back belongs to the screens.
 */
export function openPage(page: Page, query: Record<string, string> = {}): void {
  window.location.replace(withQuery(`${page}.html`, query));
}
