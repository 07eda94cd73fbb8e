/*
 * Puts one hidden audio element for each clip into the page and later plays them by their place in
 * the list, so initialize has to run before playIndex.
 */
import { byId } from "../../core/dom";
import { logFailure } from "../../core/log";

interface AudioClip {
  src: string;
  classname: string;
}

let urls: AudioClip[] = [];

/** Short sounds of a page, played by their number. They may sound together. */
export const AudioPlayerManager = {
  initialize(clips: AudioClip[]): void {
    urls = clips;
    const container = Object.assign(document.createElement("div"), { id: "audios" });
    clips.forEach(({ src, classname }, index) => {
      const audio = container.appendChild(document.createElement("audio"));
      Object.assign(audio, { id: `audio${index}`, className: classname, hidden: true, controls: true });
      audio.append(Object.assign(document.createElement("source"), { id: `source${index}`, src }));
    });
    document.body.append(container);
  },

  playIndex(index: number): void {
    // The list is asked first, so a number outside it is turned away without a look at the page.
    const audio = urls[index] && byId<HTMLAudioElement>(`audio${index}`);
    if (!audio) {
      console.log("Wrong audio index");
      return;
    }
    // Rewinding makes a clip that still sounds start over.
    audio.currentTime = 0;
    audio.play().catch((failure) => logFailure("playIndex", failure));
  },
};
