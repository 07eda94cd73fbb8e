import { state } from "../core/state";
import { storedRecord } from "../core/store";
import { edition } from "../edition/edition";

/** Puts the logo of the user's first group that has one in the title's place. */
export function getGroupImage(): void {
  const title = document.querySelector("#header_wrapper .title_text");
  for (const id of state.OBJECT_USER_GROUPS) {
    const name = storedRecord("group", id)?.title.toLowerCase();
    if (!title || !name || !Platform.isFileAvailableInAssets(`${edition.PROJECT_TITLE}/images/${name}.jpg`)) continue;
    const logo = new Image();
    logo.src = `../images/${encodeURIComponent(name)}.jpg`;
    logo.alt = title.textContent ?? "";
    title.replaceChildren(logo);
    return;
  }
}
