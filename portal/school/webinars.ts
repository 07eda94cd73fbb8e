import type { Day } from "./contests";

export interface Webinar {
  nid: string;
  title: string;
  /** Unix seconds. */
  start: number;
  /** Who created it, and the trainers to whom the administrator has given it; none means any trainer. */
  uid: string;
  owners: string[];
  status: "scheduled" | "started" | "completed";
  /** The users who have joined. */
  attendance: string[];
}

export const ADMIN = "189";
const ANNA = "9003";

export function webinars(day: Day): Webinar[] {
  const fullHour = (days: number): number => Math.ceil(day(days) / 3600) * 3600;
  const webinar = (nid: string, title: string, days: number, uid: string, owners: string[] = []): Webinar => ({
    nid,
    title,
    start: fullHour(days),
    uid,
    owners,
    status: days < 0 ? "completed" : "scheduled",
    attendance: [],
  });
  return [
    webinar("200501", "Angles all around us", 0, ANNA),
    webinar("200502", "Kitchen experiments with water", 3, ADMIN),
    webinar("200503", "Getting ready for the Olympiad", 8, ADMIN, ["200904"]),
    webinar("200504", "Fractions without fear", -5, ADMIN, [ANNA]),
  ];
}
