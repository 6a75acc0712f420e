const RETRY_MS = 2000;

/**
 * Loads code that a browser may fail to fetch, again and again until it is there. For `lazy`, which would have a failure
 * take down all that is drawn around it.
 */
export async function loadAtLast<Code>(load: () => Promise<Code>, onMissed?: (error: unknown) => void): Promise<Code> {
  for (;;) {
    try {
      return await load();
    } catch (error) {
      onMissed?.(error);
      await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
    }
  }
}
