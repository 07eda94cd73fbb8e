import Handlebars from "handlebars/runtime";

/** Takes in a template that the build has compiled. Others can then call it as a partial by its name. */
export function registerTemplate(name: string, spec: TemplateSpecification): void {
  Handlebars.registerPartial(name, Handlebars.template(spec));
}

/** The markup that a template makes of `context`. */
export function renderTemplate(name: string, context?: unknown): string {
  const template = Handlebars.partials[name];
  if (typeof template !== "function") throw new Error(`No template "${name}"`);
  return template(context);
}
