import { readdirSync, readFileSync } from "node:fs";
import { basename, join, resolve } from "node:path";
import Handlebars from "handlebars";
import type { Plugin } from "vite";

const REGISTRY = resolve("src/core/templates.ts");

/**
 * Compiles templates at build time. `import "./templates/courses.hbs"` registers the template "courses", together with
 * the partials that it names. Markup goes in only through the helper `clean`, so unescaped output fails the build.
 */
export function handlebarsTemplates(): Plugin {
  let files = new Map<string, string>();
  return {
    name: "handlebars-templates",
    buildStart() {
      files = findTemplates("src");
    },
    load(id) {
      if (!id.endsWith(".hbs")) return null;
      // A template may have been added since the start.
      const code = compile(readFileSync(id, "utf8"), id, (name) => files.get(name) ?? findTemplates("src").get(name));
      return { code, map: null, moduleType: "js", moduleSideEffects: true };
    },
  };
}

/** The module of a template; `find` gives the file of another template by its name. */
export function compile(source: string, file: string, find: (name: string) => string | undefined): string {
  const name = basename(file, ".hbs");
  const { program, partials, knownHelpers } = parse(source, file);
  partials.delete(name);
  const imports = [...partials].map((partial) => {
    const other = find(partial);
    if (!other) throw new Error(`${file}: there is no template "${partial}"`);
    return `import ${JSON.stringify(other)};`;
  });
  const code = String(Handlebars.precompile(program, { knownHelpers, knownHelpersOnly: true }));
  return [
    `import { registerTemplate } from ${JSON.stringify(REGISTRY)};`,
    ...imports,
    `registerTemplate(${JSON.stringify(name)}, ${withoutPlaces(code)});`,
  ].join("\n");
}

/** Every output would tell its helper where it stands in which file of this computer. None asks. */
function withoutPlaces(code: string): string {
  return code.replace(/,"loc":\{.*?\}\}/g, "");
}

/** Every template's file by the template's name. */
function findTemplates(folder: string): Map<string, string> {
  const files = new Map<string, string>();
  for (const entry of readdirSync(folder, { recursive: true, encoding: "utf8" })) {
    if (!entry.endsWith(".hbs")) continue;
    const name = basename(entry, ".hbs");
    const file = resolve(join(folder, entry));
    const other = files.get(name);
    if (other) throw new Error(`Two templates are called "${name}": ${other} and ${file}`);
    files.set(name, file);
  }
  return files;
}

/** `knownHelpers`: what is called with an argument. Any other name is a value, and needs no look whether it is a helper. */
function parse(source: string, file: string) {
  const partials = new Set<string>();
  const knownHelpers: Record<string, boolean> = {};
  class Check extends Handlebars.Visitor {
    override MustacheStatement(statement: hbs.AST.MustacheStatement): void {
      if (!statement.escaped) {
        const { line, column } = statement.loc.start;
        throw new Error(`${file}:${line}:${column + 1}: unescaped output; use {{clean …}} for markup`);
      }
      if (statement.params.length) knownHelpers[(statement.path as hbs.AST.PathExpression).original] = true;
      super.MustacheStatement(statement);
    }
    override SubExpression(call: hbs.AST.SubExpression): void {
      knownHelpers[call.path.original] = true;
      super.SubExpression(call);
    }
    override PartialStatement(statement: hbs.AST.PartialStatement): void {
      if (statement.name.type === "PathExpression") partials.add((statement.name as hbs.AST.PathExpression).original);
      super.PartialStatement(statement);
    }
  }
  const program = Handlebars.parse(source, { srcName: file });
  new Check().accept(program);
  return { program, partials, knownHelpers };
}
