import "./templates/courses.hbs";
import "../../widgets/workout-row.css";
import "./catalog.css";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, whenTapped } from "../../core/dom";
import { sortByRank } from "../../core/lists";
import type { SubskillRecord } from "../../core/records";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { edition } from "../../edition/edition";
import { CHAPTER_IMAGE_PRESET, OBJECT_CHAPTER, OBJECT_COURSE } from "../../edition/words";
import type { Id } from "../../host/contract";
import { ownPlace } from "../../services/catalog/place";
import { hidesNumbers } from "../../services/catalog/skills";
import { getChaptersForCourse } from "../../services/catalog/subskills";
import { showDownloadProgressForCourse } from "../../services/files/counters";
import { getPosterPath } from "../../services/files/posters";
import { checkContentAvailableInSdcard, dependsOnCards, showsDownloadStates } from "../../services/files/sd-cards";
import { downloadAllResourcesDialog } from "../../shell/download-dialogs";
import { withLanguage } from "./language";

interface SubskillList {
  subskills: SubskillRecord[];
  /** Their skill; absent where each has its own. */
  catid?: Id;
  /** Cards have a picture and a download button; rows a number. */
  layout: "rows" | "cards";
  /** How much of a sub-skill is done, in per cent. */
  done(courseid: string): number;
  /** Stands in the place of an empty list. */
  emptyText: string;
  /** What the message about missing modules calls a sub-skill. */
  word?: string;
  /** Opens the screen of a sub-skill that was tapped and has passed the checks. */
  open(subskill: SubskillRecord): void;
}

/** Keeps the places of all sub-skills that were read, listed or not: titles are numbered and gates go by them. */
export function numberSubskills(subskills: SubskillRecord[]): void {
  const places = subskills.map(({ nid, title }, index) => [nid, { offset: index + 1, title }]);
  state.COURSES_MAP = subskills.map(({ nid }) => nid);
  state.COURSE_INDEX_MAP = Object.fromEntries(places);
}

/** Draws sub-skills by rank in place of the wrapper's content, and lets them open and download. */
export function showSubskillRows(wrapper: string, list: SubskillList): void {
  const rows = getCourses(list);
  const { emptyText, layout } = list;
  renderTemplate("courses", { subskill: rows, hasCards: layout === "cards", emptyText }, wrapper, true);

  for (const [index, element] of all(".subskill_row").entries()) {
    const row = rows[index];
    whenTapped(".course", () => (row.cardWanted ? alert(row.cardWanted) : onRowTap(row, list)), element);
    whenTapped(".dl_course", () => selectLanguageToDownlodContent(row), element);
  }
  if (showsDownloadStates()) showDownloadProgressForCourse();
}

/** What each row shows, by rank. */
function getCourses({ subskills, catid, layout, done }: SubskillList) {
  const hasNumber = !hidesNumbers(catid ?? "");
  const offersDownloads = state.USER_PRODUCT_TYPE !== "online";
  return sortByRank([...subskills]).map((record, index) => {
    const { nid, thumbnail_filename } = record;
    const card = dependsOnCards() ? checkContentAvailableInSdcard(nid, catid ?? ownPlace(record).catid) : undefined;
    const topicscount = lessonCount(record);
    return {
      ...record,
      offset: index + 1,
      hasNumber,
      topicscount,
      hasDownload: offersDownloads && topicscount > 0,
      posterpath: layout === "cards" ? getPosterPath(nid, thumbnail_filename, CHAPTER_IMAGE_PRESET) : "",
      done: done(nid),
      class: card && "chapter_disabled",
      cardWanted: card?.[1],
    };
  });
}

function selectLanguageToDownlodContent(subskill: SubskillRecord): void {
  withLanguage(subskill, "download_content_lang_dialog", () =>
    downloadAllResourcesDialog("Choose action", OBJECT_COURSE, subskill.nid),
  );
}

function lessonCount({ module = [], topic }: SubskillRecord): number {
  return topic && (topic[0] ?? null) === null ? 0 : module.length;
}

function onRowTap(
  row: SubskillRecord & { offset: number },
  { layout, word = OBJECT_COURSE, open }: SubskillList,
): void {
  if (!getChaptersForCourse(row.nid)?.module.length) {
    alert(`There are no ${edition.CHAPTER_TITLE ?? OBJECT_CHAPTER}s under this ${word}`);
    return;
  }
  withLanguage(row, "lang_dialog", () => {
    state.COURSE_INDEX = layout === "cards" ? row.offset : "";
    // The name that the week has given to a sub-skill doesn't count here.
    CONTROLLER.setVariable("course_title", "");
    open(row);
  });
}
