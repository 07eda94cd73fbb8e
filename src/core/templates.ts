import Handlebars from "handlebars/runtime";
import { iconclass, picture } from "../edition/pictures";
import { getUrlVars } from "./address";
import { convertToMinutes } from "./dates";
import { all } from "./dom";
import { webAddress } from "./links";
import { sortByRank } from "./lists";
import { guarded, logFailure } from "./log";
import { cleanMarkup, cleanStrictly } from "./markup";

/** Takes a template that the build has compiled. Templates call each other by the same names. */
export function registerTemplate(name: string, compiled: TemplateSpecification): void {
  Handlebars.registerPartial(name, Handlebars.template(compiled));
}

function hasTemplate(name: string): boolean {
  return name in Handlebars.partials;
}

export function renderMarkup(name: string, context: unknown): string {
  const template = Handlebars.partials[name];
  if (typeof template !== "function") throw new Error(`no template "${name}"`);
  return template(context);
}

/** Renders a template into the elements that `wrapper` selects, in place of their content when `replace` is true. */
export function renderTemplate(templatename: string, context: unknown, wrapper: string, replace = false): void {
  if (!hasTemplate(templatename)) return;
  try {
    const markup = renderMarkup(templatename, context);
    for (const element of all(wrapper)) {
      if (replace) element.innerHTML = markup;
      else element.insertAdjacentHTML("beforeend", markup);
    }
  } catch (failure) {
    logFailure("renderTemplate", failure);
    Client.closeProgressBar();
  }
}

/** A helper that fails writes `instead`, and the template goes on. */
export function registerHelper(name: string, helper: Handlebars.HelperDelegate, instead = ""): void {
  Handlebars.registerHelper(name, function (this: unknown, ...values) {
    return guarded(name, () => helper.apply(this, values)) ?? instead;
  });
}

registerHelper("clean", (text: unknown) => new Handlebars.SafeString(cleanMarkup(text)));
registerHelper("cleanStrictly", (text: unknown) => new Handlebars.SafeString(cleanStrictly(text)));
/** `<iframe src="{{webAddress address}}">` */
registerHelper("webAddress", (address?: string) => webAddress(address));

/** `{{#each (sortByRank skill)}}`: the list in display order. */
registerHelper("sortByRank", (items?: { rank?: string }[]) => items && sortByRank([...items]));

/** `<img src="{{picture address}}">` and `<i class="icon {{iconclass address}}">`. */
registerHelper("picture", (address: string) => picture(address));
registerHelper("iconclass", (address: string) => iconclass(address));
registerHelper("convertToMinutes", (duration: number | string) => convertToMinutes(duration), "0:0:0");
registerHelper("extractparam", (key: string) => getUrlVars(window.location.href, key));
registerHelper("extractDescription", (text: string) => (text.length < 50 ? text : `${text.slice(0, 50)}..`));
registerHelper("mapSubjectTitle", (text: string) => text.toUpperCase());

interface MatchEntry {
  match_id: string;
  answer: string;
}

/** The text of the entry that a matching question's user has chosen. */
registerHelper(
  "getMatchUserAnswer",
  (match: MatchEntry[] | undefined, answer: string) => match?.find(({ match_id }) => match_id === answer)?.answer,
);
registerHelper("getMatchUserAnswerStatus", (entry: MatchEntry, answer: string) =>
  entry.match_id === answer ? "correct" : "wrong",
);
