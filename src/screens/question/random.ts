/** A whole number from `min` up to `max`, which is left out. */
export function getRandomInt(min: number, max: number): number {
  return Math.floor(Math.random() * (max - min)) + min;
}

/** The same entries in a random order. */
export function shuffleArray<T>(list: readonly T[]): T[] {
  const shuffled: T[] = [];
  for (const entry of list) shuffled.splice(getRandomInt(0, shuffled.length + 1), 0, entry);
  return shuffled;
}
