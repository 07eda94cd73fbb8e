import type { AnyId, DownloadRequest, FileStatus, PlatformHost } from "../src/host/contract";
import type { Downloads } from "./downloads";
import { type Files, FOLDER, safePath } from "./files";
import type { Store } from "./store";

/** The operations on files and downloads. `server` is the address that the files' folder lies under. */
export function fileOperations(files: Files, downloads: Downloads, store: Store, server: string) {
  const isCurrent = (version: AnyId, present: string): boolean => String(version) === "" || String(version) === present;

  const status = (nid: AnyId, version: AnyId, kind: string): FileStatus => {
    const file = files.ofItem(String(nid), "content");
    const filestatus = downloads.item(String(nid)) ? "In Progress" : file ? "Available" : "Not Available";
    const youtubeid = file?.version ?? "";
    const type = kind === "ebook" && itemOf(store, nid).converted ? "text/html" : (file?.type ?? "");
    return { filestatus, version: file ? (isCurrent(version, youtubeid) ? "new" : "old") : "", youtubeid, type };
  };

  const progress = (path: string, nid?: AnyId): string => {
    const download = downloads.at(path) ?? (nid === undefined ? undefined : downloads.item(String(nid)));
    const size = files.get(path)?.size ?? 0;
    return download ? `${download.done}-${download.total}` : `${size}-${size}`;
  };

  return {
    getLocalServerPath: () => server + FOLDER,
    getDocumentRoot: () => FOLDER,
    getDataFolder: () => FOLDER,
    getResourceFolder: () => FOLDER,
    getApplicationFolder: () => FOLDER,

    downloadFile(text) {
      const request: DownloadRequest = JSON.parse(text);
      if (request.remove_file_entry === "true") files.removeItem(String(request.objectid));
      if (request.serverurl === FOLDER) return;
      downloads.add(request);
      if (request.objecttype === "resource" && request.type === "content") {
        for (const caption of captions(store, request.objectid)) downloads.add(caption);
      }
    },
    pauseDownload: (nid) => downloads.pause(String(nid)),
    resumeDownload: (nid) => downloads.resume(String(nid)),
    cancelDownloads: (nid) => downloads.cancel(String(nid)),
    getFilePauseState: (nid) => downloads.item(String(nid))?.isPaused !== false,
    getDownloadFileProgress: progress,
    getFileDownloadStatus(path) {
      if (downloads.at(path)) return downloads.isRunning(path) ? 1 : 0;
      return files.has(path) ? 2 : -1;
    },
    isFileAddedForDownload: (nid) => downloads.item(String(nid)) !== undefined,

    isContentAvailable: (nid, version, _format, _product, kind) => JSON.stringify(status(nid, version, kind)),
    isContentAvailableInFilesTable(nid, version) {
      const file = files.ofItem(String(nid), "content");
      return file !== undefined && isCurrent(version, file.version);
    },
    isContentPosterAvailableInFilesTable: (nid) => files.ofItem(String(nid), "poster") !== undefined,
    isFilePresentInDocRoot: (path) => files.has(path),
    deleteFileFromDocRoot: (path) => files.remove(path),
    deleteFileFromInternalMemory: (nid) => files.removeItem(String(nid)),
    isFileAvailableInInternalMemory: (nid) => files.ofItem(String(nid), "content") !== undefined,
    // The app's package brings no content, and this phone has no slot for a card.
    isFileAvailableInAssets: () => false,
    getDataFromExternalFileSystem: () => "",
    saveDataToFileSystem: (path, text) => files.saveText(path, text),
    getDataFromFileSystem: (path) => files.text(path),
    getDataFromInternalFileSystem: (path) => files.text(path),

    addOrUpdateCategoryDownloadStatus: (groupId, skillId) =>
      downloads.openCounter({ categoryid: String(skillId), groupid: String(groupId) }),
    addOrUpdateCourseDownloadStatus: (subskillId) => downloads.openCounter({ courseid: String(subskillId) }),
    getAllDownloadStatusByCategory: () => listed(downloads.allCounters().filter(({ categoryid }) => categoryid)),
    getAllDownloadStatusByCourse: () => listed(downloads.allCounters().filter(({ courseid }) => courseid)),
    getTotalFileAddedForDownloadByCategory: (groupId, skillId) =>
      downloads.counter({ categoryid: String(skillId), groupid: String(groupId) })?.totalfileAdded ?? 0,
    getCategoryDownloadedFileCount: (groupId, skillId) =>
      downloads.counter({ categoryid: String(skillId), groupid: String(groupId) })?.totalfiledownloaded ?? 0,
    getTotalFileAddedForDownloadByCourse: (courseid) =>
      downloads.counter({ courseid: String(courseid) })?.totalfileAdded ?? 0,
    getCourseDownloadedFileCount: (courseid) =>
      downloads.counter({ courseid: String(courseid) })?.totalfiledownloaded ?? 0,
  } satisfies Partial<PlatformHost>;
}

export async function packageFile(files: Files, store: Store, path: string): Promise<Blob | undefined> {
  const [folder, nid = ""] = safePath(path)?.split("/") ?? [];
  return folder === "video" && /^HTML5$|scorm/i.test(itemOf(store, nid).type ?? "") ? files.read(path) : undefined;
}

/** The version of an item's file that its record names. */
export function versionInRecord(store: Store, nid: string): string | undefined {
  const caption = store.get("clipping_caption", nid);
  if (caption) return captionVersion(JSON.parse(caption));
  const activity = store.get("activity", nid);
  return activity ? String(JSON.parse(activity).changed) : itemOf(store, nid).youtube_id;
}

/** What the phone reads of an item's record. */
interface Item {
  type?: string;
  youtube_id?: string;
  /** The portal delivers the document as pages of markup. */
  converted?: boolean;
  captions?: Caption[];
}

interface Caption {
  nid: string;
  changed: string;
  filepath?: string;
}

function itemOf(store: Store, nid: AnyId): Item {
  return JSON.parse(store.get("workout", nid) || store.get("supportdocs", nid) || store.get("book", nid) || "{}");
}

function listed(items: unknown[]): string {
  return items.length > 0 ? JSON.stringify(items) : "";
}

/** A video's captions come with it. */
function captions(store: Store, nid: AnyId): DownloadRequest[] {
  return (itemOf(store, nid).captions ?? []).flatMap((caption) => {
    const { nid, filepath } = caption;
    const version = captionVersion(caption);
    const localurl = `video/${nid}/${version}.srt`;
    return filepath
      ? {
          objectid: nid,
          objecttype: "resource",
          serverurl: filepath,
          localurl,
          message: "",
          youtubeid: version,
          type: "content",
        }
      : [];
  });
}

function captionVersion({ nid, changed }: Caption): string {
  return `${nid}_${changed}`;
}
