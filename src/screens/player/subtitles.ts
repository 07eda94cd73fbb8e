/** One text of a subtitle file, with its seconds. */
export interface Subtitle {
  start: number;
  end: number;
  text: string;
}

const TIMES = /(\d+):(\d+):(\d+)[,.](\d+)\s*-->\s*(\d+):(\d+):(\d+)[,.](\d+)/;

/** Reads a file in the form ".srt". */
export function parseSubtitles(file: string): Subtitle[] {
  return file
    .replaceAll("\r", "")
    .split(/\n{2,}/)
    .flatMap((block) => {
      const found = TIMES.exec(block);
      if (!found) return [];
      const [h = 0, m = 0, s = 0, ms = 0, h2 = 0, m2 = 0, s2 = 0, ms2 = 0] = found.slice(1).map(Number);
      const text = block
        .slice(found.index + found[0].length)
        .replace(/<[^>]*>/g, "")
        .trim();
      return [{ start: h * 3600 + m * 60 + s + ms / 1000, end: h2 * 3600 + m2 * 60 + s2 + ms2 / 1000, text }];
    });
}
