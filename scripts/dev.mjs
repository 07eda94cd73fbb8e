// As `npm start`; when a file changes it builds again and restarts the server. The open page needs a reload.
import { fork } from "node:child_process";
import { once } from "node:events";
import { watch } from "node:fs";
import { installPackages, run } from "./prepare.mjs";

/** Milliseconds of quiet before a build: an editor or git writes several files at once. */
const QUIET = 150;

let server;
let timer;
let builds = Promise.resolve();

async function rebuild() {
  // After a failed build the next change tries again.
  if (!run("npm run -s build -- --logLevel warn --sourcemap")) return;
  if (server?.kill()) await once(server, "exit");
  server = fork("dist/server.js", { execArgv: ["--enable-source-maps"] });
}

function changed(_event, file) {
  if (file?.endsWith(".test.ts")) return;
  clearTimeout(timer);
  timer = setTimeout(() => {
    builds = builds.then(rebuild);
  }, QUIET);
}

installPackages();
for (const folder of ["src", "pages", "device", "portal"]) watch(folder, { recursive: true }, changed);
changed();

for (const signal of ["SIGINT", "SIGTERM"]) process.once(signal, () => process.exit(0));
process.once("exit", () => server?.kill());
