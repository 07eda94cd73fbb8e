import "../services/files/templates/download.hbs";
import "./templates/workout_row.hbs";
import "./workout-row.css";
import { getVideoDurationFromSeconds } from "../core/dates";
import type { WorkoutRecord } from "../core/records";
import { RESOURCE_TYPE_LINK } from "../edition/words";

/** How far the student has come with an item. */
export type Seen = "false" | "inprogress" | "completed";

export type SeenItem = WorkoutRecord & { seen: Seen };

/** By type. Every other item is a document. */
const ICONS: Record<string, string> = {
  Video: "play-circle",
  Flash: "exam",
  Assessment: "exam",
  "Test Collection": "exam",
  HTML5: "puzzle-piece",
  "Scorm 1.2": "puzzle-piece",
  Assignment: "pencil-line",
};

const STATES: Record<Seen, { tone: string; said: string }> = {
  false: { tone: "", said: "Not started" },
  inprogress: { tone: "orange", said: "Started" },
  completed: { tone: "green", said: "Completed" },
};

/** What the partial "workout_row" draws of an item. With `show_download_icon` it has a download button. */
export function workoutRow(item: SeenItem) {
  const duration = durationOf(item);
  return {
    ...item,
    ...STATES[item.seen],
    icon: ICONS[item.type] ?? "file-text",
    duration: duration && (item.type === "Video" ? duration : `${duration} Pages`),
  };
}

/** "05:30" for a video, the number of pages for a document; "" when it isn't known. */
export function durationOf({ type, source, duration }: WorkoutRecord): string {
  if (!Number(duration) || source === RESOURCE_TYPE_LINK) return "";
  return type === "Video" ? getVideoDurationFromSeconds(duration) : String(duration);
}

/** Shows which row was tapped until its item has opened or was refused. The phone's indicator holds back taps meanwhile. */
export async function whileDimmed(row: Element | null, work: () => Promise<void>): Promise<void> {
  row?.setAttribute("aria-disabled", "true");
  try {
    await work();
  } finally {
    row?.removeAttribute("aria-disabled");
  }
}
