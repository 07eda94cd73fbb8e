import { CONTROLLER } from "../../core/controller";
import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { OBJECT_CATEGORY } from "../../edition/words";
import type { Id } from "../../host/contract";

// Content may be shipped on several cards. "product.toc" tells which card holds a sub-skill, "content.toc" what the
// inserted card holds. Only a phone without a signed-in user depends on them.

interface CardEntry {
  nid: string | number;
  sdcard?: string;
}

/** Whether the user gets content only from the cards that lie with the phone. */
export function dependsOnCards(): boolean {
  return switches.CONTENT_IN_MULTIPLE_SDCARDS && state.USER_PRODUCT_TYPE === "offline";
}

/** Whether lists tell how far their downloads are: not when all is streamed, or the card for them is missing. */
export function showsDownloadStates(): boolean {
  if (state.USER_PRODUCT_TYPE === "online") return false;
  return switches.CHECK_SDCARD_CONTENT !== "offline" || Platform.getDataFromFileSystem("content.toc") !== "";
}

/** Other generations of the phone app keep the tables in their data folder. */
function readTable(name: string): string {
  return edition.PLATFORM_VERSION === 4
    ? Platform.getDataFromExternalFileSystem(name)
    : Platform.getDataFromFileSystem(name);
}

/** Name of the card that holds a sub-skill; false when none does, "" when the product has no table. */
export function getTocSdCardInfo(courseid: Id): string | false | undefined {
  return guarded("getTocSdCardInfo", () => {
    const text = readTable("product.toc");
    if (!text) return "";
    const parts: Record<string, CardEntry[] | string>[] = Object.values(readJson(text));
    const entries = parts.flatMap(({ name: _name, ...lists }) =>
      Object.values(lists).flatMap((list) => Object.values(list)),
    );
    const found = entries.findLast((entry) => typeof entry === "object" && entry.nid === courseid);
    return (typeof found === "object" && found.sdcard) || false;
  });
}

/** Skill title to the sub-skills on the inserted card; "" when it has no table. */
function getChaptersOfSdCard(): Record<string, CardEntry[]> | "" | undefined {
  return guarded("getChaptersOfSdCard", () => {
    const text = readTable("content.toc");
    return text && readJson(text);
  });
}

/** Whether a sub-skill is on the inserted card, or on no card at all. */
export function checkContentAvailableInToc(
  courseid: Id,
  catid: Id = CONTROLLER.getVariable("activecatid") ?? "",
): boolean {
  if (getTocSdCardInfo(courseid) === false) return true;
  const title = storedRecord(OBJECT_CATEGORY, catid)?.title ?? "";
  const inserted = getChaptersOfSdCard() || {};
  return inserted[title]?.some(({ nid }) => nid === courseid) ?? false;
}

/** Which card to ask for when a sub-skill lies on one that isn't inserted. */
export function checkContentAvailableInSdcard(courseid: Id, catid: Id): ["error", string] | undefined {
  if (checkContentAvailableInToc(courseid, catid)) return undefined;
  // Cards are named "SD1", "SD2" …
  const card = getTocSdCardInfo(courseid) || "";
  return ["error", card ? `Please insert SD card ${card[2]} to view this.` : "Please insert SD card and try again"];
}

/** The "Toc" service: the tables of contents of removable cards. */
export class TocService {
  getTocSdCardInfo = getTocSdCardInfo;
  getChaptersOfSdCard = getChaptersOfSdCard;
}
