import type { WeekCard } from "./cards";

interface ProgrammeModule {
  weekscourse: WeekCard[];
  /** Workouts of all its cards. */
  total_content: number;
  /** Mean completion of its cards in whole per cent. */
  module_completion: number;
}

export interface ModuleSplit {
  /** "M1", "M2" … A number may have none, since tests name theirs themselves. */
  modules: Record<string, ProgrammeModule | undefined>;
  /** The last module's number. */
  total_modules: number;
}

/**
 * Divides the path's cards into modules. A level mapping test begins the module of its number, an integration test ends
 * the one that is open, and what follows without a test of its own begins the next.
 */
export function divideModuleWise(cards: readonly WeekCard[]): ModuleSplit {
  const lists = new Map<string, WeekCard[]>();
  const begunByTest = new Set<number>();
  let number = 0;
  let open: WeekCard[] | undefined;
  for (const card of cards) {
    const isFirst = !open;
    const isLevelTest = card.coursename.includes("Level Mapping");
    if (isLevelTest) number = Number(card.coursename.match(/\d+/)?.[0] ?? number + 1);
    else if (isFirst) number++;
    if (!open || (isLevelTest && !begunByTest.has(number))) open = [];
    if (isLevelTest) begunByTest.add(number);
    open.push(card);
    lists.set(`M${number}`, open);
    if (!isLevelTest && !isFirst && card.coursename.includes("Integration Test")) open = undefined;
  }
  const modules = Object.fromEntries([...lists].map(([key, weekscourse]) => [key, moduleOf(weekscourse)]));
  return { modules, total_modules: number };
}

function moduleOf(weekscourse: WeekCard[]): ProgrammeModule {
  const sum = (field: "subskill_content_count" | "subskill_completion") =>
    weekscourse.reduce((total, card) => total + (card[field] ?? 0), 0);
  return {
    weekscourse,
    total_content: sum("subskill_content_count"),
    module_completion: Math.floor(sum("subskill_completion") / weekscourse.length),
  };
}
