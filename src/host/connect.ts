/**
 * Gives the page its phone: the host objects that a phone app has put on the global object, or those of the page
 * around this one. Every page imports this module first, since constants are read from the phone while modules load.
 * A frame for other people's pages (one with a sandbox) may have led itself here, and gets none.
 */
const HOST_NAMES = ["Platform", "Client", "getAndroidVersion"] as const;

const isForeign = window.frameElement?.hasAttribute("sandbox");

for (const name of HOST_NAMES) {
  if (!(name in globalThis) && window.parent !== window && !isForeign) {
    Object.defineProperty(globalThis, name, { value: Reflect.get(window.parent, name), configurable: true });
  }
}
