/**
 * Picks the content type for a file from the ending of its name, with a plain table lookup and a
 * generic binary type for endings that the table lacks.
 */
const MEDIA_TYPES: Record<string, string> = {
  html: "text/html; charset=utf-8",
  htm: "text/html; charset=utf-8",
  js: "text/javascript; charset=utf-8",
  css: "text/css; charset=utf-8",
  txt: "text/plain; charset=utf-8",
  svg: "image/svg+xml",
  png: "image/png",
  jpg: "image/jpeg",
  gif: "image/gif",
  woff2: "font/woff2",
  wasm: "application/wasm",
  mp4: "video/mp4",
  wav: "audio/wav",
  m3u8: "application/vnd.apple.mpegurl",
  mpegts: "video/mp2t",
  srt: "application/x-subrip; charset=utf-8",
  pdf: "application/pdf",
  page: "text/plain; charset=utf-8",
  xml: "text/xml; charset=utf-8",
  docx: "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
  zip: "application/zip",
};

/** Media type of a file by its name. */
export function mediaType(name: string): string {
  // Without a dot, lastIndexOf gives -1 and the slice starts at 0, so a bare "html" works like
  // "index.html". Case counts: "PNG" gets the fallback.
  return MEDIA_TYPES[name.slice(name.lastIndexOf(".") + 1)] ?? "application/octet-stream";
}
