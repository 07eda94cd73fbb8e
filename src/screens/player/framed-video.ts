import { sandboxFor, webAddress } from "../../core/links";
import { state } from "../../core/state";

/** A video of another site plays in that site's own page; nothing is known of its course. */
export function showFramedVideo(place: HTMLElement, address: string, title: string): void {
  const frame = document.createElement("iframe");
  const sandbox = sandboxFor(address);
  if (sandbox) frame.setAttribute("sandbox", sandbox);
  frame.id = "learningvideoplayer";
  frame.src = webAddress(address);
  frame.title = title;
  frame.allow = "autoplay; fullscreen";
  place.replaceChildren(frame);
  state.YOUTUBE_PLAYER = true;
}
