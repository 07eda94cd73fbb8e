import { HATCH } from "../worker/marks";

/** Key of the mark that the packages' origin is still to be cleared. */
const STALE = "packages to clear";

let openHatch: (() => void) | undefined;

/**
 * Serves downloaded packages on their own origin, where they reach neither the host objects nor anything stored. The
 * worker there asks for each file through a hidden frame.
 */
export function servePackages(origin: string, read: (path: string) => Promise<Blob | undefined>): void {
  let frame: HTMLIFrameElement | undefined;
  // Packages find other frames by their number in `top`, and those of a shadow tree have none.
  const place = document.body.appendChild(document.createElement("div")).attachShadow({ mode: "open" });
  openHatch = () => {
    frame?.remove();
    const order = localStorage.getItem(STALE) === null ? "" : "#clear";
    const src = `${origin}${HATCH}?phone=${window.location.origin}${order}`;
    frame = Object.assign(document.createElement("iframe"), { id: "hatch", hidden: true, src });
    place.append(frame);
  };
  window.addEventListener("message", async ({ source, data, ports: [answer] }) => {
    if (!frame || source !== frame.contentWindow) return;
    if (answer) answer.postMessage(await read(String(data)));
    else {
      localStorage.removeItem(STALE);
      frame.classList.add("ready");
    }
  });
  // Its first load needs a network.
  window.addEventListener("online", () => {
    if (!frame?.classList.contains("ready")) openHatch?.();
  });
  openHatch();
}

/** Has the packages' origin forget what packages have stored there. */
export function clearPackages(): void {
  localStorage.setItem(STALE, "");
  openHatch?.();
}
