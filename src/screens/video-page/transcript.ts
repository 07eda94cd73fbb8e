import { all } from "../../core/dom";
import type { PlayerManager } from "../player/player-manager";

/** First and last second of each caption. Where two meet, the one that stands first shows. */
const CAPTIONS: [start: number, end: number, title: string][] = [
  [1.4, 3.9, "Hello, and welcome to this lesson."],
  [5.2, 9.1, "Today we take a close look at one idea."],
  [10, 11, "Let us begin."],
  [12.3, 17.8, "Watch what changes, and what stays the same."],
  [19, 25.2, "Here is a first example."],
  [26.4, 31.5, "Now compare it with the next one."],
  [33, 38.6, "Can you see the difference?"],
  [40.1, 45, "Pause here if you need a moment."],
  [46.5, 51.3, "We go through it once more."],
  [52.8, 57, "This time, say each step aloud."],
  [58.2, 62.5, "Write down what you notice."],
  [67.5, 76, "Look for examples around you."],
  [78.3, 85.4, "Let us sum up what we have seen."],
  [85.4, 92, "Well done. See you next time."],
  [63.4, 66.1, "A drawing helps, too."],
];

export function captionAt(seconds: number): string {
  return CAPTIONS.find(([start, end]) => start <= seconds && seconds <= end)?.[2] ?? "";
}

/** Makes a caption line of the elements that the selector names. */
export function VideoTranscript(player: PlayerManager, selector: string): void {
  const showCaption = (): void => {
    for (const line of all(selector)) line.textContent = captionAt(Number(player.getTime()));
  };
  player.onVideoDuration(0.6, showCaption, 807);
}
