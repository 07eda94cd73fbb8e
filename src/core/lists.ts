/** Sorts by the whole number that stands in a field, smallest first, in place. Without a number an item keeps its place. */
export function sortJSONArray<T extends object>(list: T[], field: keyof T): T[] {
  return list.sort((a, b) => Number.parseInt(String(a[field]), 10) - Number.parseInt(String(b[field]), 10) || 0);
}

/** Each record once, where its id comes first. */
export function withoutRepeats<T extends { nid: string }>(records: readonly T[]): T[] {
  const seen = new Set<string>();
  return records.filter(({ nid }) => !seen.has(nid) && seen.add(nid));
}

/** Sorts content records into display order, in place. */
export function sortByRank<T extends { rank?: string | number }>(list: T[]): T[] {
  return sortJSONArray(list, "rank");
}
