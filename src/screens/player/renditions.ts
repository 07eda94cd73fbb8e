/** The renditions that have an address. */
export function offeredRenditions(addresses: Record<string, string>): Record<string, string> {
  return Object.fromEntries(Object.entries(addresses).filter(([, address]) => address));
}

/** The rendition chosen last, in any video; one that this video lacks gives way to its best, or else to its first. */
export function startRendition(addresses: Record<string, string>, chosen: string): string {
  const wanted = [chosen || "240", "720"].find((rendition) => rendition in addresses);
  return wanted ?? Object.keys(addresses)[0] ?? "";
}
