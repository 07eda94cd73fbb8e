import { all } from "../../core/dom";

/** Pictures in a text can play a sound: a tap plays it, the next one pauses it. Only one sound plays at a time. */
export function bindAudioClick(root: HTMLElement): void {
  const icons = all<HTMLImageElement>("img.audio[audiofile]", root);
  const sounds = icons.map((icon) => {
    icon.alt ||= "Play the sound";
    const sound = document.createElement("audio");
    sound.preload = "none";
    sound.src = icon.getAttribute("audiofile") ?? "";
    sound.addEventListener("play", () => icon.classList.add("pauseAudioImage"));
    for (const end of ["pause", "ended"]) {
      sound.addEventListener(end, () => icon.classList.remove("pauseAudioImage"));
    }
    // On the page it falls silent together with its question.
    icon.after(sound);
    return sound;
  });
  icons.forEach((icon, index) => {
    icon.addEventListener("click", (event) => {
      // The tap doesn't choose the option that holds the picture.
      event.preventDefault();
      const isPlaying = !sounds[index]?.paused;
      for (const sound of sounds) sound.pause();
      if (!isPlaying) sounds[index]?.play();
    });
  });
}
