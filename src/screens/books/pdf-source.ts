import { getUrlVars } from "../../core/address";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { OBJECT_BOOK, OBJECT_SUPPORT_DOCS, OBJECT_VIDEO } from "../../edition/words";
import { documentPath } from "../../services/files/playback";
import { getResourcePathFromUrl } from "../../services/files/portal-files";

/**
 * The address of the PDF that the viewer page's own address asks for. Only a link names its server: an item's file
 * comes from the phone or the portal, whatever the query says.
 */
export function pdfAddress(viewer: string): string {
  const value = (key: string) => getUrlVars(viewer, key) ?? "";
  if (value("pdftype") === "link") return value("serverurl");
  if (value("nstatus") === "offline") return storedCopy(value("nid"), value("youtube_id"));
  // The page has a state of its own, in which nobody has signed in.
  state.OBJECT_USER_ID = value("uid");
  const address = getResourcePathFromUrl(value("nid"), "pdf", value("courseid"));
  if (!address) throw new Error(`the portal gives no address for ${value("nid")}`);
  return address;
}

function storedCopy(nid: string, version: string): string {
  const item =
    storedRecord(OBJECT_VIDEO, nid) ?? storedRecord(OBJECT_BOOK, nid) ?? storedRecord(OBJECT_SUPPORT_DOCS, nid);
  if (!item) throw new Error(`no document ${nid}`);
  return `${Platform.getLocalServerPath()}/${documentPath(item, version)}`;
}
