import { randomInt } from "node:crypto";
import type { PortalReply } from "../../src/host/exchange";
import { type Account, award, isPassword } from "../accounts";
import { figure } from "../attempts";
import { once } from "../once";
import { isTeacher, isTeachersId } from "../reviews";
import { json, type Routes, type SignedInCall, status } from "../route";

/** What a teacher and the parents do on the student's phone, within the student's session. */
export const reviewRoutes: Routes = {
  "/api/2.0/user/passcode/generate": generatePasscode,
  "/api/2.0/user/passcode/verify": verifyPasscode,
  "/api/markuserattendance": markAttendance,
  "/api/changeuserlevel": changeLevel,
  "/api/get/userremarks": getRemarks,
  "/api/set/userremarks": once(setRemark),
  "/api/getuserpointsbyid": ({ account, query }) => json({ bonus_points: account.bonusPoints[query("nid")] ?? 0 }),
  "/api/adduserpoints": addParentPoints,
  "/api/getparentfeedback": ({ account, query }) => status(account.feedback.includes(query("nid")) ? 200 : 204),
  "/api/setparentfeedback": setFeedback,
  "/api/get/lastcompletedsubskill": getLastCompleted,
};

const PASSCODE_LIFE = 8 * 3_600_000;

function generatePasscode({ portal, body }: SignedInCall): PortalReply {
  const teacher = portal.accounts.find(body.email);
  if (!teacher || !isTeacher(teacher)) return status(404);
  if (!isPassword(teacher, body.password)) return status(401);
  const code = String(randomInt(100_000, 1_000_000));
  teacher.passcode = { code, expires: portal.now() + PASSCODE_LIFE };
  return json({ passcode: code, username: teacher.username });
}

function verifyPasscode({ portal, body }: SignedInCall): PortalReply {
  const teacher = portal.accounts.all.find(({ passcode }) => passcode?.code === body.passcode);
  if (!teacher?.passcode) return status(401);
  if (teacher.passcode.expires < portal.now()) return status(410);
  return json([{ passcode: teacher.passcode.code, email: teacher.email }]);
}

/** Once a day for each batch. */
function markAttendance({ account, body }: SignedInCall): PortalReply {
  return enter(account.attendance, `${body.groups} ${Math.floor(Number(body.timestamp) / 86_400)}`, 409);
}

function enter(done: string[], entry: string, refusal: number): PortalReply {
  if (done.includes(entry)) return status(refusal);
  done.push(entry);
  return json([true]);
}

/** Registers the wish to go on with the next sub-skill of the path, or with the one before; there must be one. */
function changeLevel({ account, body }: SignedInCall): PortalReply {
  const path = account.learningPaths.find(({ lp_id }) => lp_id === body.lp_id);
  const at = path?.chapter_nid.indexOf(String(body.nid)) ?? -1;
  if (!path || at < 0) return status(404);
  if (at === (body.action === "up" ? path.chapter_nid.length - 1 : 0)) return status(401);
  return enter(account.levelRequests, String(body.nid), 405);
}

/** Remarks under a tag, the latest first. */
function getRemarks({ account, body }: SignedInCall): PortalReply {
  const remarks = account.remarks[String(body.tags)] ?? [];
  return json({ total_items: remarks.length, ...remarks });
}

/** The session is the student's, so a remark must name the teacher who makes it. */
function setRemark({ portal, account, body }: SignedInCall): PortalReply {
  if (!isTeachersId(portal, body.reviewer_uid)) return status(401);
  const tag = String(body.tags);
  // The app puts a backslash before each quote.
  const text = unescape(String(body.remark)).replaceAll('\\"', '"');
  const remark = { remark: text, reviewer_uid: String(body.reviewer_uid) };
  account.remarks[tag] = [remark, ...(account.remarks[tag] ?? [])];
  return json([true]);
}

/** Whoever got no reply sends the same again. The app offers it once for a sub-skill. */
function addParentPoints({ account, body }: SignedInCall): PortalReply {
  const nid = String(body.resource);
  return account.bonusPoints[nid] ? json([true]) : addPoints(account, nid, Number(body.points));
}

function addPoints(account: Account, subskill: string, points: number): PortalReply {
  if (points < 0 || figure(points) !== points) return status(400);
  account.bonusPoints[subskill] = (account.bonusPoints[subskill] ?? 0) + points;
  award(account, points);
  return json([true]);
}

function setFeedback({ account, body }: SignedInCall): PortalReply {
  const nid = String(body.subskill_nid);
  if (account.feedback.includes(nid)) return json([true]);
  const reply = addPoints(account, nid, Number(body.points));
  if (reply.status === 200) account.feedback.push(nid);
  return reply;
}

/** The last sub-skill of the programme whose workouts are all completed. */
function getLastCompleted({ portal: { catalog }, account, query }: SignedInCall): PortalReply {
  const completed = new Set(
    account.viewHistory.filter((view) => view.status === "completed").map(({ resourceid }) => String(resourceid)),
  );
  const path = account.learningPaths.find(({ program, title }) => [program, title].includes(query("program")));
  const nid = path?.chapter_nid.findLast((subskill) => {
    const { module } = catalog.children("subskill", subskill);
    const workouts = module.flatMap((id) => catalog.children("module", id).workout);
    return workouts.length > 0 && workouts.every((workout) => completed.has(workout));
  });
  return nid ? json({ nid }) : status(204);
}
