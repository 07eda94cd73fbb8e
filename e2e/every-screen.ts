/*
 * Gathers what each journey saw of the app and, after a run that passed, compares it with the
 * files in the pages folder and the screens in the registries. A gap is printed and turns the
 * passed run into a failed one. The screens that no tap reaches are excused by a list, which is
 * itself checked, so that it can't go stale. Paths are relative to the folder from which the run
 * starts.
 */
import { readdirSync, readFileSync } from "node:fs";
import type { FullResult, Reporter, TestCase, TestResult } from "@playwright/test/reporter";
import { type Registry, SIGHTINGS, type Sightings } from "./sightings";

/** The screens to which no tap leads, each with the unit test that draws it. */
const WITHOUT_ROAD: Record<string, string> = {
  Books: "src/screens/books/books.test.ts",
  Quiz: "src/screens/quiz/practice.test.ts",
  Register: "src/screens/account/signup.test.ts",
  Welcome: "src/screens/account/signup.test.ts",
  "generic CreateTask": "src/screens/tasks/tasks.test.ts",
};

/** Fails a run of all journeys that leaves a page or a screen unopened. `npm test` adds this reporter. */
export default class EveryScreen implements Reporter {
  private readonly sightings: Sightings[] = [];

  onTestEnd(_journey: TestCase, { attachments }: TestResult): void {
    // A journey hands over its sightings as a JSON attachment; attachments of other names are
    // passed over.
    for (const { name, body } of attachments) if (name === SIGHTINGS) this.sightings.push(JSON.parse(String(body)));
  }

  async onEnd({ status }: FullResult): Promise<Pick<FullResult, "status">> {
    // A journey that has failed ended before its last screens.
    if (status !== "passed") return { status };
    const gaps = [...this.pageGaps(), ...this.screenGaps()];
    console.log(gaps.length ? gaps.join("\n") : "The journeys opened every page, and every screen that has a road.");
    // The status returned here replaces that of the run.
    return { status: gaps.length ? "failed" : "passed" };
  }

  private pageGaps(): string[] {
    const opened = this.sightings.flatMap(({ pages }) => pages);
    return readdirSync("pages")
      .filter((file) => file.endsWith(".html") && !opened.some((address) => address.endsWith(`/pages/${file}`)))
      .map((file) => `No journey opens pages/${file}.`);
  }

  private screenGaps(): string[] {
    // A journey needn't have met each registry, hence the empty list.
    const visits = (registry: Registry) => this.sightings.flatMap(({ registries }) => registries[registry] ?? []);
    const gaps: string[] = [];
    // Holds what the registries offer, while drawn holds what was opened. Both use the same
    // labels, or they couldn't be compared.
    const screens = new Set<string>();
    const drawn = new Set<string>();
    for (const registry of ["shipped", "generic", "peersync"] as const) {
      // The screens are known only from visits. A registry that nobody visited would add none and
      // so seem complete, which is why it counts as a gap itself.
      if (!visits(registry).length) gaps.push(`No journey opens a screen of the ${registry} registry.`);
      // If the generic registry has a loader for CreateTask that the shipped one lacks, the label
      // is "generic CreateTask"; with the same loader in both it is "CreateTask", and opening it
      // in either is enough.
      for (const visit of visits(registry)) {
        // A screen that the shipped edition has too is one screen.
        const label = (name: string) =>
          visit.loaders[name] === visits("shipped")[0]?.loaders[name] ? name : `${registry} ${name}`;
        for (const name of Object.keys(visit.loaders)) screens.add(label(name));
        for (const name of visit.drawn) drawn.add(label(name));
      }
    }
    for (const screen of screens) {
      if (!drawn.has(screen) && !WITHOUT_ROAD[screen]) gaps.push(`No journey opens the screen ${screen}.`);
    }
    for (const [screen, file] of Object.entries(WITHOUT_ROAD)) {
      // An excuse lapses when a journey does draw the screen, or when no registry has it any more.
      if (drawn.has(screen) || !screens.has(screen)) gaps.push(`${screen} no longer belongs to those without a road.`);
      // The unit test knows the screen without its edition: for "generic CreateTask" the file must
      // contain the call open with "CreateTask".
      if (!readFileSync(file, "utf8").includes(`open("${screen.split(" ").at(-1)}"`))
        gaps.push(`${file} doesn't open the screen ${screen}.`);
    }
    return gaps;
  }
}
