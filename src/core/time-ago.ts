const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
const WEEK = 7 * DAY;
const MONTH = 4 * WEEK;
const YEAR = 12 * MONTH;
const CENTURY = 100 * YEAR;

/** Up to so many seconds: a text for the past and one for the future, or a unit and its seconds. */
const DISTANCES: [number, string, string | number][] = [
  [MINUTE, "seconds", 1],
  [2 * MINUTE, "1 minute ago", "1 minute from now"],
  [HOUR, "minutes", MINUTE],
  [2 * HOUR, "1 hour ago", "1 hour from now"],
  [DAY, "hours", HOUR],
  [2 * DAY, "Yesterday", "Tomorrow"],
  [WEEK, "days", DAY],
  [2 * WEEK, "1 week ago", "Next week"],
  [MONTH, "weeks", WEEK],
  [2 * MONTH, "1 month ago", "Next month"],
  [YEAR, "months", MONTH],
  [2 * YEAR, "1 year ago", "Next year"],
  [CENTURY, "years", YEAR],
  [2 * CENTURY, "1 century ago", "Next century"],
  [20 * CENTURY, "centuries", CENTURY],
];

/** How long ago, or from now, a time is. One out of all bounds, or no time at all, comes back as milliseconds. */
export function time_ago(time: number | string | Date): string | number {
  const at = new Date(time).getTime();
  const seconds = (Date.now() - at) / 1000;
  if (seconds === 0) return "Just now";
  const distance = Math.abs(seconds);
  const [, text, other] = DISTANCES.find(([bound]) => distance < bound) ?? [];
  if (text === undefined || other === undefined) return at;
  if (typeof other === "string") return seconds > 0 ? text : other;
  return `${Math.floor(distance / other)} ${text} ${seconds > 0 ? "ago" : "from now"}`;
}
