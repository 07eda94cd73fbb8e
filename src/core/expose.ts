import type { HostCallbacks } from "../host/callbacks";

/** Puts functions, or objects that hold them, on the global object, where the phone finds them by name. Nothing else becomes global. */
export function exposeToHost(functions: Partial<HostCallbacks> & Record<string, object>): void {
  Object.assign(globalThis, functions);
}
