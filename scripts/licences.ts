import { readdirSync, readFileSync } from "node:fs";
import type { Plugin } from "vite";

/** Texts for what some packages have built in without bringing one. */
const BUILT_IN = "scripts/licences";

/** Puts the licences of all packages of which something gets into the web build beside its assets, as text files. */
export function licences(): Plugin {
  const files = new Set<string>();
  return {
    name: "licences",
    applyToEnvironment: (environment) => environment.name === "client",
    // The bundler asks about each font and icon. No answer leaves it to its own rule.
    config: () => ({ build: { assetsInlineLimit: (file) => void files.add(file) } }),
    generateBundle(_options, bundle) {
      for (const part of Object.values(bundle))
        for (const file of part.type === "chunk" ? part.moduleIds : part.originalFileNames) files.add(file);
      const packages = new Set([...files].map((file) => /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(file)?.[1]));
      for (const name of packages) {
        if (!name) continue;
        const texts = textsIn(`node_modules/${name}`);
        if (texts.length === 0) this.warn(`${name} brings no licence`);
        this.emitFile({ type: "asset", fileName: `assets/licences/${name}.txt`, source: texts.join("\n\n") });
      }
      for (const name of readdirSync(BUILT_IN))
        this.emitFile({
          type: "asset",
          fileName: `assets/licences/${name}`,
          source: readFileSync(`${BUILT_IN}/${name}`),
        });
    },
  };
}

/** Some packages have further ones for their fonts and the like. */
function textsIn(folder: string): string[] {
  return readdirSync(folder, { recursive: true, encoding: "utf8" })
    .filter((file) => /(^|[\\/])(LICEN[CS]E|NOTICE|COPYING)[^\\/]*$/.test(file))
    .map((file) => `${file}\n\n${readFileSync(`${folder}/${file}`, "utf8")}`);
}
