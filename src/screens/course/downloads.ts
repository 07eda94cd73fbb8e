import { alert, confirm } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import type { ActivityRecord, BookRecord } from "../../core/records";
import { state } from "../../core/state";
import { INTERNET_ERROR, TRY_LATER_ERROR } from "../../edition/messages";
import { OBJECT_BOOK, OBJECT_QUIZ, OBJECT_VIDEO } from "../../edition/words";
import type { Id } from "../../host/contract";
import { fileOf } from "../../services/files/activities";
import { DOWNLOADED, itemRecord, OUTDATED, RUNNING } from "../../services/files/availability";
import { checkDownloadStatus, downloadStatusOf } from "../../services/files/buttons";
import { downloadItem } from "../../services/files/downloads";
import { type Item, isActivity } from "../../services/files/kinds";
import { getUserSubscriptions } from "../../services/user/subscriptions";
import {
  reDownloadAndDeleteDialog,
  showDownloadActionDialog,
  showUserSubscriptionError,
} from "../../shell/download-dialogs";
import { isResourcePlayable } from "../../shell/playable";
import type { WorkoutPlace } from "./opening";

/** Where an item stands, and its store type. */
interface Place {
  type: string;
  courseid: Id;
  catid?: Id;
}

/** Who streams everything keeps nothing. */
export function offersDownloads(): boolean {
  return state.USER_PRODUCT_TYPE !== "online";
}

/** The download button of a workout or a supporting document. `isOpen`: a gate that is asked at the tap. */
export function bindDownloadResourceClick(row: HTMLElement, place: WorkoutPlace, isOpen = () => true): void {
  const { resourceid, courseid, catid, type = OBJECT_VIDEO } = place;
  const onTap = () => {
    if (!isOpen() || state.USER_PRODUCT_TYPE === "offline") return;
    followStatus(itemRecord(resourceid, type), { type, courseid, catid }, bindRedownloadResourceClick);
  };
  whenTapped(".download_button", onTap, row);
}

export function bindDownloadQuizClick(row: HTMLElement, quiz: ActivityRecord, place: Omit<Place, "type">): void {
  whenTapped(".download_button", () => onQuizDownloadTap(quiz, place), row);
}

export async function onQuizDownloadTap(quiz: ActivityRecord, place: Omit<Place, "type">) {
  if (state.USER_PRODUCT_TYPE === "offline") return;
  await followStatus(quiz, { ...place, type: OBJECT_QUIZ }, bindReDownloadQuizClick);
}

/** A phone that lives on cards may fetch a book that they lack, but keeps what it has. */
export function bindDownloadEbookClick(row: HTMLElement, book: BookRecord, place: Place): void {
  const again = state.USER_PRODUCT_TYPE === "offline" ? undefined : bindRedownloadResourceClick;
  whenTapped(".download_button", () => followStatus(book, place, again), row);
}

/** Goes by where the download stands now, which its button may not show yet. `again` is for a file that is on the phone. */
async function followStatus(item: Item, place: Place, again?: typeof bindRedownloadResourceClick): Promise<void> {
  if (!Platform.getNetworkState()) return alert(INTERNET_ERROR);
  await withProgress("Loading...", () => {
    const { type, courseid, catid } = place;
    const isAsked = state.USER_PRODUCT_TYPE !== "offline";
    if (isAsked && isResourcePlayable(item.nid, courseid, type, { catid, isDownload: true }) === false) return;
    const file = fileOf(item);
    if (!file) return alert(TRY_LATER_ERROR);

    checkDownloadStatus([item], type, courseid);
    const status = downloadStatusOf(item, type, courseid);
    if (status === RUNNING) showDownloadActionDialog(file, item.nid);
    else if (status === DOWNLOADED) again?.(item, place);
    else downloadItem(item, place);
  });
}

/** The file is on the phone: it can be fetched again or, unless it lies on a card, deleted. */
function bindRedownloadResourceClick(item: Item, place: Place): void {
  if (!isOnPhone(item, place)) return;
  if (Platform.isFileAvailableInInternalMemory(fileOf(item)?.nid ?? item.nid)) offerBoth(item, place);
  else offerDownload(item, place);
}

export function bindReDownloadQuizClick(quiz: Item, place: Place): void {
  if (isOnPhone(quiz, place)) offerBoth(quiz, place);
  else offerDownload(quiz, place, OBJECT_QUIZ);
}

/** The same for a book, by the subscriptions that the phone knows. */
export function bindReDownloadEbookClick(nid: Id, courseid: Id, catid: Id): void {
  const subscriptions = getUserSubscriptions(state.OBJECT_USER_ID, catid, courseid) || [];
  const isSubscribed = subscriptions.some(({ collection_id }) => collection_id === courseid);
  const book = itemRecord(nid, OBJECT_BOOK);
  const place = { type: OBJECT_BOOK, courseid, catid };
  if (!isSubscribed && state.USER_PRODUCT_TYPE !== "offline") showUserSubscriptionError();
  else if (isOnPhone(book, place)) bindRedownloadResourceClick(book, place);
  else offerDownload(book, place);
}

function isOnPhone(item: Item, { type, courseid }: Place): boolean {
  const status = downloadStatusOf(item, type, courseid);
  return status === DOWNLOADED || status === OUTDATED;
}

function offerBoth(item: Item, place: Place): void {
  const what = isActivity(item) ? OBJECT_QUIZ : "file";
  reDownloadAndDeleteDialog(`Are you sure, you want to re-download or delete this ${what}?`, item, place);
}

function offerDownload(item: Item, place: Place, what = "file"): void {
  confirm(`Are you sure, you want to re-download this ${what}?`, () => downloadItem(item, place));
}
