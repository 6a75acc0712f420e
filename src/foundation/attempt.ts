/** What some work gives, or undefined where it fails. `failure` says so in the console. */
export function attempt<T>(work: () => T, failure?: string): T | undefined {
  try {
    return work();
  } catch (error) {
    if (failure !== undefined) console.warn(failure, error);
    return undefined;
  }
}
