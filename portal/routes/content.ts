import type { PortalReply } from "../../src/host/exchange";
import { type RecordType, videoIndex } from "../catalog";
import { changesFor } from "../changes";
import { json, type Routes, type SignedInCall, status } from "../route";

/** The content tree, list by list and record by record. Everybody sees the content of their own groups. */
export const contentRoutes: Routes = {
  "/api/getalllanguages": ({ portal }) => json(portal.school.languages),
  "/api/getallskills": getAllSkills,
  "/api/getsubskillsforskill": getSubskills,
  "/api/getmodulesforsubskill": below("subskill", "module"),
  "/api/getworkoutsformodule": below("module", "workout"),
  "/api/getsupportdocs": below("module", "supportdocs"),
  "/api/getbooksofsubskill": below("subskill", "book"),
  "/api/getactivityofsubskill": below("subskill", "activity"),
  "/api/getvideoindex": ({ portal, query }) => json(videoIndex(portal.catalog.workout(query("nid"))) ?? { nid: null }),
  "/api/getskillfromid": one("skill"),
  "/api/getsubskillfromid": one("subskill"),
  "/api/getmodulefromid": one("module"),
  "/api/getworkoutfromid": one("workout", "supportdocs", "book"),
  "/api/getactivityfromid": one("activity"),
  "/api/getcontentfromid": one("workout"),
  "/api/getfolderfromid": ({ portal, query }) => json(portal.school.folders.filter(({ nid }) => nid === query("nid"))),
  "/api/getfaqfromid": ({ portal, query }) => json(portal.school.faq.filter(({ nid }) => nid === query("nid"))),
  // A poll for one group hears of all the user's groups: the app ends the other polls when it has applied the reply.
  "/api/getobjectsmodified": ({ portal, account, query }) =>
    json(changesFor(portal, account, Number(query("timestamp")))),
  "/api/getall/batchschedules": getProgrammeSchedule,
  "/api/getclippingbreaks": getBreaks,
  "/api/videoview/count": countViews,
};

/** `groups` names one group by its title; without it all of the user's groups count. */
function askedGroups({ portal, account, query }: SignedInCall): string[] {
  const title = query("groups");
  return portal.school.groups
    .filter(({ nid, title: own }) => account.groups.includes(nid) && (!title || title === own))
    .map(({ nid }) => nid);
}

function getAllSkills(call: SignedInCall): PortalReply {
  const { catalog } = call.portal;
  return json(catalog.records("skill", [...new Set(askedGroups(call).flatMap((group) => catalog.skillsOf(group)))]));
}

/** `nid` is the skill's `tid`. */
function getSubskills(call: SignedInCall): PortalReply {
  const { school, catalog } = call.portal;
  const skill = school.skills.find(({ tid }) => tid === call.query("nid"));
  return json(catalog.records("subskill", catalog.subskillsOf(skill?.nid ?? "", askedGroups(call))));
}

function below(parent: "subskill" | "module", type: "module" | "workout" | "supportdocs" | "book" | "activity") {
  return (call: SignedInCall): PortalReply => {
    const { catalog } = call.portal;
    const nid = call.query("nid");
    return json(reaches(call, nid) ? catalog.records(type, catalog.children(parent, nid)[type]) : []);
  };
}

/** One record of the first type that has the id, as a list. */
function one(...types: RecordType[]) {
  return (call: SignedInCall): PortalReply => {
    const nid = call.query("nid");
    const record = types.map((type) => call.portal.catalog.record(type, nid)).find(Boolean);
    return json(record && (types[0] === "skill" || reaches(call, nid)) ? [record] : []);
  };
}

/** Whether a node hangs in one of the user's groups. */
export function reaches({ portal: { catalog }, account }: SignedInCall, nid: string): boolean {
  // The test of a series hangs in no sub-skill, and has groups of its own.
  return [...catalog.records("subskill", catalog.subskillsWith(nid)), ...catalog.records("activity", [nid])].some(
    ({ group }) => group.some((own) => account.groups.includes(own)),
  );
}

function getProgrammeSchedule({ portal, account, query }: SignedInCall): PortalReply {
  const path = account.learningPaths.find(({ program }) => program === query("program"));
  if (!path) return status(404);
  return json(portal.catalog.records("subskill", path.chapter_nid).map(({ title }) => ({ subskill: title })));
}

/** How often anybody has opened an item. */
function countViews({ portal, query }: SignedInCall): PortalReply {
  const views = portal.accounts.all.flatMap(({ viewHistory }) => viewHistory);
  return json(views.filter(({ resourceid }) => String(resourceid) === query("nid")).length);
}

/** The breaks of a video by their ids. */
function getBreaks({ portal, query }: SignedInCall): PortalReply {
  const nid = query("clip_id");
  const breaks = portal.catalog.workout(nid)?.breaks ?? [];
  return json(
    Object.fromEntries(breaks.map(({ question: _asked, ...entry }) => [entry.breakId, { clippingNid: nid, ...entry }])),
  );
}
