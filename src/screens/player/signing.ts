interface StreamRequest {
  url: string;
  headers: Record<string, string>;
}

/** Every request of a stream passes here: the portal gives playlists and segments only to requests that are signed. */
export function signStreamRequest({ url, headers }: StreamRequest): StreamRequest {
  const address = url.includes("getplaylistm3u8") ? `${url}&signtype=2` : url;
  if (!url.includes("gettsm3u8")) return { url: address, headers };
  const seconds = Math.round(Date.now() / 1000);
  const path = address.replace(/^.*\/\/[^/]+/, "");
  const digest = Platform.getMD5String(encodeURIComponent(path) + seconds);
  return { url: address, headers: { ...headers, "corvath-auth": `${seconds}-${digest}` } };
}
