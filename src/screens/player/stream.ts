import Hls from "hls.js/light";
import { signStreamRequest } from "./signing";

const RETRIES = 2;

/** Plays a stream in the video element from a position on. `onError` runs when it can't go on. The result ends it. */
export function playStream(video: HTMLVideoElement, url: string, from: number, onError: () => void): () => void {
  const policy = Hls.DefaultConfig.fragLoadPolicy.default;
  const hls = new Hls({
    startPosition: from,
    fragLoadPolicy: {
      default: { ...policy, errorRetry: policy.errorRetry && { ...policy.errorRetry, maxNumRetry: RETRIES } },
    },
    xhrSetup(xhr, address) {
      const request = signStreamRequest({ url: address, headers: {} });
      xhr.open("GET", request.url, true);
      for (const [name, value] of Object.entries(request.headers)) xhr.setRequestHeader(name, value);
    },
  });
  // What is loaded already plays on; the failure shows when that is used up, unless the network is back by then.
  let hasFailed = false;
  const report = (): void => {
    if (!hasFailed) return;
    hasFailed = false;
    hls.stopLoad();
    onError();
  };
  hls.on(Hls.Events.ERROR, (_event, { fatal, reason }) => {
    if (!fatal && reason !== "offline") return;
    hasFailed = true;
    if (video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA) report();
  });
  hls.on(Hls.Events.FRAG_LOADED, () => {
    hasFailed = false;
  });
  video.addEventListener("waiting", report);
  hls.loadSource(url);
  hls.attachMedia(video);
  return () => {
    video.removeEventListener("waiting", report);
    hls.destroy();
  };
}
