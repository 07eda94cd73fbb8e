/**
 * What a phone provides to the app: the two host objects `Platform` and `Client`.
 *
 * Every call is synchronous. Structured arguments and results are JSON text; "" means nothing. A store record is the
 * text under property "content" of a type and an id. Ids may be passed as numbers and are kept as text.
 */

import type {
  AnyId,
  AsyncTaskRequest,
  BootstrapReply,
  BootstrapStatus,
  ContentStatusCount,
  DownloadCounter,
  DownloadRequest,
  FileStatus,
  IgnoreFilter,
  Json,
  LearningPathRecord,
  NoteRecord,
  Numeric,
  PeerDeviceEntry,
  PeerDownloadRequest,
  RecordList,
  RelationFilter,
  RelationPath,
  RelationSpec,
  ServerReply,
  SubscriptionQuery,
  SubscriptionRecord,
  SubskillStatusEntry,
  UpdateInfo,
  VideoViewHistoryRecord,
  ViewedItem,
} from "./shapes";

export type * from "./shapes";

/**
 * From phone to phone, without a network. While its hot spot is open a phone answers "/api/getlistofcontenttodownload"
 * (`PeerContentListEntry[]`) and "/api/getlistoffilestodownload?path=" (`PeerFileListEntry[]`), and serves those files.
 */
export interface PeerHost {
  /** Opens a hot spot whose device name is this name, "-" and the client name. */
  createWiFiHotSpot(name: string): void;
  /** Closes the open one, whatever the name. */
  disableWiFiHotSpot(username: string): void;
  /** → one entry for each phone that has joined it. */
  getConnectedPeerList(): Json<unknown[]>;
  /** → the hot spots in reach; the same text as long as they are the same. */
  getPeerServerList(): Json<PeerDeviceEntry[]>;
  /** → true when this phone has joined it. */
  connectToPeerServer(device: string): boolean;
  /** Leaves it. Its unfinished downloads are dropped without a report. */
  disableWiFi(device: string): void;
  /** → base address of the joined phone's server, without a trailing "/". */
  getHostAddress(): string;
  /** → the path with what that server asks of a request for its contents. */
  getLocalAuthURL(path: string): string;
  /** One attempt to reach a local server; the outcome arrives through the global `onAsyncTaskCompleted`. */
  connectToServer(): void;
}

export interface PlatformHost extends PeerHost {
  // Store

  /** (type, id, "content") → the record's text, "" when there is none. */
  getObjectProperty(type: string, id: AnyId, property: "content"): string;
  /** Stores or replaces the record. */
  saveObject(type: string, id: AnyId, property: "content", text: string): void;
  /** Drops the record; `id` may be several ids joined by commas. Relations below it stay. */
  removeObject(type: string, id: AnyId): void;
  /** → all records of the type in stored order, "" when there is none. */
  getObjectsOfType(type: string): Json<RecordList>;
  /** The same as `getObjectsOfType`. */
  getObjects(type: string): Json<RecordList>;
  /** → the type under which content with this id is stored, "" when there is none. */
  getObjectType(id: AnyId): string;

  // Relations: a parent's children of one type have an order, which is display order

  /** Adds a child at a position from 1, or last without one. A child that is already there keeps its place. */
  addRelation(parentType: string, parentId: AnyId, childType: string, childId: AnyId, position?: Numeric): void;
  addMultipleRelation(relations: Json<RelationSpec[]>): void;
  /** Unlinks the two, whichever of them is named first. */
  removeRelation(parentType: string, parentId: AnyId, childType: string, childId: AnyId): void;
  /** Unlinks all children of one type. */
  removeRelationOfType(parentType: string, parentId: AnyId, childType: string): void;
  /** → the child records in order, an empty list when there is none. */
  getRelatedObjects(parentType: string, parentId: AnyId, childType: string): Json<RecordList>;
  /** → as `getRelatedObjects`, only children that the filter's group also reaches. */
  getRelatedObjectsFilter(
    parentType: string,
    parentId: AnyId,
    childType: string,
    filter: Json<RelationFilter>,
  ): Json<RecordList>;
  /** → the child's record with `offset`, its place from 1 among the children that the group reaches; "" when it isn't one. */
  getRelatedObjectByOffset(
    parentType: string,
    parentId: AnyId,
    childType: string,
    childId: AnyId,
    filter: Json<RelationFilter>,
  ): Json<Record<string, unknown>>;
  /** → the child ids in the order of `getRelatedObjects`, "" when there is none. */
  getRelationsOfType(parentType: string, parentId: AnyId, childType: string): Json<string[]>;
  /** → the parents of one type: `{"subskill": [{"objectid": "7"}]}`. */
  getObjectFromRelations(childType: string, childId: AnyId, parentType: string): Json<RecordList>;
  /**
   * → how many objects lie at the end of the path below the root. `group` and `rootId` are "", one id, or several in
   * double quotes joined by commas (any of them).
   */
  getRelationObjectCount(
    group: AnyId,
    rootType: string,
    rootId: AnyId,
    path: Json<RelationPath>,
    ignore?: Json<IgnoreFilter>,
  ): number;
  /** (text, type, limit, first, filter) → `{"search": [...]}`: records whose title or description holds the text. */
  searchObject(
    text: string,
    type: string,
    limit: Numeric,
    first: Numeric,
    filter: Json<RelationFilter>,
  ): Json<RecordList>;
  /** (text, type, limit, page, uid, group, root type, root id, path, "") → the same below a root object. */
  searchObject(
    text: string,
    type: string,
    limit: Numeric,
    page: Numeric,
    uid: AnyId,
    group: AnyId,
    rootType: string,
    rootId: AnyId,
    path: Json<RelationPath>,
    unused: "",
  ): Json<RecordList>;

  // Preferences

  /** → the stored text, "" when unset. */
  getPreference(key: string): string;
  setPreference(key: string, value: string | number | boolean): void;
  deletePreference(key: string): void;

  // Network and portal

  /** → true when online. */
  getNetworkState(): boolean;
  /** → the reply, "" when nothing came back. Blocks until then. */
  makeHttpGetCall(url: string): Json<ServerReply>;
  /** As `makeHttpGetCall`, with a body. */
  makeHttpPostCall(url: string, body?: string): Json<ServerReply>;
  /** Starts a background request; its global callback gets the `ServerReply` as an object. */
  makeAsyncTaskCall(request: Json<AsyncTaskRequest | PeerDownloadRequest>): void;
  /** (address, method, "cloud") → the address signed for the present user, for frames, pictures and streams. */
  getAuthenticatedURL(url: string, method: "GET" | "POST", target: "cloud"): string;
  /** → base address of the portal, without a trailing "/". */
  getPortalDomain(): string;
  getApiDomain(): string;
  getStaticServerURL(): string;
  getCloudFrontUrl(): string;
  /** → name of the edition in lower case. */
  getClientName(): string;

  // Background work. Requests, polls and pending events belong to the user who is signed in, and rest while another is.
  // A user who has no polls yet gets those of the one before, under his own id.

  /** Fetches in the background and keeps the reply as a pending event of that name. */
  downloadForm(url: string, eventName: string): void;
  /** Asks the address again and again; each reply becomes a pending event named `jobId`. */
  registerCronJob(url: string, frequency: number, jobId: string): void;
  unregisterCronJob(jobId: string): void;
  /** → the registered polls, "" when there is none. */
  getAllCronJobs(): Json<{ id: string; url: string }[]>;
  removePendingEvent(eventId: AnyId): void;
  /** Starts the background sync now and returns at once. */
  startBackGroundJOB(now: boolean): void;
  /** Starts the service that syncs from time to time. */
  startService(): void;
  /** → "1" while the background sync runs, else "0". */
  isDataSyncHappening(): "0" | "1";

  // User and content

  /** Tells the phone who is signed in. He comes back to his session, also after others have used the phone. */
  setUserID(uid: AnyId): void;
  /** → true once the phone holds the user. */
  initializeUser(user: Json<{ uid: AnyId }>): boolean;
  /** → true when the phone already has this user's content. */
  isUserExistInDB(user: Json<{ uid: AnyId }>): boolean;
  /** Brings the user's whole content from the portal; blocks until it is stored. */
  bootstrapUser(user: Json<{ uid: AnyId }>): Json<BootstrapReply>;
  getBootstrapStatus(): BootstrapStatus;
  setBootstrapStatus(status: string): void;
  /**
   * From now on the app brings the content tree, group by group, and keeps it up to date by events, until a reset or
   * `bootstrapUser`.
   */
  initializeNetworkDataBase(): void;
  /** Brings the content and subscriptions of a user who is new on this phone, or whose groups have changed. */
  getNewUserSubscription(uid: AnyId): void;
  /** Stores the schedules of the user's batches. */
  saveUserSchedule(uid: AnyId): void;
  /**
   * Empties the store, also of what packages have kept on their origin, and forgets the user and all sessions; the
   * bootstrap status is "ready" again.
   */
  deleteDatabase(): boolean;
  /** → what the user has subscribed to, narrowed by the query; "" when there is nothing. */
  getUserSubscription(query: Json<SubscriptionQuery>): Json<SubscriptionRecord[]>;
  /** Refreshes the subscriptions from the portal. */
  updateSubscriptionFromServer(): void;
  getAllSubskillStatus(uid: AnyId): Json<SubskillStatusEntry[]>;
  enableSubskill(subskillId: AnyId, learnerId: AnyId, teacherId: AnyId): void;
  disableSubskill(subskillId: AnyId, learnerId: AnyId, teacherId: AnyId): void;
  /** → the user's learning paths; the first is the default one. */
  getUserLearningPath(uid: AnyId): Json<LearningPathRecord[]>;
  /** → the user's notifications as the portal sent them. */
  getUserNotification(uid: AnyId): Json<{ notifications: unknown[] }>;
  getNotificationUnReadCount(uid: AnyId): number;
  /** → lower-case hex digest. */
  getMD5String(text: string): string;

  // Files: paths are relative to the document root, with or without a leading "/"

  /** → address below which downloaded files are served, without a trailing "/". */
  getLocalServerPath(): string;
  /**
   * → an origin of its own, without the host objects, for packages: they are other people's scripts. It serves their
   * files below "/video/<id>/", and the app's "/pages/corvath-scorm-adapter.html" with its "/assets/".
   */
  getPackageOrigin(): string;
  /** → the folder that the local server serves. */
  getDocumentRoot(): string;
  getDataFolder(): string;
  getResourceFolder(): string;
  getApplicationFolder(): string;
  /** Queues a download and returns at once. A file that is already queued is not queued again. */
  downloadFile(request: Json<DownloadRequest>): void;
  pauseDownload(nid: AnyId): void;
  resumeDownload(nid: AnyId): void;
  cancelDownloads(nid: AnyId): void;
  /** → false only while the item's download runs. */
  getFilePauseState(nid: AnyId): boolean;
  /** → "done-total" in bytes. */
  getDownloadFileProgress(path: string, nid?: AnyId, versionId?: AnyId): string;
  /** → 0 or 1 while it runs, 2 when finished, -1 when there is none. */
  getFileDownloadStatus(path: string): number;
  /** → true while the item's file is still queued. */
  isFileAddedForDownload(nid: AnyId): boolean;
  /** (id, version, format, product type, kind) → state of the item's file; an empty version means any. */
  isContentAvailable(
    nid: AnyId,
    versionId: AnyId,
    format: Numeric,
    productType: string,
    kind: string,
  ): Json<FileStatus>;
  isContentAvailableInFilesTable(nid: AnyId, versionId: AnyId, format: Numeric): boolean;
  isContentPosterAvailableInFilesTable(nid: AnyId, versionId: AnyId, format: Numeric): boolean;
  isFilePresentInDocRoot(path: string): boolean;
  deleteFileFromDocRoot(path: string): void;
  /** Deletes the item's downloaded file. */
  deleteFileFromInternalMemory(nid: AnyId): void;
  /** → true when the item's file lies on the phone itself, not on a removable card. */
  isFileAvailableInInternalMemory(nid: AnyId): boolean;
  /** → true when the app's own package holds the file. */
  isFileAvailableInAssets(path: string): boolean;
  saveDataToFileSystem(path: string, text: string): void;
  /** → the file's text, "" when it is missing. */
  getDataFromFileSystem(path: string): string;
  /** The same from the phone's own storage. */
  getDataFromInternalFileSystem(path: string): string;
  /** The same from a removable card. */
  getDataFromExternalFileSystem(path: string): string;
  /** Opens the counter of a skill whose files are about to be queued. */
  addOrUpdateCategoryDownloadStatus(groupId: AnyId, skillId: AnyId, status: Numeric): void;
  /** The same for a sub-skill. */
  addOrUpdateCourseDownloadStatus(subskillId: AnyId, status: Numeric): void;
  /** → the counters of skills, "" when there is none. */
  getAllDownloadStatusByCategory(): Json<DownloadCounter[]>;
  /** → the counters of sub-skills, "" when there is none. */
  getAllDownloadStatusByCourse(): Json<DownloadCounter[]>;
  getTotalFileAddedForDownloadByCategory(groupId: AnyId, skillId: AnyId): number;
  getCategoryDownloadedFileCount(groupId: AnyId, skillId: AnyId): number;
  getTotalFileAddedForDownloadByCourse(subskillId: AnyId): number;
  getCourseDownloadedFileCount(subskillId: AnyId): number;

  // View history: levels are "subject" (skill), "course" (sub-skill), "chapter" (module) and "resource"

  /**
   * Adds an opening, or updates the one with the same session. An activity also has one under its own id, which no list or
   * count of a node's items holds.
   */
  addOrUpdateVideoViewHistory(record: Json<VideoViewHistoryRecord>): void;
  /** (the item's opening parameters) → its merged history with the last position in seconds as `endtime`, or {}. */
  getVideoViewHistory(
    item: Json<{ uid: AnyId; resourceid: AnyId; groupid?: AnyId }>,
  ): Json<ViewedItem | Record<string, never>>;
  /** (uid, group, node, level) → the same as `getVideoViewHistoryByType`. */
  getVideoViewHistory(uid: AnyId, groupId: AnyId, nodeId: AnyId, level: string): Json<{ videoviewed: ViewedItem[] }>;
  /** → one entry for every item seen below the node, the last one seen last; `type` is "workout" or "supportdocs". */
  getVideoViewHistoryByType(
    uid: AnyId,
    groupId: AnyId,
    nodeId: AnyId,
    level: string,
    type?: string,
  ): Json<{ videoviewed: ViewedItem[] }>;
  /** → the last entry of `getVideoViewHistoryByType`, or "". Optional: it spares the app a list of thousands. */
  getLastViewedByType?(uid: AnyId, groupId: AnyId, nodeId: AnyId, level: string, type: string): Json<ViewedItem> | "";
  /** → how many items below the node were seen. */
  getVideoViewHistoryCount(uid: AnyId, groupId: AnyId, nodeId: AnyId, level: string): number;
  getVideoViewHistoryCountByType(uid: AnyId, groupId: AnyId, nodeId: AnyId, level: string): number;
  /** → how many workouts below the node are completed; `nodeId` may be several ids in double quotes. */
  getVideoViewHistoryCompletedCountByType(
    uid: AnyId,
    groupId: AnyId,
    nodeId: AnyId,
    level: string,
    ignore?: Json<IgnoreFilter>,
  ): number;
  /** Forgets everybody's views below a node that is gone. The level "subskill" is a reset, for the present user only. */
  deleteVideoViewHistoryByType(nid: AnyId, level: string): void;
  /** (uid, "", sub-skill ids joined by commas, "module,workout", "supportdocs", "toc") → items and completed items. */
  getContentStatusCount(
    uid: AnyId,
    groupId: AnyId,
    subskillIds: string,
    path: string,
    supportDocs: string,
    source: string,
  ): Json<ContentStatusCount>;

  // Notes and attempts

  addOrUpdateNotes(note: Json<NoteRecord>): void;
  /** → the user's notes on an item, by their position. */
  getAllNotesByUserID(uid: AnyId, resourceId: AnyId): Json<{ notes: NoteRecord[] }>;
  /** → the user's attempts at a quiz, or all of them with "", oldest first; the list is always there. */
  getQuizResultsByUid(quizId: AnyId, uid: AnyId): Json<{ quiz_result: Record<string, unknown>[] }>;
  /**
   * Hands the portal what it lacks, finished attempts above all. → false while the phone holds anything of any user's that
   * the portal doesn't have, be it a half-done quiz.
   */
  uploadQuiz(): boolean;
  /** ("contest", raised id, "content", text, contest id) → the record is stored under the contest id. */
  updateContest(type: "contest", raisedId: AnyId, property: "content", text: string, contestId: AnyId): void;
  /** The attempt's relation names the contest id from now on. */
  updateContestRelation(raisedId: AnyId, contestId: AnyId): void;

  // Device

  /** Turns the phone, or lifts the lock with "remove". The window changes its shape later and sends `resize`. */
  setDeviceOrientation(orientation: "portrait" | "landscape" | "remove"): void;
  /** Shows or hides the system bars. */
  setStatusAndNavigationBar(visible: boolean): void;
  enableZoom(on: boolean): void;
  keepScreenOn(): void;
  keepScreenOff(): void;
  /** A toast. */
  showMessage(text: string): void;
  /** Opens a web page outside the app. */
  openBrowser(url: string): void;
  /** Dials a telephone number. */
  makeCall(number: string): void;
  /** The system's share sheet. */
  share(subject: string, text: string): void;
  closeApplication(): void;
  /** Picks a picture; its local path arrives through the global `resultcallback`. */
  openFileExplorer(): void;
  /** Takes a photo and keeps it at this address of the local server, which then arrives through `resultcallback`. */
  takePhoto(address: string): void;
  /** The page to come back to, should the camera end the web view. */
  setLastUrl(url: string): void;
  openSettings(): void;
  reportIssue(): void;
  /** Looks for new content now. */
  updateContent(): void;
  /** → the offer of a newer app, "" when there is none. */
  isUpdateAvailable(): Json<UpdateInfo>;
  getApplicationVersionName(): string;
  /** → an id that stays the same on this phone, "" when unknown. */
  getDeviceMacAddress(): string;
  trackScreen(name: string): void;
  /** Writes a line to the phone's log. */
  logMessage(text: string): void;
}

export interface ClientHost {
  /** The modal progress indicator with a text; a second call changes the text. */
  showProgressBar(text: string): void;
  /** Harmless when none is shown. */
  closeProgressBar(): void;
  /** The blocking wait dialog. */
  showDialog(): void;
  /** Sets the wait dialog's text. */
  showMessage(text: string): void;
  removeDialog(): void;
  showSystemSettings(): void;
  /** Starts the update of the app. */
  installApplication(): void;
  /** Looks whether the trainer can hold a webinar; the answer arrives through the global `checkWebinarAccountStatus`. */
  checkWebinarAccount(uid: AnyId): void;
  /** Opens the meeting over the app, for its trainer or for a guest. The global `onWebinarEnded` runs after it. */
  startWebinar(nid: AnyId, title: string): void;
  joinWebinar(nid: AnyId, title: string): void;
  trackScreen(name: string): void;
}

declare global {
  const Platform: PlatformHost;
  const Client: ClientHost;
  /** Version of the phone's system as a decimal number, such as "9". */
  function getAndroidVersion(): string;
}
