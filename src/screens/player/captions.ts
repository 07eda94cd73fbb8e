import { logFailure } from "../../core/log";
import type { CaptionRecord } from "../../core/records";
import { state } from "../../core/state";
import type { Id } from "../../host/contract";
import { addMenu } from "./menus";
import { parseSubtitles, type Subtitle } from "./subtitles";

/** What a student has chosen for a video, kept on the phone. */
interface CaptionChoiceRecord {
  nid: string;
  title: string;
  filepath?: string;
}

const OFF = { id: "subtitle-default", title: "Off" };

/** Adds the choice of captions to the player in this place and shows what was chosen last time. */
export function showSubtitles(place: HTMLElement, nid: Id, tracks: CaptionRecord[]): void {
  const key = `captionlang-${state.OBJECT_USER_ID}-${nid}`;
  const saved = Platform.getObjectProperty("captionlang", key, "content");
  const choice: CaptionChoiceRecord | undefined = saved ? JSON.parse(saved) : undefined;
  const chosen = tracks.find(({ nid }) => nid === choice?.nid);
  addMenu(place, {
    id: "subtitles_button",
    name: "Captions",
    label: "CC",
    choices: [OFF, ...tracks.map(({ nid, title = nid }) => ({ id: nid, title }))],
    active: chosen?.nid ?? OFF.id,
    choose({ id, title }) {
      const track = tracks.find(({ nid }) => nid === id);
      const record: CaptionChoiceRecord = {
        nid: id,
        title: track ? title : "default",
        filepath: track?.filepath,
      };
      Platform.saveObject("captionlang", key, "content", JSON.stringify(record));
      loadSubtitle(place, track?.filepath);
    },
  });
  loadSubtitle(place, chosen?.filepath);
}

/** Shows a file's texts at their times; without a file it shows none. */
async function loadSubtitle(place: HTMLElement, filepath = ""): Promise<void> {
  const line = place.querySelector<HTMLElement>(".player_captions");
  const video = place.querySelector("video");
  if (!line || !video) return;
  line.dataset.file = filepath;
  const texts = filepath ? await readSubtitles(filepath) : [];
  // Another choice may have been made meanwhile.
  if (line.dataset.file !== filepath) return;
  const showText = (): void => {
    const now = video.currentTime;
    line.textContent = texts.find(({ start, end }) => start <= now && now < end)?.text ?? "";
  };
  video.ontimeupdate = showText;
  showText();
}

async function readSubtitles(filepath: string): Promise<Subtitle[]> {
  try {
    const reply = await fetch(filepath);
    if (!reply.ok) throw new Error(`${reply.status} for ${filepath}`);
    return parseSubtitles(await reply.text());
  } catch (failure) {
    logFailure("loadSubtitle", failure);
    return [];
  }
}
