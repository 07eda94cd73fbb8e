import { withQuery } from "../../core/address";
import { alert } from "../../core/dialogs";
import { byId, show } from "../../core/dom";
import { state } from "../../core/state";
import { ERROR_MESSAGE } from "../../edition/messages";
import { withScripts } from "../player/break-manager";
import { getCookie, isOldAndroid, setPlatformCookies } from "../player/capabilities";
import { PlayerManager } from "../player/player-manager";
import { playerSettings } from "../player/settings";
import { fetchForm, vrex_url } from "./requests";

type LoadOptions = Record<string, string | number>;

/** The manager of a page on the portal: its videos come as markup whose script calls `embedVideo` and `load`. */
export class PortalPlayerManager extends PlayerManager {
  /** The video to come back to from another one, and the second. */
  private original: { nid: string; seconds: number } | undefined;
  private externalVideoLoaded = false;

  /** The chosen entry of the page's list of renditions says what to ask the portal for; another video may play. */
  onResolutionChange(select: HTMLSelectElement): void {
    const [option] = select.selectedOptions;
    const read = (name: string) => option.getAttribute(name) ?? "";
    const rest = Object.fromEntries(["regions", "access", "wurl", "source"].map((name) => [name, read(name)]));
    const url = fetchForm("/get/stream/url", {
      nid: String(this.params.nid ?? read("nid")),
      format: option.value,
      ...rest,
    });
    if (url) this.currPlayer?.onResolutionChange?.(url.trim());
  }

  /** Plays another video, and after it this one from where it was. */
  loadExternalVideo(nid: string, src: string, collectionNid: string): void {
    this.original ??= { nid: String(this.params.nid), seconds: Number(this.getTime()) + 1 };
    this.externalVideoLoaded = true;
    this.replaceBy(nid, src, { cid: collectionNid });
  }

  loadOriginalVideo(): void {
    this.externalVideoLoaded = false;
    if (this.original) this.replaceBy(this.original.nid, "upload");
  }

  private replaceBy(nid: string, src: string, options: LoadOptions = {}): void {
    const { width = "", height = "" } = this.params;
    this.pauseVideo();
    void loadVideo(nid, src, false, { width, height, ...options }, true);
  }

  override onStart(): void {
    if (this.original && !this.externalVideoLoaded) {
      this.currPlayer?.initialBreakSeek(this.original.seconds);
      this.original = undefined;
    }
    super.onStart();
  }

  override onFinish(): void {
    if (this.externalVideoLoaded) this.loadOriginalVideo();
    else super.onFinish();
  }
}

/** The markup of a player that waits for a tap on its picture. */
let playerHtml = "";

/** Fetches a video's player from the portal. With `imageClick` and `showVideo` it waits behind the page's picture. */
export async function loadVideo(
  vid: string,
  src: string,
  showVideo: boolean,
  options: LoadOptions = {},
  imageClick = false,
): Promise<void> {
  if (getCookie("flash") === undefined) setPlatformCookies();
  const query = { vid, load: "true", src, autoplay: 1, embed: 0, showvideo: String(showVideo), ...options };
  const reply = await fetch(vrex_url(withQuery("/load/video", query))).catch(() => undefined);
  if (reply && playerSettings.loginUri && !reply.headers.get("content-type")?.includes("text/plain")) {
    window.location.assign(playerSettings.loginUri);
    return;
  }
  if (!reply?.ok) {
    alert(ERROR_MESSAGE);
    return;
  }
  playerHtml = await reply.text();
  const isLink = options.live === 1 && isOldAndroid();
  if (isLink || !imageClick || !showVideo) document.body.append(withScripts(playerHtml));
  const picture = byId("default-video-image");
  picture?.removeAttribute("disabled");
  if (!isLink && !imageClick) show("#video-actions");
  else if (picture) picture.onclick = isLink ? onClickAnchortagImage : onClickVideoDefaultImage;
}

function onClickVideoDefaultImage(): void {
  byId("default-video-image")?.remove();
  show("#video-actions");
  document.body.append(withScripts(playerHtml));
}

/** The phone's own player opens the link; the page only counts the view. */
function onClickAnchortagImage(): void {
  if (state.player instanceof PlayerManager) state.player.updateVideoViewCount("start");
}
