import type { ActivityRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { OBJECT_CHAPTER, OBJECT_COURSE, OBJECT_SUPPORT_DOCS, OBJECT_VIDEO } from "../../edition/words";
import type { ContentStatusCount } from "../../host/contract";
import { getResourcesForChapter } from "./modules";
import { getChaptersForCourse } from "./subskills";

/** A sub-skill of a programme's module, with its completion once it was asked for. */
interface ModuleSubskill {
  title: string;
  subskill_id: string;
  resourceCount?: number;
  completedResourceCount?: number;
  /** Whole per cent. */
  subskill_completion?: number;
}

/** "M1", "M2" … to their sub-skills, in the order in which the modules begin. */
type ModuleSubskillMap = Record<string, ModuleSubskill[]>;

interface ModuleCompletionSummary {
  module_completion: {
    module: string;
    subskill_list: ModuleSubskill[];
    /** Whole per cent. */
    completion_rate: number;
    subskills_per_module: number;
  }[];
  /** Sub-skills that are fully completed. */
  subskill_completion_count: number;
}

/**
 * Divides a learning path into modules. A "Pre-Assessment" opens the module whose number it carries, a
 * "Post-Assessment" closes the open one, and what follows without an assessment of its own opens the next.
 */
export function getModulewiseSubskills(subskill_nids: readonly string[]): ModuleSubskillMap {
  const modules: ModuleSubskillMap = {};
  let number = "0";
  let open: ModuleSubskill[] | undefined;
  for (const subskill_id of subskill_nids) {
    const title = storedRecord(OBJECT_COURSE, subskill_id)?.title;
    if (title === undefined) continue;
    const opens = title.includes("Pre-Assessment");
    if (opens || !open) {
      number = (opens && title.match(/\d+/)?.[0]) || String(Number(number) + 1);
      open = [{ title, subskill_id }];
      modules[`M${number}`] = open;
    } else {
      open.push({ title, subskill_id });
      if (title.includes("Post-Assessment")) open = undefined;
    }
  }
  return modules;
}

export function getModuleSubskills(subskill_nids: readonly string[], active_module: string): ModuleSubskillMap {
  const subskills = getModulewiseSubskills(subskill_nids)[active_module];
  return subskills ? { [active_module]: subskills } : {};
}

/** Completion of modules and their sub-skills. The map's entries get their counts too. */
export function getSubskillCompletion(modules: ModuleSubskillMap): ModuleCompletionSummary {
  let subskill_completion_count = 0;
  const module_completion = Object.entries(modules).map(([module, subskill_list]) => {
    let sum = 0;
    for (const subskill of subskill_list) {
      for (const { resourcecount, resourcecompletedcount } of counts([subskill.subskill_id])) {
        const complete = resourcecount === resourcecompletedcount;
        if (complete) subskill_completion_count++;
        subskill.resourceCount = resourcecount;
        subskill.completedResourceCount = resourcecompletedcount;
        subskill.subskill_completion = complete ? 100 : Math.floor((resourcecompletedcount * 100) / resourcecount);
        sum += subskill.subskill_completion;
      }
    }
    const subskills_per_module = subskill_list.length;
    return { module, subskill_list, completion_rate: Math.floor(sum / subskills_per_module), subskills_per_module };
  });
  return { module_completion, subskill_completion_count };
}

/** How many items each sub-skill has, and how many of them the user has completed. */
export function lp_subskill_completion(lp_subskills: readonly string[]): ContentStatusCount {
  const levels = `${OBJECT_CHAPTER},${OBJECT_VIDEO}`;
  return JSON.parse(
    Platform.getContentStatusCount(state.OBJECT_USER_ID, "", lp_subskills.join(), levels, OBJECT_SUPPORT_DOCS, "toc"),
  );
}

/** How many of the sub-skills are fully completed. */
export function getProgramCompletion(subskill_nids: readonly string[]): number {
  return counts(subskill_nids).filter(
    ({ resourcecount, resourcecompletedcount }) => resourcecount === resourcecompletedcount,
  ).length;
}

function counts(subskill_nids: readonly string[]): ContentStatusCount[string][] {
  return Object.entries(lp_subskill_completion(subskill_nids)).flatMap(([id, count]) =>
    /^\d+$/.test(id) ? count : [],
  );
}

/** The activities in the order of the sub-skill's workouts that open them; others are left out. */
export function ZolvaneOrderQuizListDashboard<Quiz extends ActivityRecord>(
  quizlist: readonly Quiz[],
  courseid: string,
): Quiz[] {
  const modules = getChaptersForCourse(courseid)?.module ?? [];
  const workouts = modules.flatMap(({ nid }) => getResourcesForChapter(nid)?.workout ?? []);
  return workouts.flatMap(({ url }) => (url ? quizlist.filter(({ nid }) => nid === url) : []));
}
