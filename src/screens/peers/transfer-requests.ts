import { guarded } from "../../core/log";
import { POSTER_IMAGE_NAME } from "../../edition/words";
import type {
  DownloadRequest,
  PeerContentListEntry,
  PeerDownloadRequest,
  PeerFileListEntry,
} from "../../host/contract";

const REPORT = "onDownloadComplete";

/** Asks the phone for an item's files. Gives the number of reports that will follow. */
export function requestItem(entry: PeerContentListEntry, filesOf: (folder: string) => PeerFileListEntry[]): number {
  const { objectid, youtubeid, format, content_path, posterpath } = entry;
  const folder = `video/${objectid}`;
  const recordOf = (name: string, type: "content" | "poster") =>
    ({
      objectid,
      objecttype: "resource",
      serverurl: peerAddress(`${folder}/${name}`),
      localurl: `${folder}/${name}`,
      message: "",
      remove_file_entry: "true",
      sync: false,
      youtubeid,
      type,
      format: type === "content" ? format : "",
    }) satisfies DownloadRequest;
  const isDocument = content_path.includes(".pdf");

  if (content_path.includes(".zip")) {
    const name = isDocument ? youtubeid : content_path.slice(content_path.lastIndexOf("/") + 1);
    Platform.downloadFile(JSON.stringify(recordOf(name, "content")));
    const files = filesOf(folder);
    for (const file of files) requestFile(file, file === files.at(-1));
    return Math.min(files.length, 1);
  }
  const records = [recordOf(isDocument ? youtubeid : `${youtubeid}_${format}.mp4`, "content")];
  if (!isDocument && posterpath !== "") records.push(recordOf(`${POSTER_IMAGE_NAME}.jpg`, "poster"));
  for (const record of records) downloadFileAsync(record, record.serverurl, record.localurl, REPORT);
  return records.length;
}

/** Asks the phone for a file that the peer has listed. */
export function requestFile({ localurl }: PeerFileListEntry, isReported = true): void {
  downloadFileAsync("", peerAddress(localurl), localurl, isReported ? REPORT : "");
}

function downloadFileAsync(data: DownloadRequest | "", serverurl: string, localurl: string, callback: string): void {
  guarded("downloadFileAsync", () => {
    const request: PeerDownloadRequest = {
      message: "",
      data,
      url: serverurl.replace(/\s/g, "%20"),
      localurl,
      method: "download",
      showdialog: "false",
      callback,
    };
    Platform.makeAsyncTaskCall(JSON.stringify(request));
  });
}

function peerAddress(path: string): string {
  return Platform.getHostAddress() + (path.startsWith("/") ? path : `/${path}`);
}
