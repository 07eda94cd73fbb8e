/*
 * Counts a student's attendance marks per group and month as data for a bar chart. Marks from the
 * school and from the account are brought into one form first. Labels and counts are both mapped
 * from `months`, so their positions match.
 */
import type { PortalReply } from "../../src/host/exchange";
import { json, type Routes, type SignedInCall } from "../route";

export const attendanceRoutes: Routes = { "/api/executereport": executeReport };

const ATTENDANCE_REPORT = "330009";
const MONTHS = 4;

/** On how many days the student was in each of his classes, month by month. */
function executeReport({ portal, account, query }: SignedInCall): PortalReply {
  if (query("reportid") !== ATTENDANCE_REPORT) return json({ error: "There is no such report." });
  // The account keeps a mark as group and day number: "7 20000" becomes group "7" at second
  // 1728000000.
  const marks = [
    ...portal.school.attendance.filter(({ uid }) => uid === account.uid),
    ...account.attendance.map((mark) => mark.split(" ")).map(([group, day]) => ({ group, time: Number(day) * 86_400 })),
  ];
  if (marks.length === 0) return json({ error: "No attendance was marked." });

  const now = new Date(portal.now());
  // `Date.UTC` carries negative months into the year before: February gives November, December,
  // January, February.
  const months = Array.from({ length: MONTHS }, (_, at) =>
    Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - (MONTHS - 1) + at),
  );
  // A mark older than the first month finds none and isn't counted.
  const monthOf = (seconds: number) => months.findLast((first) => first <= seconds * 1000);
  const datasets = portal.school.groups
    .filter(({ nid }) => marks.some(({ group }) => group === nid))
    .map(({ nid, title }) => ({
      label: title,
      data: months.map((month) => marks.filter(({ group, time }) => group === nid && monthOf(time) === month).length),
    }));
  // The months start at midnight UTC; a zone west of it would name the month before.
  const labels = months.map((month) =>
    new Date(month).toLocaleDateString("en-US", { month: "short", timeZone: "UTC" }),
  );
  return json({ error: "", type: "bar_2d", data: { labels, datasets } });
}
