// Checks that every folder imports only what it may, types included. Tests are free.
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, normalize } from "node:path/posix";

/** The app's floors: each imports from itself and those before it. */
const FLOORS = ["host", "edition", "core", "services", "shell", "widgets", "screens", "registry"];

/** The subjects that are built on others. */
const BUILT_ON = {
  activities: ["course"],
  books: ["resource"],
  catalog: ["course", "resource"],
  breaks: ["question"],
  challenge: ["quiz"],
  exam: ["quiz", "question", "report"],
  practice: ["course"],
  progress: ["programme"],
  home: ["player"],
  notes: ["course"],
  quiz: ["question"],
  report: ["quiz", "question"],
  series: ["quiz", "report"],
  resource: ["player", "scorm"],
  search: ["course"],
  "video-page": ["player"],
  teacher: ["question"],
};

/**
 * Only paths that begin with a dot match, so imports of packages go unchecked. The groups hold the
 * word "type", the path of a static import, which may run over several lines, and the path of a
 * lazy one.
 */
const IMPORT = /^(?:import|export) (type )?(?:[^;"]* from )?"(\.[^"]+)"|\bimport\("(\.[^"]+)"\)/gm;

const errors = readdirSync("src")
  .filter((name) => !FLOORS.includes(name))
  .map((name) => `src/${name}: is no floor`);
/** Folder of a service or subject to the neighbours that it imports. */
const uses = new Map();

for (const program of ["src", "device", "portal"]) {
  for (const entry of readdirSync(program, { recursive: true, encoding: "utf8" })) {
    const file = join(program, entry.replaceAll("\\", "/"));
    if (!/(?<!\.test)\.ts$/.test(file)) continue;
    for (const [, isType, fixed, lazy] of readFileSync(file, "utf8").matchAll(IMPORT)) {
      const target = normalize(join(dirname(file), fixed ?? lazy));
      const fault = program === "src" ? faultInApp(file, target) : faultBeside(program, target, isType);
      if (fault) errors.push(`${file}: ${fault}`);
    }
  }
}
// A folder is not put into its own reach at the start, so finding it there means that its imports
// lead back to it.
for (const folder of uses.keys()) if (reach(folder).has(folder)) errors.push(`src/${folder}: stands in a circle`);
if (errors.length) {
  console.error(errors.join("\n"));
  process.exit(1);
}

function faultInApp(file, target) {
  const [, floor, subject] = file.split("/");
  const [program, otherFloor, other] = target.split("/");
  if (program !== "src") return `the app imports only itself, not ${target}`;
  // A file in src/core that imports from src/shell fails here, since 4 > 2.
  if (FLOORS.indexOf(otherFloor) > FLOORS.indexOf(floor)) return `${target} stands below it`;
  if (floor !== otherFloor || subject === other || !["services", "screens"].includes(floor)) return "";
  const folder = `${floor}/${subject}`;
  // Noted before the verdict, because services may import each other freely and only the search
  // for circles limits them.
  uses.set(folder, new Set(uses.get(folder)).add(`${floor}/${other}`));
  return floor === "services" || BUILT_ON[subject]?.includes(other) ? "" : `${subject} isn't built on ${other}`;
}

function faultBeside(program, target, isType) {
  if (target.startsWith(`${program}/`) || (program === "device" && target === "src/host/contract")) return "";
  // With "import type", portal/server.ts may name src/host/exchange; as a plain import it would
  // fail. A lazy import has no type group and so counts as plain.
  return isType && target.startsWith("src/") ? "" : `may not import ${target}`;
}

/** All folders that this one stands on, directly or through others. */
function reach(folder) {
  const found = new Set(uses.get(folder));
  // A Set's loop also visits what is added while it runs, so this follows imports to any depth.
  // Known folders are not added again, so it ends even in a circle.
  for (const next of found) for (const further of uses.get(next) ?? []) found.add(further);
  return found;
}
