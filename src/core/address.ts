/** The decoded value of a key in an address's query; "" when it is empty, null when the key isn't there. */
export function getUrlVars(url: string, name: string): string | null {
  const query = url.split("#", 1)[0]?.split("?").slice(1).join("&") ?? "";
  const pair = query.split("&").find((text) => text.startsWith(`${name}=`));
  if (pair === undefined) return null;
  const value = pair.slice(name.length + 1);
  try {
    return decodeURIComponent(value);
  } catch {
    return value;
  }
}

/** An address with values in its query, or as it is without any. */
export function withQuery(address: string, values: Record<string, string | number>): string {
  const pairs = Object.entries(values).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
  return pairs.length ? `${address}?${pairs.join("&")}` : address;
}
