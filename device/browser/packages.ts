import { HATCH } from "../worker/marks";

/**
 * Serves downloaded packages on their own origin, where they reach neither the host objects nor anything stored. The
 * worker there asks for each file through a hidden frame.
 */
export function servePackages(origin: string, read: (path: string) => Promise<Blob | undefined>): void {
  const frame = Object.assign(document.createElement("iframe"), { id: "hatch", hidden: true, src: origin + HATCH });
  window.addEventListener("message", async ({ source, data, ports: [answer] }) => {
    if (source !== frame.contentWindow) return;
    if (answer) answer.postMessage(await read(String(data)));
    else frame.classList.add("ready");
  });
  // Its first load needs a network.
  window.addEventListener("online", () => {
    if (!frame.classList.contains("ready")) document.body.append(frame);
  });
  document.body.append(frame);
}
