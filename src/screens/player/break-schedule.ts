import type { BreakSchedule } from "../../core/records";

/** Gives the breaks at the end of a video their place, once its length in seconds is known. */
export function placeEndBreaks(schedule: BreakSchedule, length: number): BreakSchedule {
  const { "-1": atEnd, "-1000": alsoAtEnd, ...rest } = schedule;
  if (!atEnd && !alsoAtEnd) return schedule;
  const end = String(Math.floor(length) * 1000);
  return { ...rest, [end]: { ...rest[end], ...atEnd, ...alsoAtEnd } };
}

/**
 * Starts of the breaks to show at a position, earliest first: those passed since the last one shown that haven't ended.
 * All are milliseconds.
 */
export function dueBreaks(schedule: BreakSchedule, position: number, lastShown: number): number[] {
  return Object.entries(schedule)
    .filter(([, breaks]) => Object.values(breaks).some((end) => end === null || Number(end) > position))
    .map(([start]) => Number(start))
    .filter((start) => start >= 0 && start <= position && start > lastShown)
    .sort((a, b) => a - b);
}
