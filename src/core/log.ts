/** Writes a failure to the console under the name of the operation that failed, with its stack. */
export function logFailure(operation: string, failure: unknown): void {
  const message = failure instanceof Error ? failure.message : String(failure);
  console.log(`function : ${operation}\n message:${message}`, failure);
}

/** Runs the work. A failure is logged under the operation's name and gives nothing. */
export function guarded<T>(operation: string, work: () => T): T | undefined {
  try {
    return work();
  } catch (failure) {
    logFailure(operation, failure);
    return undefined;
  }
}
