import type { Page, TestInfo } from "@playwright/test";
import type { ViewConfig } from "../src/core/controller";

/** The name under which a journey's sightings are attached to its result. */
export const SIGHTINGS = "sightings.json";

export type Registry = "shipped" | "generic" | "peersync";

/** Screen name to the source text of what loads its class: registries that agree in it have the same class. */
type Loaders = Record<string, string>;

/** What one phone showed in a journey. */
export interface Sightings {
  /** Addresses without their queries. */
  pages: string[];
  registries: Partial<Record<Registry, { loaders: Loaders; drawn: string[] }>>;
}

/** Notes the pages and screens that a phone shows. What it gives attaches them to the journey's result. */
export async function noteSightings(tab: Page): Promise<(journey: TestInfo) => Promise<void>> {
  const seen: Sightings = { pages: [], registries: {} };
  tab.on("framenavigated", (frame) => seen.pages.push(frame.url().split("?")[0]));
  await tab.exposeFunction("noteScreen", (registry: Registry, loaders: Loaders, name: string) => {
    seen.registries[registry] = { loaders, drawn: [...(seen.registries[registry]?.drawn ?? []), name] };
  });
  await tab.addInitScript(followController);
  return (journey) => journey.attach(SIGHTINGS, { body: JSON.stringify(seen), contentType: "application/json" });
}

declare function noteScreen(registry: Registry, loaders: Loaders, name: string): void;

interface RunningController {
  viewConfig: ViewConfig;
  activeViewName: string;
  loadChildView(name: string, use: (view: unknown) => void): void;
}

/** Runs in every frame. The app has no hook for it: the controller is found among what the page's scripts export. */
function followController(): void {
  if (!window.location.pathname.startsWith("/pages/")) return;
  document.addEventListener("readystatechange", findScripts, { once: true });

  /** Before they run, as they add links to scripts that must not run yet. */
  function findScripts(): void {
    const links = [...document.querySelectorAll<HTMLLinkElement>("link[rel=modulepreload]")];
    document.addEventListener("DOMContentLoaded", async () => {
      const scripts: Record<string, RunningController>[] = await Promise.all(links.map(({ href }) => import(href)));
      const controller = scripts.flatMap((script) => Object.values(script)).find((value) => value?.loadChildView);
      if (controller) follow(controller);
    });
  }

  function follow(controller: RunningController): void {
    const note = (name: string) => {
      const edition = Platform.getClientName() === "generic" ? "generic" : "shipped";
      const loaders = Object.entries(controller.viewConfig).map(([screen, load]) => [screen, String(load)]);
      noteScreen(
        window.location.pathname.includes("peersync") ? "peersync" : edition,
        Object.fromEntries(loaders),
        name,
      );
    };
    // A screen becomes the active one once it is drawn.
    let active = controller.activeViewName;
    if (active) note(active);
    Object.defineProperty(controller, "activeViewName", {
      get: () => active,
      set(name: string) {
        active = name;
        note(name);
      },
    });
    const loadChildView = controller.loadChildView.bind(controller);
    controller.loadChildView = (name, use) =>
      loadChildView(name, (view) => {
        use(view);
        note(name);
      });
  }
}
