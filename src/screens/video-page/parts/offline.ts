/*
 * Chooses between playing a workout's file from the phone and offering its download, by what
 * getResourcePath says of the id in the query. After a finished download the page is loaded anew
 * and the same choice is made again.
 */
import "../templates/part_offline.hbs";
import { alert } from "../../../core/dialogs";
import { all, whenTapped } from "../../../core/dom";
import { exposeToHost } from "../../../core/expose";
import { ifOnline } from "../../../core/online";
import { edition } from "../../../edition/edition";
import { ERROR_MESSAGE, UNSUBSCRIBED_RESOURCE_MESSAGE } from "../../../edition/messages";
import { downloadResourceAsync } from "../../../services/files/downloads";
import { getResourcePath } from "../../../services/files/playback";
import { getResourceStatus } from "../../../services/files/portal-files";
import { getResourcePosterPath } from "../../../services/files/posters";
import { initPlayerInOfflineMode, showvideo } from "../offline-player";
import { reloadPage } from "../requests";
import { query, showBelow } from "./sample";

/** Plays the workout that the query names as "nid" from the phone, and offers its download first. */
export function showOfflinePlayer(): void {
  const nid = query("nid") ?? "";
  // No path at all leaves the mode undefined, and then the template is told that nothing is
  // offered.
  const [mode, address = ""] = getResourcePath(nid) ?? [];
  if (mode === "offline") {
    // Must come before showvideo, which reads the file and the poster from the edition.
    Object.assign(edition, { RESOURCE_PATH: address, RESOURCE_POSTER_PATH: getResourcePosterPath(nid) ?? "" });
    all(".video_page")[0].classList.add("only_video");
    showvideo(initPlayerInOfflineMode());
    return;
  }
  showBelow("part_offline", { isOffered: mode !== undefined });
  // The name has to match the onComplete passed with the download below.
  exposeToHost({ videoDownloaded: reloadPage });
  whenTapped<HTMLButtonElement>("#download_video", (button) =>
    ifOnline(() => {
      const status = getResourceStatus(nid, "Video");
      if (status === 200) button.disabled = downloadResourceAsync(nid, { onComplete: "videoDownloaded" });
      else alert(status === 401 ? UNSUBSCRIBED_RESOURCE_MESSAGE : ERROR_MESSAGE);
    }),
  );
}
