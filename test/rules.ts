import { onTestFinished } from "vitest";

/** Until the test ends, one of the edition's tables holds these values. */
export function setRules<Table extends object>(table: Table, values: Partial<Table>): void {
  const before = { ...table };
  Object.assign(table, values);
  onTestFinished(() => {
    for (const name of Object.keys(values)) Reflect.deleteProperty(table, name);
    Object.assign(table, before);
  });
}
