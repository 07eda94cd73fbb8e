/** What the browser can play, kept in cookies too, where the portal reads it. 1 is yes. */
export const capabilities = { HTML5ENABLED: 0, FLASHENABLED: 0 };

const DAY = 86_400_000;

export const isAndroid = (): boolean => /android/i.test(navigator.userAgent);
export const isIpad = (): boolean => /ipad/i.test(navigator.userAgent);

export function getCookie(name: string): string | undefined {
  for (const cookie of document.cookie.split(";")) {
    const [key = "", ...value] = cookie.split("=");
    if (key.trim() === name) return unescape(value.join("="));
  }
  return undefined;
}

/** Values have the older encoding that the portal reads. A domain with a port would make browsers drop the cookie. */
export function setCookie(name: string, value: string, exdays?: number): void {
  const expiry = exdays === undefined ? "" : `; expires=${new Date(Date.now() + exdays * DAY).toUTCString()}`;
  // biome-ignore lint/suspicious/noDocumentCookie: the next line of a caller may read it.
  document.cookie = `${name}=${escape(value)};path=/;domain=${window.location.hostname}${expiry}`;
}

/** The plug-in's version as numbers between commas. */
function getFlashVersion(): string {
  const plugin = navigator.mimeTypes?.namedItem("application/x-shockwave-flash")?.enabledPlugin;
  return plugin?.description.match(/\d+/g)?.join(",") ?? "0,0,0";
}

/** Every browser that runs these pages plays videos by itself. */
export function setPlatformCookies(): void {
  const android = /Android\s+(\d+)/.exec(navigator.userAgent)?.[1];
  if (android) setCookie("android_version", android);
  capabilities.HTML5ENABLED = 1;
  setCookie("html5", "true");
  capabilities.FLASHENABLED = Number.parseInt(getFlashVersion(), 10) > 8 ? 1 : 0;
  setCookie("flash", String(capabilities.FLASHENABLED));
}

export function isOldAndroid(): boolean {
  return Number(getCookie("android_version")) < 4;
}

setPlatformCookies();
