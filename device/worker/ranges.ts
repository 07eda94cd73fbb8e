/** A file, or the part of it that a player asks for. */
export async function withRange(request: Request, found: Response): Promise<Response> {
  // A header that doesn't fit, such as a list of several ranges, gets the whole file, as no header
  // does.
  const range = /^bytes=(\d*)-(\d*)$/.exec(request.headers.get("range") ?? "");
  if (!range) return found;

  const file = await found.blob();
  const [, first, last] = range;
  // Without a first number, the last one counts from the end: "bytes=-500" of 2000 bytes gives
  // 1500 to 1999.
  const start = first ? Number(first) : Math.max(0, file.size - Number(last));
  const end = first && last ? Math.min(Number(last), file.size - 1) : file.size - 1;
  if (start > end) return new Response("", { status: 416, headers: { "content-range": `bytes */${file.size}` } });
  const headers = {
    "accept-ranges": "bytes",
    "content-range": `bytes ${start}-${end}/${file.size}`,
    "content-length": String(end - start + 1),
    "content-type": found.headers.get("content-type") ?? "",
  };
  // `slice` leaves its end out, while `end` is the last byte sent.
  return new Response(file.slice(start, end + 1), { status: 206, headers });
}
