/*
 * Lists the webinars, tells the status of one, and lets its owner start or end it and users mark
 * their attendance. The routes for a single webinar go through `aboutOne`, which finds it by the
 * `nid` of the query or answers 404. The handlers change the found object in place, so later calls
 * see the new state through `portal.kept`.
 */
import type { PortalReply } from "../../src/host/exchange";
import type { Account } from "../accounts";
import { pageOf } from "../posts";
import { isTeacher } from "../reviews";
import { json, type Portal, type Routes, type SignedInCall, status } from "../route";
import { ADMIN, type Webinar } from "../school/webinars";

export const webinarRoutes: Routes = {
  "/api/getallwebinar": listWebinars,
  "/api/getwebinarstatus": aboutOne(({ status }) => json({ status })),
  "/api/update/webinarstatus": aboutOne((webinar, { account, body }) => {
    if (!isOwner(account, webinar)) return status(401);
    // A webinar cannot be set back to "scheduled"; that answers 400.
    if (body.status !== "started" && body.status !== "completed") return status(400);
    webinar.status = body.status;
    return json([true]);
  }),
  "/api/update/webinarattendance": aboutOne((webinar, { account }) => {
    if (webinar.status !== "started") return status(409);
    // A second call adds no second mark, yet succeeds as well.
    if (!webinar.attendance.includes(account.uid)) webinar.attendance.push(account.uid);
    return json([true]);
  }),
};

function webinars(portal: Portal): Webinar[] {
  return portal.kept("webinars", () => portal.school.webinars);
}

function aboutOne(answer: (webinar: Webinar, call: SignedInCall) => PortalReply): Routes[string] {
  return (call) => {
    const webinar = webinars(call.portal).find(({ nid }) => nid === call.query("nid"));
    return webinar ? answer(webinar, call) : status(404);
  };
}

function isOwner(account: Account, { uid, owners }: Webinar): boolean {
  // A webinar of `ADMIN` belongs to the teachers in `owners`, or to any teacher if that list is
  // empty.
  const isGiven = uid === ADMIN && (owners.length === 0 || owners.includes(account.uid));
  return isTeacher(account) && (uid === account.uid || isGiven);
}

/**
 * The place in this list is the rank for sorting.
 */
const ORDER: Webinar["status"][] = ["started", "scheduled", "completed"];

/** What runs comes first, then what is next. Only its owner learns who has attended a webinar. */
function listWebinars(call: SignedInCall): PortalReply {
  // `toSorted` leaves the kept list in its order. Equal ranks give 0, so the earlier start
  // decides.
  const sorted = webinars(call.portal).toSorted(
    (a, b) => ORDER.indexOf(a.status) - ORDER.indexOf(b.status) || a.start - b.start,
  );
  // Others get a copy, so hiding the attendance does not wipe it from the kept webinar.
  const deliver = (webinar: Webinar) =>
    isOwner(call.account, webinar) ? webinar : { ...webinar, attendance: undefined };
  return json({ webinar: pageOf(sorted, call, call.query("limit"), deliver) });
}
