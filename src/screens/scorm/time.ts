// The two versions' ways to write a length of time, and time stamps. Everything is kept as seconds.

const MINUTE = 60;
const HOUR = 3600;
const DAY = 86_400;
/** 30.4375 days: the mean of four years. */
const MONTH = 2_629_800;
const YEAR = 365 * DAY;

const TIMEINTERVAL = /^P(?:(\d+)Y)?(?:(\d+)M)?(?:(\d+)D)?(?:T(?:(\d+)H)?(?:(\d+)M)?(?:(\d+(?:\.\d{1,2})?)S)?)?$/;
const UNITS = [YEAR, MONTH, DAY, HOUR, MINUTE, 1];

/** "PT1H2M5S" is 3725; a text of another form is 0. */
export function _timeinterval_to_seconds(text: string): number {
  const amounts = TIMEINTERVAL.exec(text)?.slice(1) ?? [];
  return amounts.reduce((sum, amount, at) => sum + Math.round(Number(amount ?? 0)) * UNITS[at], 0);
}

export function _seconds_to_timeinterval(seconds: number): string {
  const parts = inUnits(seconds, UNITS).map((amount, at) => (amount > 0 ? amount + "YMDHMS"[at] : ""));
  const time = parts.slice(3).join("");
  return `P${parts.slice(0, 3).join("")}${time && `T${time}`}`;
}

/** "01:02:05" is 3725; the first number is always hours. */
export function _cmitimespan_to_seconds(text: string): number {
  const [hours = "", minutes = "", seconds = ""] = text.split(":");
  const parts = [
    Number.parseInt(hours, 10) * HOUR,
    Number.parseInt(minutes, 10) * MINUTE,
    Math.round(Number.parseFloat(seconds)),
  ];
  return parts.reduce((sum, part) => (part > 0 ? sum + part : sum), 0);
}

export function _seconds_to_cmitimespan(seconds: number): string {
  return twoDigitsEach(inUnits(seconds, [HOUR, MINUTE, 1]), ":");
}

/** Local time: "1970-01-01T05:30:00". */
export function _timestamp_to_date(seconds: number): string {
  const date = new Date(seconds * 1000);
  return `${twoDigitsEach([date.getFullYear(), date.getMonth() + 1, date.getDate()], "-")}T${_timestamp_to_time(seconds)}`;
}

export function _timestamp_to_time(seconds: number): string {
  const date = new Date(seconds * 1000);
  return twoDigitsEach([date.getHours(), date.getMinutes(), date.getSeconds()], ":");
}

export function twoDigitsEach(numbers: number[], joint: string): string {
  return numbers.map((number) => String(number).padStart(2, "0")).join(joint);
}

/** How many of each unit, the largest first. Only what is left for the seconds is rounded. */
function inUnits(seconds: number, units: number[]): number[] {
  let rest = seconds;
  return units.map((unit) => {
    const amount = unit === 1 ? Math.round(rest) : Math.floor(rest / unit);
    rest -= amount * unit;
    return amount;
  });
}
