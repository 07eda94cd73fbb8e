import { resolve } from "node:path";

interface Graph {
  getModuleInfo(id: string): { importedIds: readonly string[]; dynamicallyImportedIds: readonly string[] } | null;
}

/**
 * Names the script that a module of the first screen goes into. Left to itself the bundler cuts them into a hundred,
 * since the later screens each use another part of them. Modules stay apart where different pages use them: a page
 * without a phone can't run those that read from it.
 */
export function firstScripts(pages: string[]): (id: string, graph: Graph) => string | undefined {
  const known = new WeakMap<Graph, { start: Set<string>; home: Set<string>; byPage: Set<string>[] }>();
  return (id, graph) => {
    const reached = known.get(graph) ?? {
      start: reach(graph, "pages/index.html"),
      home: reach(graph, "src/screens/home/home-page-view.ts"),
      byPage: pages.map((page) => reach(graph, page, true)),
    };
    known.set(graph, reached);
    // Styles keep their order, and a page's own modules start it.
    if (id.endsWith(".css") || id.startsWith(resolve("pages"))) return undefined;
    const isShell = reached.home.has(id) && !id.startsWith(resolve("src/screens"));
    const stage = reached.start.has(id) ? "start" : isShell && "shell";
    return stage ? stage + reached.byPage.map((modules) => Number(modules.has(id))).join("") : undefined;
  };
}

function reach(graph: Graph, file: string, alsoLater = false): Set<string> {
  const found = new Set([resolve(file)]);
  for (const id of found) {
    const { importedIds = [], dynamicallyImportedIds = [] } = graph.getModuleInfo(id) ?? {};
    for (const next of [...importedIds, ...(alsoLater ? dynamicallyImportedIds : [])]) found.add(next);
  }
  return found;
}
