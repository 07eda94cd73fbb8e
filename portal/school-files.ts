import { readdirSync, readFileSync } from "node:fs";
import { join, normalize, relative } from "node:path";
import type { Portal } from "./route";

/** The files below a folder, by their paths letter for letter. No path leads out of it. */
export function filesBelow(root: string): Pick<Portal, "read" | "list"> {
  const place = (path: string) => join(root, normalize(`/${path}`));
  return {
    read(path) {
      try {
        return readFileSync(place(path));
      } catch {
        return undefined;
      }
    },
    list: (folder) =>
      readdirSync(place(folder), { recursive: true, withFileTypes: true })
        .filter((entry) => entry.isFile())
        .map((entry) => relative(place(folder), join(entry.parentPath, entry.name)).replaceAll("\\", "/"))
        .sort(),
  };
}
