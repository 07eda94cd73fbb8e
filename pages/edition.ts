import { isGeneric } from "../src/edition/edition";

/** Runs once the edition that the phone has chosen is in place. */
export function whenReady(run: () => void): void {
  if (!isGeneric()) run();
  else void import("../src/registry/generic").then(({ loadGenericEdition }) => loadGenericEdition()).then(run);
}
