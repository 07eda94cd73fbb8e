import { all } from "../core/dom";
import { cleanMarkup } from "../core/markup";
import { OBJECT_ASSIGNMENT } from "../edition/words";
import type { Id } from "../host/contract";
import { showPortalPage } from "./framed-page";

/** Fills the content with the portal's page on which an assignment is worked on and handed in. `title` is markup. */
export function showAssignmentContent(nid: Id, cid: Id, title: string): void {
  for (const heading of all("#header_wrapper .title_text")) heading.innerHTML = cleanMarkup(title);
  const frame = { id: "flash_iframe", title: "Assignment", wait: 5000 };
  showPortalPage(`/${OBJECT_ASSIGNMENT}/user/attempt`, { nid, cid, dialog: true }, frame);
}
