import strip from "@phosphor-icons/core/duotone/film-strip-duotone.svg?raw";
import grid from "@phosphor-icons/core/duotone/squares-four-duotone.svg?raw";
import type { PortalReply } from "../../src/host/exchange";
import { type Call, content, type OpenRoutes, status } from "../route";
import embedding from "./libraries/embed.js?raw";
import plugin from "./libraries/player.js?raw";

/** The two films that the school has published at the video site, by their ids there. Anybody may watch them. */
const PUBLISHED = { lesson: "videos/angles/angles_480.mp4", advert: "videos/night/night_480.mp4" };

const sent = (data: string | Uint8Array | undefined, kind: string): PortalReply =>
  data ? content(data, kind) : status(404);

/** What the older players expect of the world around them: a plug-in, a video site, and files of a static server. */
export const standInRoutes: OpenRoutes = {
  "/libraries/player.js": () => sent(plugin, "js"),
  "/libraries/embed.js": () => sent(embedding, "js"),
  "/modules/vrex_index/images/btn_slide1.png": () => sent(strip, "svg"),
  "/modules/vrex_index/images/normalModeIcon.png": () => sent(grid, "svg"),
  "/tone.wav": ({ query }) => sent(tone(Number(query("hertz"))), "wav"),
  ...Object.fromEntries(
    Object.entries(PUBLISHED).flatMap(([id, file]) => [
      [`/v/${id}`, ({ portal }: Call) => sent(portal.read(file), "mp4")],
      [`/embed/${id}`, ({ query }: Call) => sent(framedFilm(id, query("autoplay") === "1"), "html")],
    ]),
  ),
};

function framedFilm(id: string, isPlaying: boolean): string {
  return `<!doctype html><html lang="en"><title>Video</title><body style="margin: 0; background: black">
<video src="/v/${id}" controls playsinline${isPlaying ? " autoplay" : ""} style="display: block; width: 100vw; height: 100vh"></video>`;
}

/** Half a second of a tone that fades: one channel of 8-bit samples. */
function tone(hertz: number): Uint8Array {
  const [rate, length] = [8000, 4000];
  const file = Buffer.alloc(44 + length);
  file.write("RIFF....WAVEfmt ....................data");
  const numbers = { 4: 36 + length, 16: 16, 20: 0x0001_0001, 24: rate, 28: rate, 32: 0x0008_0001, 40: length };
  for (const [place, value] of Object.entries(numbers)) file.writeUInt32LE(value, Number(place));
  for (let sample = 0; sample < length; sample++)
    file[44 + sample] = 128 + 100 * (1 - sample / length) * Math.sin((2 * Math.PI * hertz * sample) / rate);
  return file;
}
