import type { PortalReply } from "../../src/host/exchange";
import { type Account, md5 } from "../accounts";
import { type Call, json, type OpenRoutes, type Routes, type SignedInCall, status } from "../route";
import { AGE_GROUP } from "../school/intake";
import { reaches } from "./content";
import { isSubscribed } from "./files";
import { provenUser } from "./session";

/** Who a user is, which classes he is in, and what he could still subscribe to. */
export const openEnrolmentRoutes: OpenRoutes = {
  "/api/verify/user": withPassword(() => json([true])),
  "/api/retag/usergroups": withPassword(changeGroups),
  // The portal can't tell a password: it confirms the digest of one that it is shown.
  "/api/get/password": withPassword(({ body }) =>
    json([{ password: body.hash === true ? body.password : md5(String(body.password)) }]),
  ),
};

export const enrolmentRoutes: Routes = {
  "/api/change/class_stream": (call) => changeGroups(call, call.account),
  "/api/get/promo": getOffers,
};

function withPassword(answer: (call: Call, account: Account) => PortalReply): (call: Call) => PortalReply {
  return (call) => {
    const account = provenUser(call);
    return typeof account === "number" ? status(account) : answer(call, account);
  };
}

/** The school's groups among those that a request names in `groups`, by id or by title. */
export function wantedGroups({ portal, body }: Call): string[] {
  const wanted = String(body.groups ?? "")
    .split(",")
    .map((name) => (AGE_GROUP.title.test(name.trim()) ? AGE_GROUP.group : name.trim()));
  return portal.school.groups
    .filter(({ nid, title }) => wanted.includes(nid) || wanted.includes(title))
    .map(({ nid }) => nid);
}

/** Subscriptions belong to the class that they were bought for: whoever has one stays there. */
function changeGroups(call: Call, account: Account): PortalReply {
  const groups = wantedGroups(call);
  if (groups.length === 0) return status(400);
  if (account.subscriptions.length > 0) return status(401);
  account.groups = groups;
  return json([{ uid: account.uid, groups }]);
}

/** The sub-skills of the user's classes that he hasn't subscribed to. */
function getOffers(call: SignedInCall): PortalReply {
  const offered = call.portal.school.subskills.filter(({ nid }) => reaches(call, nid) && !isSubscribed(call, nid));
  return json(offered.map(({ nid, title, price }) => ({ nid, title, price })));
}
