/*
 * Settles which language is stored in the "lang" preference before a sub-skill opens or downloads.
 * Callers pass the rest of their work as goOn, which runs at once or after the dialog's Ok.
 */
import "./templates/language_choice.hbs";
import { openDialog } from "../../core/dialogs";
import type { SubskillRecord } from "../../core/records";
import { renderMarkup } from "../../core/templates";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { getAllLanguages } from "../../services/user/settings";

/** A list of sub-skills starts in the edition's own language. */
export function resetLanguage(): void {
  if (switches.ENABLE_LANG_SUPPORT === "true") setLanguage(edition.GLOBAL_LANG);
}

/** Goes on once the sub-skill's language is settled. Of several the student chooses one, or closes the question. */
export function withLanguage({ language = [] }: SubskillRecord, dialogId: string, goOn: () => void): void {
  if (switches.ENABLE_LANG_SUPPORT !== "true") {
    goOn();
  } else if (language.length > 1) {
    selectLanguagedialog(language, dialogId, goOn);
  } else {
    // With no languages listed this passes undefined, which setLanguage ignores, and the work goes
    // on.
    setLanguage(language[0]);
    goOn();
  }
}

function selectLanguagedialog(ids: string[], id: string, goOn: () => void): void {
  const known = getAllLanguages()?.lang ?? [];
  const writesHindi = edition.PROJECT_TITLE.toLowerCase() === "velmor-strelka";
  // Ids that aren't known are dropped: of "1" and "9" with only "1" known, one choice is left.
  const languages = ids
    .flatMap((wanted) => known.find(({ tid }) => tid === wanted) ?? [])
    .map(({ tid, name }) => ({ tid, name: writesHindi && name === "Hindi" ? "हिंदी" : name }));
  // May refer to `dialog` before its declaration, because it runs only once Ok is pressed.
  const run = () => {
    // With nothing checked the stored language stays, and goOn still runs.
    setLanguage(dialog.querySelector<HTMLInputElement>("input:checked")?.value);
    goOn();
  };
  const content = renderMarkup("language_choice", { languages });
  const dialog = openDialog({ id, content, buttons: [{ text: "Ok", run }], closable: true, cross: true });
}

function setLanguage(tid: string | undefined): void {
  if (tid) Platform.setPreference("lang", tid);
}
