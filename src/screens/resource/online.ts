import { alert, whenGone } from "../../core/dialogs";
import { state } from "../../core/state";
import { INTERNET_ERROR } from "../../edition/messages";

/** Whether there is a network; without one it tells so. */
export function checkInternet(): boolean {
  if (Platform.getNetworkState()) return true;
  alert(INTERNET_ERROR);
  pauseForMessage();
  Client.closeProgressBar();
  return false;
}

/** The video waits while a message stands over it. */
export function pauseForMessage(): void {
  const { player } = state;
  if (!player?.isPlaying()) return;
  const message = document.querySelector("dialog[open]");
  player.pauseVideo();
  if (message) whenGone(message, () => player.playVideo());
}
