import { byId, hide } from "../../../core/dom";
import { asSent, portalGet } from "../../../core/portal";
import type { WorkoutRecord } from "../../../core/records";
import { onAccessDenied, orSignIn } from "../../../core/session";
import { saveRecord, storedRecord } from "../../../core/store";
import { edition } from "../../../edition/edition";
import { switches } from "../../../edition/switches";
import { OBJECT_VIDEO, RESOURCE_ONLINE_FORMAT } from "../../../edition/words";
import { streamAddress } from "../../../services/files/playback";
import { getResourceStatus } from "../../../services/files/portal-files";
import { showFramedVideo } from "../../player/framed-video";
import { showPlayer } from "../../player/show-player";

/** Plays the edition's video in the top area: that of another site, or a workout from the portal. */
export function showHomePageVideo(): void {
  if (!Platform.getNetworkState()) return;
  if (switches.SHOW_HOMEPAGE_YOUTUBE_VIDEO === "true") {
    loadVideo(edition.HOMEPAGE_YOUTUBE_URL ?? "");
  } else if (switches.SHOW_HOMEPAGE_VIDEO) {
    const workout = homeWorkout(edition.HOMEPAGE_VIDEO_NID ?? "");
    const status = getResourceStatus(workout.nid, workout.type);
    if (status === 200) loadVideo(streamAddress(workout.nid), workout);
    else if (status === 403) onAccessDenied();
  }
}

/** Earlier versions have stored the portal's list of one in place of the record. */
function homeWorkout(nid: string): WorkoutRecord {
  const [stored] = [storedRecord(OBJECT_VIDEO, nid)].flat();
  if (stored) return stored;
  const answer = orSignIn(portalGet<WorkoutRecord[]>("/api/getcontentfromid", { nid }));
  const workout = answer.status === 200 ? answer.data?.[0] : undefined;
  if (!workout) throw new Error(`the portal gives no workout ${nid}`);
  saveRecord(OBJECT_VIDEO, nid, asSent(answer)[0]);
  return workout;
}

function loadVideo(address: string, workout?: WorkoutRecord): void {
  const place = byId("homepagevideoplayer");
  if (!place || place.hasChildNodes()) return;
  removePlayerLoader();
  if (!workout) {
    showFramedVideo(place, address, edition.PROJECT_TITLE);
    return;
  }
  const poster = edition.HOMEPAGE_VIDEO_POSTER_IMAGE ?? "";
  const source = { place, playerUrl: { [RESOURCE_ONLINE_FORMAT]: address }, poster, time: 0, streamed: workout.nid };
  showPlayer(source, workout);
}

function removePlayerLoader(): void {
  hide("#homepage_video_image, #homepage_video_loader");
}
