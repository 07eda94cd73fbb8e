import { execSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { delimiter, join } from "node:path";

process.chdir(join(import.meta.dirname, ".."));

/** Runs a command in the project's folder and shows what it prints; false when it fails. */
export function run(command, env = {}) {
  try {
    execSync(command, { stdio: ["ignore", "inherit", "inherit"], env: { ...process.env, ...env } });
    return true;
  } catch {
    return false;
  }
}

/** Installs the packages of the lock file unless they are here. */
export function installPackages() {
  const wanted = JSON.parse(readFileSync("package-lock.json", "utf8")).packages;
  const record = "node_modules/.package-lock.json";
  const present = existsSync(record) ? JSON.parse(readFileSync(record, "utf8")).packages : {};
  const missing = Object.entries(wanted).some(
    ([path, { version, optional }]) => path && !optional && present[path]?.version !== version,
  );
  if (!missing) return;
  console.log("Installing packages…");
  if (!run("npm install --include=dev --no-audit --no-fund")) process.exit(1);
}

/** The installed Chromium: the one that CHROMIUM names, or the first on the path. */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  return (process.env.PATH ?? "")
    .split(delimiter)
    .flatMap((folder) => ["chromium", "chromium-browser", "google-chrome"].map((name) => join(folder, name)))
    .find((file) => existsSync(file));
}

/** Installs Chromium unless one is here: Debian's package where that can be done, else Playwright's own download. */
export function installChromium() {
  if (findChromium()) return;
  const onDebian = existsSync("/etc/os-release") && /^ID=debian$/m.test(readFileSync("/etc/os-release", "utf8"));
  if (onDebian && process.getuid?.() === 0) {
    console.log("Installing Chromium…");
    run("apt-get update -qq && apt-get install -qq -y chromium >/dev/null", { DEBIAN_FRONTEND: "noninteractive" });
  }
  if (!findChromium()) run("npx playwright install chromium");
}
