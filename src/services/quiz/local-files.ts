import { OLD_STATIC_SERVER, STATIC_SERVER } from "../../edition/addresses";
import type { Id } from "../../host/contract";

/** The text of a downloaded quiz with every address of its pictures and sounds leading to the phone's own files. */
export function withLocalFiles(text: string, quiz_nid: Id): string {
  const local = `${Platform.getLocalServerPath()}/video/${quiz_nid}/`;
  // In one pass: the phone's own address can begin like the server's.
  const servers = [STATIC_SERVER, OLD_STATIC_SERVER].flat().map(afterScheme).filter(Boolean).map(asPattern);
  const rewritten = servers.length
    ? text.replace(new RegExp(`(?:https?:)?(?:${servers.join("|")})/`, "g"), () => local)
    : text;
  return rewritten.replaceAll("https:", "");
}

/** "//host/path" of a full address. */
function afterScheme(address: string): string {
  const start = address.indexOf("//");
  return start < 0 ? "" : address.slice(start);
}

function asPattern(text: string): string {
  return text.replace(/[.*+?^${}()|[\]\\]/g, "\\$&");
}
