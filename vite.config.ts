import { readdirSync, readFileSync } from "node:fs";
import { availableParallelism } from "node:os";
import type { EnvironmentOptions, Plugin } from "vite";
import { defineConfig } from "vitest/config";
import { filesBelow } from "./portal/school-files.ts";
import { firstScripts } from "./scripts/first-scripts.ts";
import { handlebarsTemplates } from "./scripts/handlebars.ts";
import { licences } from "./scripts/licences.ts";

const pages = [
  "device/index.html",
  "device/hatch.html",
  ...readdirSync("pages").flatMap((file) => (file.endsWith(".html") ? `pages/${file}` : [])),
];

/**
 * `vite build --app` makes everything that the server needs:
 *
 * - dist/web/pages, dist/web/assets: the app, and the licences of the packages in it; its addresses are relative, so a
 *   phone app can embed both folders anywhere
 * - dist/web/device/index.html: the phone for a browser, shown at "/"; dist/web/serviceworker.js: its service worker
 * - dist/web/device/hatch.html, dist/web/packageworker.js: what that phone needs on the origin of packages
 * - dist/server.js: the portal's server, for Node
 */
export default defineConfig({
  base: "./",
  publicDir: false,
  plugins: [handlebarsTemplates(), hostSettings(), licences(), builtFiles()],
  builder: {
    async buildApp(builder) {
      for (const part of Object.values(builder.environments)) await builder.build(part);
    },
  },
  environments: {
    client: {
      build: {
        outDir: "dist/web",
        emptyOutDir: true,
        modulePreload: { polyfill: false },
        // The video player comes in one piece, with the first video.
        chunkSizeWarningLimit: 600,
        rolldownOptions: {
          input: pages,
          preserveEntrySignatures: false,
          output: { codeSplitting: { includeDependenciesRecursively: false, groups: [{ name: firstScripts(pages) }] } },
          checks: { pluginTimings: false },
        },
      },
    },
    worker: worker("serviceworker", "device/worker/service-worker.ts"),
    packageWorker: worker("packageworker", "device/worker/package-worker.ts"),
    server: {
      consumer: "server",
      resolve: { noExternal: true },
      build: {
        ssr: true,
        outDir: "dist",
        emptyOutDir: false,
        rolldownOptions: { input: { server: "portal/server.ts" }, output: { entryFileNames: "[name].js" } },
      },
    },
  },
  test: {
    environment: "jsdom",
    // Loads jsdom once for each processor, not for each file.
    pool: "vmThreads",
    // A single worker would run all files with one set of modules, and so with each other's mocks.
    maxWorkers: Math.max(availableParallelism() - 1, 2),
    include: ["{src,pages,device,portal,scripts}/**/*.test.ts"],
    testTimeout: 60_000,
    setupFiles: ["test/setup.ts"],
  },
});

function worker(name: string, source: string): EnvironmentOptions {
  return {
    consumer: "client",
    build: {
      outDir: "dist/web",
      emptyOutDir: false,
      rolldownOptions: { input: { [name]: source }, output: { format: "iife", entryFileNames: "[name].js" } },
    },
  };
}

/** The settings that a phone app reads lie beside the pages. */
function hostSettings(): Plugin {
  const folder = "src/edition/config";
  return {
    name: "host-settings",
    applyToEnvironment: (environment) => environment.name === "client",
    generateBundle() {
      for (const file of readdirSync(folder).filter((name) => name.endsWith(".txt")))
        this.emitFile({ type: "asset", fileName: `pages/${file}`, source: readFileSync(`${folder}/${file}`) });
    },
  };
}

/** The module "built-files": addresses of all that the browser loads, for the service worker to keep. It is built last. */
function builtFiles(): Plugin {
  return {
    name: "built-files",
    resolveId: (id) => (id === "built-files" ? `\0${id}` : null),
    load(id) {
      if (id !== "\0built-files") return null;
      const files = filesBelow("dist/web")
        .list("")
        .filter((file) => !/^(service|package)worker\.js$|\.map$|^assets\/licences\//.test(file))
        .map((file) => `/${file}`);
      const textOf = (file: string) => readFileSync(`dist/web${file}`, "utf8");
      const packageFiles = ["/device/hatch.html", "/pages/corvath-scorm-adapter.html"]
        .flatMap((page) => [page, ...(textOf(page).match(/\/assets\/[^"]+/g) ?? [])])
        .map((file) => [file, textOf(file)]);
      return `export const files = ${JSON.stringify(files)}, packageFiles = ${JSON.stringify(Object.fromEntries(packageFiles))};`;
    },
  };
}
