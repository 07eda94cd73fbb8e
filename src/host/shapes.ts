// What the app and the phone hand each other in the calls of the contract.

/** JSON text that holds a value of the given shape. */
export type Json<_Shape> = string;

export type Id = string;

/** The phone takes ids as the portal sends them, and keeps them as texts. */
export type AnyId = Id | number;

/** A number, or its text: records carry both. */
export type Numeric = number | string;

/** Records of one type, under the name of that type: `{"module": [...]}`. */
export type RecordList = Record<string, unknown[]>;

export interface ServerReply {
  /** HTTP status; 403: the session is over, 401: outside the user's subscriptions. */
  status: number;
  /** The reply's body, mostly JSON text. */
  data: string;
}

export interface AsyncTaskRequest {
  message: string;
  /** The body; "" for none, "file:" and a local path to upload that file. */
  data: string;
  url: string;
  method: "get" | "post";
  showdialog: "true" | "false";
  /** Name of the global function that gets the `ServerReply` as an object; looked up when the reply is there. */
  callback: string;
  classname?: string;
}

/** A parent-to-child relation to add. */
export interface RelationSpec {
  objecttype: string;
  objectid: string;
  relobjecttype: string;
  relobjectid: string;
}

/** Exactly one entry: only objects that this group also reaches. */
export type RelationFilter = [
  { object_type: "group"; object_id: string; relation_object_type: string; relation_object_id?: string },
];

/** A walk down the relations, outermost level first; an id keeps the level to that object. */
export type RelationPath = { object_type: string; object_id?: string }[];

/** Exactly one entry: items of this file type and content type are not counted. */
export type IgnoreFilter = [{ filetype: string; type: string }];

export interface DownloadRequest {
  objectid: Id;
  objecttype: "resource" | "content";
  serverurl: string;
  /** Where the file goes: relative to the document root, or below one of the phone's folders. */
  localurl?: string;
  /** Toast when the file is complete; "" for none. */
  message: string;
  sync?: boolean | string;
  courseid?: string;
  categoryid?: string;
  groupid?: string;
  /** Name of a global function to call on completion; "" for none. */
  onComplete?: string;
  /** Version of the file. */
  youtubeid?: string;
  format?: number | string;
  type?: "content" | "poster" | "none";
  /** "true" with both addresses set to the data folder: forget the item's file, fetch nothing. */
  remove_file_entry?: string;
}

/** A file to copy from the joined phone. */
export interface PeerDownloadRequest {
  message: "";
  /** The item that the file belongs to; "" for none. */
  data: DownloadRequest | "";
  url: string;
  /** Relative to the data folder. The phone writes nothing outside it, whatever the other has listed. */
  localurl: string;
  method: "download";
  showdialog: "false";
  /**
   * Name of the global function that gets `{status}` at the end: 200 written, 404 the other lacks it, else failed. With
   * "" there is no report, and a failure goes into that of the next file: of a package only the last one reports.
   */
  callback: string;
}

/** A hot spot in reach. */
export interface PeerDeviceEntry {
  /** Its user's name, "-" and the client name; may stand in double quotes. */
  device: string;
  IpAddr: string;
}

/** An item that a sending phone has downloaded. */
export interface PeerContentListEntry {
  objectid: string;
  /** Version of its file. */
  youtubeid: string;
  /** Rendition of a video. */
  format: string;
  /** Holds ".pdf" for a document and ".zip" for a package; anything else is copied as a video is. */
  content_path: string;
  /** "" for none. */
  posterpath?: string;
}

export interface PeerFileListEntry {
  /** Relative to the data folder, with or without a leading "/". */
  localurl: string;
}

/** Kinds under which the phone files what it has downloaded. */
export type FileKind = "video" | "ebook" | "activity" | "html5conversion" | "clipping_caption";

export interface FileStatus {
  filestatus: "Available" | "In Progress" | "Not Available";
  /** "old": the file on the phone belongs to an earlier version of the item. */
  version: "new" | "old" | "";
  /** Version of the file on the phone. */
  youtubeid: string;
  /** Media type of a book's file, such as "text/html". */
  type?: string;
}

/** Files of a skill (`categoryid`, `groupid`) or a sub-skill (`courseid`) that were queued and have arrived. */
export interface DownloadCounter {
  categoryid?: string;
  groupid?: string;
  courseid?: string;
  totalfileAdded: number;
  totalfiledownloaded: number;
}

/** One opening of an item. A second record with the same `session` and `resourceid` updates the first. */
export interface VideoViewHistoryRecord {
  uid: Id;
  resourceid: Id;
  courseid?: Id;
  categoryid?: Id;
  chapterid?: Id;
  groupid?: Id;
  /** Seconds of a video; 1 for documents and pages, 2 for activities. */
  totalduration: number | string;
  duration: number | string;
  count?: string;
  /** Unix seconds. */
  starttime: number | string;
  /** Unix seconds; "0" while the item is open. */
  endtime: number | string;
  timestamp?: string;
  updatedtime?: string;
  createdtime?: string;
  agent?: string;
  session?: string;
  type?: string;
  status?: string;
  /** 1: shown from the portal, 0: from the phone. */
  viewmode?: number;
}

/** The merged history of one item. */
export interface ViewedItem extends VideoViewHistoryRecord {
  resourceid: string;
  courseid: string;
  chapterid: string;
  /** "completed" once the item was seen to its end, and from then on. */
  status: string;
}

export interface NoteRecord {
  uid: Id;
  resourceid: Id;
  nid: string;
  note: string;
  /** Position in the video in whole seconds. */
  duration: number;
  /** 0 adds or replaces the note with this `nid`; 1 deletes it. */
  delete?: 0 | 1;
}

export interface LearningPathRecord {
  lp_id: string;
  lp_title: string;
  title: string;
  program: string;
  uid: string;
  /** Its sub-skills in order. */
  chapter_nid: string[];
}

export interface SubscriptionQuery {
  uid: string;
  /** A skill. */
  category_id?: string;
  /** A sub-skill. */
  collection_id?: string;
}

/** The first non-empty id says what is granted: a sub-skill, a group's or a skill's sub-skills. */
export interface SubscriptionRecord {
  collection_id: string;
  group_id: string;
  category_id: string;
}

export interface SubskillStatusEntry {
  nid: string;
  /** "1": open to this learner. */
  status: "0" | "1";
}

/** By sub-skill id. */
export type ContentStatusCount = Record<string, { resourcecount: number; resourcecompletedcount: number }>;

export interface BootstrapReply {
  /** "success", or another word with the reason in `bootstrap_message`. */
  bootstrap_status: string;
  bootstrap_message: string;
}

export type BootstrapStatus = "ready" | "started" | "completed" | "failed";

export interface UpdateInfo {
  force: "true" | "false";
  title: string;
  description: string;
  message_cycle: string;
}

/** The reply of a named background request or poll, kept until the app has applied it. */
export interface PendingEvent {
  id: string;
  name: string;
  event_data: unknown;
}
