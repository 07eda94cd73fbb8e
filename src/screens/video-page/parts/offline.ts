import "../templates/part_offline.hbs";
import { all, whenTapped } from "../../../core/dom";
import { exposeToHost } from "../../../core/expose";
import { whenOnline } from "../../../core/online";
import { edition } from "../../../edition/edition";
import { downloadResourceAsync } from "../../../services/files/downloads";
import { getResourcePath } from "../../../services/files/playback";
import { getResourcePosterPath } from "../../../services/files/posters";
import { initPlayerInOfflineMode, showvideo } from "../offline-player";
import { reloadPage } from "../requests";
import { query, showBelow } from "./sample";

/** Plays the workout that the query names as "nid" from the phone, and offers its download first. */
export function showOfflinePlayer(): void {
  const nid = query("nid") ?? "";
  const [mode, address = ""] = getResourcePath(nid) ?? [];
  if (mode === "offline") {
    Object.assign(edition, { RESOURCE_PATH: address, RESOURCE_POSTER_PATH: getResourcePosterPath(nid) ?? "" });
    all(".video_page")[0].classList.add("only_video");
    showvideo(initPlayerInOfflineMode());
    return;
  }
  showBelow("part_offline", { isOffered: mode !== undefined });
  exposeToHost({ videoDownloaded: reloadPage });
  whenTapped<HTMLButtonElement>("#download_video", (button) =>
    whenOnline(() => {
      button.disabled = downloadResourceAsync(nid, { onComplete: "videoDownloaded" });
    })(),
  );
}
