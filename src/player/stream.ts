import Hls from "hls.js/light";
import { signStreamRequest } from "./signing";

/** What is already loaded plays on meanwhile. */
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
  hls.on(Hls.Events.ERROR, (_event, { fatal }) => {
    if (!fatal) return;
    const isStanding = video.readyState < HTMLMediaElement.HAVE_FUTURE_DATA;
    if (isStanding) onError();
    else video.addEventListener("waiting", onError, { once: true });
  });
  hls.loadSource(url);
  hls.attachMedia(video);
  return () => {
    video.removeEventListener("waiting", onError);
    hls.destroy();
  };
}
