import { CONTROLLER } from "../../core/controller";
import type { GroupRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { switches } from "../../edition/switches";
import { OBJECT_GROUP } from "../../edition/words";
import type { TestCollectionRecord } from "../../services/quiz/series-records";
import { firstTwoWords } from "../../shell/groups";

/** A group whose `title` is cut to two words; `groupname` is the whole. */
type GroupInfo = GroupRecord & { groupname: string; grouptitle: string };

/** The groups that the phone has a record of. */
export function getGroupInfo(user_groups: string[]): GroupInfo[] {
  return user_groups.flatMap((nid) => {
    const group = storedRecord(OBJECT_GROUP, nid);
    if (!group) return [];
    const title = firstTwoWords(group.title);
    return { ...group, groupname: group.title, title, grouptitle: title.toUpperCase() };
  });
}

/** The groups that the chosen class stands for; all of the user's without a choice. */
export function getChoosenGroups(): string[] {
  return CONTROLLER.getVariable("chosenClass")?.split(",").filter(Boolean) ?? state.OBJECT_USER_GROUPS;
}

/** The heading and the collections under it. Samples show only to those who have none of their own. */
export function listed(collections: TestCollectionRecord[]): { heading: string; rows: TestCollectionRecord[] } {
  if (switches.GROUP_TC_BY_SUBSCRIPTION !== "true") return { heading: "All Tests", rows: collections };
  const marked = (mark: number) => collections.filter(({ subscription }) => Number(subscription) === mark);
  return marked(1).length ? { heading: "My Tests", rows: marked(1) } : { heading: "Sample Tests", rows: marked(0) };
}

interface CollectionList {
  tests: TestCollectionRecord[];
  test_collection: TestCollectionRecord[];
  groups: GroupInfo[];
}

const COMBINED = "Main & Adv";

/** For editions that filter by product: users of the combined product get only its collections. */
export function getSubscribedTestCollections(context: CollectionList): CollectionList {
  const { tests, groups } = context;
  if (!groups.length) return context;
  const product = tests.find((test) => test.product)?.product;
  const isCombined = product
    ? product.includes(COMBINED)
    : groups.some(({ groupname }) => groupname.includes(COMBINED));
  if (!isCombined) context.test_collection = tests;
  else if (groups.some(({ nid }) => nid === CONTROLLER.getVariable("activegroupid")))
    context.test_collection.push(...tests.filter(({ title }) => title.includes(COMBINED)));
  return context;
}
