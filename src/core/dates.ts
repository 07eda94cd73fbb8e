const DATE = new Intl.DateTimeFormat("en-GB", { day: "numeric", month: "long", year: "numeric" });

/** The day of a time in Unix seconds, such as "5 March 2024". */
export function getFormattedDate(seconds: number): string {
  return DATE.format(seconds * 1000);
}

/** Such as "Tue Mar 05 2024 09:05:07 PM", of a time in Unix seconds. */
export function getFormattedDateWithTime(timestamp: number | string): string {
  const date = new Date(Number.parseInt(String(timestamp), 10) * 1000);
  return `${date.toDateString()} ${halfDayTime(date, date.getSeconds())}`;
}

/** Such as "05 Mar 09:05 PM", of a time in Unix seconds; "" without one. */
export function getFormattedDateWithTimeForEvents(timestamp: number | string | undefined): string {
  if (!timestamp) return "";
  const date = new Date(Number.parseInt(String(timestamp), 10) * 1000);
  const [, month, day] = date.toDateString().split(" ");
  return `${day} ${month} ${halfDayTime(date)}`;
}

/** Midnight reads "00", noon "12". */
function halfDayTime(date: Date, ...seconds: number[]): string {
  const hours = date.getHours();
  const parts = [hours > 12 ? hours - 12 : hours, date.getMinutes(), ...seconds];
  return `${parts.map(numberformatter).join(":")} ${hours < 12 ? "AM" : "PM"}`;
}

/** Such as "05-03-2024". */
export function getDateFormated(time: number | string): string {
  const date = new Date(time);
  return [date.getDate(), date.getMonth() + 1, date.getFullYear()].map(numberformatter).join("-");
}

/** Hours and minutes as they are: "9:5". */
export function getTime(time: number): string {
  const date = new Date(time);
  return `${date.getHours()}:${date.getMinutes()}`;
}

/** Days between the two in the calendar, whatever the time of day. */
export function dateDiffInDays(a: Date, b: Date): number {
  const day = (date: Date): number => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 86_400_000;
  return day(b) - day(a);
}

export function getMinutesBetweenDates(endTime: Date, startTime: Date): number {
  return Math.round((endTime.getTime() - startTime.getTime()) / 60_000);
}

/** "01:01:01"; the hours begin anew after 60. */
export function convertSecondsToHHMMSS(sec: number): string {
  return [Math.floor(sec / 3600) % 60, Math.floor(sec / 60) % 60, sec % 60].map(numberformatter).join(":");
}

/** At least two digits. */
export function numberformatter(n: number): string {
  return n > 9 ? `${n}` : `0${n}`;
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
    .map(([value, unit]) => `${numberformatter(value)} ${unit}`)
    .join(" ");
}

/** Seconds as "02:05" or "01:00:00". */
export function getVideoDurationFromSeconds(resourceDuration: number | string | undefined): string {
  const total = Number.parseInt(String(resourceDuration), 10) || 0;
  const parts = [Math.floor(total / 60) % 60, total % 60];
  if (total >= 3600) parts.unshift(Math.floor(total / 3600));
  return parts.map(numberformatter).join(":");
}

/** Such as "00 : 04 : 59". */
export function counterText(seconds: number): string {
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].map(numberformatter).join(" : ");
}

/** Such as "Tue Mar 05 2024 14:30:00 PM", of a time in Unix seconds. */
export function fullTimeText(seconds: number | string = 0): string {
  const date = new Date(Number(seconds) * 1000);
  return `${date.toDateString()} ${date.toTimeString().slice(0, 8)} ${date.getHours() < 12 ? "AM" : "PM"}`;
}
