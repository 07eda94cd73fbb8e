import { alert, confirm } from "../../core/dialogs";
import { withProgress } from "../../core/progress";
import type { WorkoutRecord } from "../../core/records";
import { INTERNET_ERROR, TRY_LATER_ERROR } from "../../edition/messages";
import { OBJECT_QUIZ, OBJECT_VIDEO, RESOURCE_TYPE_ASSESSMENT } from "../../edition/words";
import { fileOf } from "../../services/files/activities";
import { DOWNLOADED, itemRecord, OUTDATED } from "../../services/files/availability";
import { downloadStatusOf } from "../../services/files/buttons";
import { downloadItem, type ItemPlace } from "../../services/files/downloads";
import type { Item } from "../../services/files/kinds";
import { reDownloadAndDeleteDialog, showDownloadActionDialog } from "../../shell/download-dialogs";
import { isResourcePlayable } from "../../shell/playable";
import type { WorkoutPlace } from "./opening";

/** A tap on a workout's download button, which shows where the download stands. */
export async function onDownloadTap(button: Element, place: WorkoutPlace): Promise<void> {
  if (!Platform.getNetworkState()) return alert(INTERNET_ERROR);
  await withProgress("Loading...", () => {
    const { resourceid, courseid, catid, type = OBJECT_VIDEO } = place;
    if (isResourcePlayable(resourceid, courseid, type, { catid, isDownload: true }) === false) return;
    const workout = itemRecord(resourceid, type);
    const file = fileOf(workout);
    if (!file) return alert(TRY_LATER_ERROR);

    if (button.classList.contains("download")) downloadItem(workout, { type, courseid, catid });
    else if (button.classList.contains("inprogress")) showDownloadActionDialog(file, workout.nid);
    else if (button.classList.contains("delete")) offerAgain(workout, file, { type, courseid, catid });
  });
}

/** The file is on the phone: it can be fetched again or, unless it lies on a card, deleted. */
function offerAgain(workout: WorkoutRecord, file: Item, place: ItemPlace): void {
  const status = downloadStatusOf(workout, OBJECT_VIDEO, place.courseid);
  if (status !== DOWNLOADED && status !== OUTDATED) return;
  if (Platform.isFileAvailableInInternalMemory(file.nid)) {
    const what = workout.type === RESOURCE_TYPE_ASSESSMENT ? OBJECT_QUIZ : "file";
    reDownloadAndDeleteDialog(`Are you sure, you want to re-download or delete this ${what}?`, workout, place);
  } else {
    confirm("Are you sure, you want to re-download this file?", () => downloadItem(workout, place));
  }
}
