/** Puts functions on the global object, where the phone finds them by name. Nothing else becomes global. */
export function exposeToHost(functions: Record<string, (...args: never[]) => unknown>): void {
  Object.assign(globalThis, functions);
}
