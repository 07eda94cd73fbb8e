/*
 * Compiles short templates given as strings and checks the module text or the error that results;
 * no template file is read.
 */
import { expect, test } from "vitest";
import { compile } from "./handlebars";

const compiled = (source: string): string =>
  compile(source, "/src/list.hbs", (name) => (name === "row" ? "/src/row.hbs" : undefined));

test("a template brings the templates that it names", () => {
  // The source passes for list.hbs, so its own name gets no import and only row is left.
  expect(compiled("{{#each rows}}{{> row}}{{> list}}{{/each}}").match(/^import ".*/gm)).toEqual([
    'import "/src/row.hbs";',
  ]);
  expect(() => compiled("{{> cell}}")).toThrow('no template "cell"');
});

test.each(["{{{title}}}", "{{& title}}", "{{#if a}}{{else}}<b>{{{clean title}}}</b>{{/if}}"])(
  "unescaped output fails the build: %s",
  (source) => expect(() => compiled(source)).toThrow("unescaped output"),
);

test("a compiled template doesn't tell where it lay", () => {
  expect(compiled("{{#if a}}{{clean b}}{{/if}}")).not.toContain("/src/list.hbs");
});
