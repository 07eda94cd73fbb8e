import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { relatedRecords } from "../../core/store";
import { switches } from "../../edition/switches";
import type { SubscriptionQuery, SubscriptionRecord } from "../../host/contract";

/** The user's subscriptions, narrowed to a skill and a sub-skill where given; "" when there is none. */
export function getUserSubscriptions(uid: string, catid = "", courseid = ""): SubscriptionRecord[] | "" | undefined {
  return guarded("getUserSubscriptions", () => {
    const query: SubscriptionQuery = { uid };
    const given = [catid, courseid].some((id) => id !== "" && id !== "undefined");
    if (given && catid !== "" && switches.COURSE_SUBSCRIPTION === undefined) query.category_id = catid;
    if (given && courseid !== "") query.collection_id = courseid;
    const answer = Platform.getUserSubscription(JSON.stringify(query));
    return ["", "{}"].includes(answer) ? "" : readJson(answer);
  });
}

/** Ids of all sub-skills that the user's subscriptions open; "" without any subscription. */
export function getSubscribedCoursesForUser(uid: string): string[] | "" | undefined {
  return guarded("getSubscribedCoursesForUser", () => {
    const subscriptions = getUserSubscriptions(uid);
    if (!subscriptions) return "";
    const courses = subscriptions.flatMap(({ collection_id, group_id, category_id }) => {
      if (collection_id) return collection_id;
      if (group_id) return subskillsUnder("group", group_id);
      return category_id ? subskillsUnder("skill", category_id) : [];
    });
    return [...new Set(courses)];
  });
}

function subskillsUnder(type: string, id: string): string[] {
  return relatedRecords(type, id, "subskill").subskill.map(({ nid }) => nid);
}
