const DAY = new Intl.DateTimeFormat("en-GB", { day: "numeric", month: "long", year: "numeric" });

/** The day of a time in Unix seconds, such as "5 March 2024". */
export function getFormattedDate(seconds: number): string {
  return DAY.format(seconds * 1000);
}

/** A duration in seconds, such as "01 hr 05 sec": hours and minutes only when there are any. */
export function convertToMinutes(duration: number | string): string {
  const total = Math.max(0, Math.floor(Number(duration))) || 0;
  const parts = [
    [Math.floor(total / 3600), "hr"],
    [Math.floor(total / 60) % 60, "min"],
    [total % 60, "sec"],
  ] as const;
  return parts
    .filter(([value, unit]) => value > 0 || unit === "sec")
    .map(([value, unit]) => `${String(value).padStart(2, "0")} ${unit}`)
    .join(" ");
}
