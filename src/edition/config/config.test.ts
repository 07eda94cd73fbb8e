import { expect, test } from "vitest";
import config from "./config.txt?raw";
import production from "./production.txt?raw";
import staging from "./staging.txt?raw";

/** Every value of a file under its path: "sync.group_sync". */
function values(text: string): Map<string, unknown> {
  const found = new Map<string, unknown>();
  const walk = (value: object, path: string): void => {
    for (const [key, inner] of Object.entries(value))
      if (typeof inner === "object") walk(inner, `${path}${key}.`);
      else found.set(path + key, inner);
  };
  walk(JSON.parse(text), "");
  return found;
}

function differences(one: string, other: string): string[] {
  const [left, right] = [values(one), values(other)];
  return [...new Set([...left.keys(), ...right.keys()])].filter((key) => left.get(key) !== right.get(key)).sort();
}

test("the phone's settings are texts, and the three files differ only where they should", () => {
  for (const value of values(config).values()) expect(value).toBeTypeOf("string");
  expect(differences(config, production)).toEqual([
    "asset_version",
    "filebucket",
    "learning_path_url",
    "sync.app_settings_sync",
    "sync.contest_sync",
    "sync.program_list",
    "version_url",
  ]);
  expect(differences(production, staging)).toEqual([
    "APIDOMAIN",
    "PORTALDOMAIN",
    "asset_version",
    "cloudfronturl",
    "staticserver",
    "videocdn",
    "videoimageserver",
  ]);
});
