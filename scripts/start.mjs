import { installPackages, run } from "./prepare.mjs";

installPackages();
if (!run("npm run -s build -- --logLevel warn")) process.exit(1);
await import("../dist/server.js");
