/** Offline, the backend's client would hold a person who signs out until the connection is back. */
export const SIGN_OUT_PATIENCE_MS = 4000;

/** Waits for work that may take forever, such as a backend call while offline, but not longer than this. */
export const atMost = async (ms: number, work: Promise<unknown>): Promise<void> => {
  let timer: ReturnType<typeof setTimeout> | undefined;
  await Promise.race([work, new Promise((resolve) => (timer = setTimeout(resolve, ms)))]).finally(() =>
    clearTimeout(timer),
  );
};
