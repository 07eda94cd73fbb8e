const query = new URLSearchParams(window.location.search);

/** The pages that the phone may open in place of the app's first. */
const STARTS = ["networkbootstrap", "peersync", "player"];

/** Both stand in the page's address, so they hold through a reload; "" for the shipped edition and its first page. */
export const edition = query.get("edition") ?? "";
const start = STARTS.find((name) => name === query.get("start")) ?? "";

export const START_PAGE = `/pages/${start || "index"}.html`;

/** Each entry of the list names an edition by its value, and may name a page by `data-start`. */
export function offerEditions(list: Node): Node {
  if (!(list instanceof HTMLSelectElement)) return list;
  list.removeAttribute("id");
  list.value = edition;
  for (const entry of list.options) if (entry.value === edition && entry.dataset.start === start) entry.selected = true;
  list.onchange = () => {
    const choice = Object.entries({ edition: list.value, start: list.selectedOptions[0].dataset.start ?? "" });
    const chosen = String(new URLSearchParams(choice.filter(([, value]) => value)));
    window.location.replace(chosen ? `/?${chosen}` : "/");
  };
  return list;
}

/** Never ends where this page can't be a phone. */
export async function ensurePlace(): Promise<void> {
  // The app's own frame has asked for the portal's front page to sign in, and this portal has none but the app's.
  if (query.has("smartcloud")) window.location.replace("/pages/index.html");
  // Browsers keep their storage of files from pages that came unprotected.
  else if (!window.isSecureContext) document.querySelector("#insecure")?.removeAttribute("hidden");
  else return;
  await new Promise(() => {});
}
