// Checks that every folder imports only what it may. Types are free, and so are tests.
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, normalize } from "node:path";

/** The app's folders: each imports from its own line and those above it. The screens' folders stand below them all. */
const LINES = [["host"], ["edition"], ["core"], ["user", "sync", "catalog", "files"], ["shell"]];

/** Tables that name services and screens for the controller. Only a page's start-up script imports them. */
const REGISTRIES = ["src/edition/services", "src/edition/views"];

const IMPORT = /^(?:import|export) (?!type )(?:[^;"]* from )?"(\.[^"]+)"|\bimport\("(\.[^"]+)"\)/gm;

const errors = [];
for (const program of ["src", "device", "portal"]) {
  for (const entry of readdirSync(program, { recursive: true, encoding: "utf8" })) {
    const file = join(program, entry);
    if (!/(?<!\.d|\.test)\.ts$/.test(file)) continue;
    for (const [, fixed, lazy] of readFileSync(file, "utf8").matchAll(IMPORT)) {
      const target = normalize(join(dirname(file), fixed ?? lazy));
      const fault = program === "src" ? faultInApp(file, target) : faultBeside(program, target);
      if (fault) errors.push(`${file}: ${fault}`);
    }
  }
}
if (errors.length) {
  console.error(errors.join("\n"));
  process.exit(1);
}

function faultInApp(file, target) {
  if (!target.startsWith("src/")) return `the app imports only itself, not ${target}`;
  if (REGISTRIES.includes(file.replace(/\.ts$/, ""))) return "";
  if (REGISTRIES.includes(target)) return `only pages import ${target}`;
  return line(target) > line(file) ? `${target} stands below it` : "";
}

function faultBeside(program, target) {
  return target.startsWith(`${program}/`) || target.startsWith("src/host/") ? "" : `takes only types from ${target}`;
}

function line(file) {
  const found = LINES.findIndex((folders) => folders.includes(file.split("/")[1]));
  return found < 0 ? LINES.length : found;
}
