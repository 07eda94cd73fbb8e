import { alert, confirm } from "../core/dialogs";
import { withProgress } from "../core/progress";
import type { WorkoutRecord } from "../core/records";
import { INTERNET_ERROR, TRY_LATER_ERROR } from "../edition/messages";
import { OBJECT_QUIZ, OBJECT_VIDEO, RESOURCE_FORMAT, RESOURCE_TYPE_ASSESSMENT } from "../edition/words";
import { fileOf } from "../files/activities";
import { DOWNLOADED, itemRecord, OUTDATED } from "../files/availability";
import { downloadStatusOf } from "../files/buttons";
import { fileDownload } from "../files/downloads";
import type { Item } from "../files/kinds";
import { reDownloadAndDeleteDialog, showDownloadActionDialog } from "../shell/downloaddialogs";
import { isResourcePlayable } from "../shell/playable";
import type { WorkoutPlace } from "./opening";

/** A tap on a workout's download button, which shows where the download stands. */
export async function onDownloadTap(button: Element, place: WorkoutPlace): Promise<void> {
  if (!Platform.getNetworkState()) return alert(INTERNET_ERROR);
  await withProgress("Loading...", () => {
    const { resourceid, courseid, catid, type = OBJECT_VIDEO } = place;
    if (isResourcePlayable(resourceid, courseid, type, catid, "", "", "true") === false) return;
    const workout = itemRecord(resourceid, type);
    const file = fileOf(workout);
    if (!file) return alert(TRY_LATER_ERROR);

    const request = requestFor(workout, place);
    if (button.classList.contains("download")) fileDownload(...request);
    else if (button.classList.contains("inprogress")) showDownloadActionDialog(file, workout.nid);
    else if (button.classList.contains("delete")) offerAgain(file, request);
  });
}

type Request = Parameters<typeof fileDownload>;

function requestFor(workout: WorkoutRecord, { courseid, catid, type = OBJECT_VIDEO }: WorkoutPlace): Request {
  return [workout, RESOURCE_FORMAT, "", "", courseid, type, catid];
}

/** The file is on the phone: it can be fetched again or, unless it lies on a card, deleted. */
function offerAgain(file: Item, request: Request): void {
  const [workout, , , , courseid] = request;
  const status = downloadStatusOf(workout, OBJECT_VIDEO, courseid);
  if (status !== DOWNLOADED && status !== OUTDATED) return;
  if (Platform.isFileAvailableInInternalMemory(file.nid)) {
    const what = workout.type === RESOURCE_TYPE_ASSESSMENT ? OBJECT_QUIZ : "file";
    reDownloadAndDeleteDialog(`Are you sure, you want to re-download or delete this ${what}?`, ...request);
  } else {
    confirm("Are you sure, you want to re-download this file?", () => fileDownload(...request));
  }
}
