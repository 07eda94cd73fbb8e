import { OBJECT_ASSIGNMENT } from "../edition/words";
import type { Id } from "../host/contract";
import { setHeaderTitle } from "../shell/header";
import { showPortalPage } from "./framed-page";

/** Fills the content with the portal's page on which an assignment is worked on and handed in. `title` is markup. */
export function showAssignmentContent(nid: Id, cid: Id, title: string): void {
  setHeaderTitle(title);
  const frame = { id: "flash_iframe", title: "Assignment", wait: 5000 };
  showPortalPage(`/${OBJECT_ASSIGNMENT}/user/attempt`, { nid, cid, dialog: true }, frame);
}
