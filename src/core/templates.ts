import Handlebars from "handlebars/runtime";
import { cleanMarkup } from "./markup";

/** Takes a template that the build has compiled. Templates call each other by the same names. */
export function registerTemplate(name: string, compiled: TemplateSpecification): void {
  Handlebars.registerPartial(name, Handlebars.template(compiled));
}

export function hasTemplate(name: string): boolean {
  return name in Handlebars.partials;
}

export function renderMarkup(name: string, context: unknown): string {
  const template = Handlebars.partials[name];
  if (typeof template !== "function") throw new Error(`no template "${name}"`);
  return template(context);
}

export function registerHelper(name: string, helper: Handlebars.HelperDelegate): void {
  Handlebars.registerHelper(name, helper);
}

registerHelper("clean", (text: unknown) => new Handlebars.SafeString(cleanMarkup(text)));
