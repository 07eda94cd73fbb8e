/** Lets the student enlarge the page: documents and packages. */
export function enableZoom(): void {
  setZoom(true, "width=device-width, user-scalable=yes");
}

export function disableZoom(): void {
  setZoom(false, "width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no");
}

function setZoom(on: boolean, viewport: string): void {
  Platform.enableZoom(on);
  document.querySelector("meta[name=viewport]")?.setAttribute("content", viewport);
}
