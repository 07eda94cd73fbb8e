import { logFailure } from "../../core/log";
import type { PeerContentListEntry, PeerFileListEntry, ServerReply } from "../../host/contract";

const CONTENT_LIST = "/api/getlistofcontenttodownload";

/** The lists of the phone that this one has joined. A request that fails gives nothing. */
export class PeerSyncService {
  getListOfContentToSync(): PeerContentListEntry[] | undefined {
    return askPeer(CONTENT_LIST, Platform.getLocalAuthURL(CONTENT_LIST));
  }

  /** `path` is "sites", "modules", or "video/" and an item's id. */
  getListOfFilesToDownload(path: string): PeerFileListEntry[] | undefined {
    return askPeer(`/api/getlistoffilestodownload?path=${path}`);
  }
}

/** The log gets the path without its authentication. */
function askPeer<Entry>(path: string, authenticated = path): Entry[] | undefined {
  const host = Platform.getHostAddress();
  const text = Platform.makeHttpGetCall(host + authenticated);
  try {
    if (!text) throw new Error("Empty JSON data");
    const { status, data }: ServerReply = JSON.parse(text);
    if (Number(status) !== 200) throw new Error(`error status ${status}`);
    return JSON.parse(data);
  } catch (failure) {
    logFailure(`${host}${path} ${text}`, failure);
    return undefined;
  }
}
