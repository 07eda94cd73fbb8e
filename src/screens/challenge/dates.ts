import { getSyncedServerTime } from "../../core/clock";
import { dateDiffInDays, getDateFormated, numberformatter as pad } from "../../core/dates";

/** Such as "03:05 PM". */
export function clockText(date: Date): string {
  const hours = date.getHours();
  return `${pad(hours % 12 || 12)}:${pad(date.getMinutes())} ${hours < 12 ? "AM" : "PM"}`;
}

/** Such as "Fri 25-12-2026 03:05 PM", of a time in Unix seconds; "" without one. */
export function fullDate(seconds: unknown): string {
  if (!seconds) return "";
  const date = new Date(Number(seconds) * 1000);
  return `${date.toDateString().slice(0, 3)} ${getDateFormated(date.getTime())} ${clockText(date)}`;
}

/** Days in the calendar from today to a time in Unix seconds. */
function daysAhead(seconds: unknown): number {
  return dateDiffInDays(new Date(getSyncedServerTime()), new Date(Number(seconds) * 1000));
}

/** Of a time in Unix seconds, as the next two: it has passed. */
export function isGameCompleted(time: number): boolean {
  return time * 1000 < getSyncedServerTime();
}

/** It is today. */
export function isGameActive(time: number): boolean {
  return daysAhead(time) === 0;
}

/** It is on a later day. */
export function isGameUpcoming(time: number): boolean {
  return daysAhead(time) > 0;
}

/** As one says it: "Today at 3:05 PM", "Last Friday at 9:00 AM". Further away than a week, in full. */
export function calendarText(seconds: unknown): string {
  const days = daysAhead(seconds);
  if (!(Math.abs(days) < 7)) return fullDate(seconds);
  const date = new Date(Number(seconds) * 1000);
  const weekday = date.toLocaleDateString("en", { weekday: "long" });
  const day = ["Yesterday", "Today", "Tomorrow"][days + 1] ?? (days < 0 ? `Last ${weekday}` : weekday);
  return `${day} at ${clockText(date).replace(/^0/, "")}`;
}

/** The same day so many months away, or the last of that month when it is shorter. */
export function addMonths(date: Date, months: number): Date {
  const moved = new Date(date);
  moved.setMonth(date.getMonth() + months);
  if (moved.getDate() !== date.getDate()) moved.setDate(0);
  return moved;
}
