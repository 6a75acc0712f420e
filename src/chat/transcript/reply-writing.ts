/** In milliseconds: a complete reply counts as written for as long as it plays out, but no longer than this. */
export const PLAY_OUT_MAX_MS = 20_000;
/** A moment in which what follows a reply finds its place. */
export const REPLY_SETTLES_MS = 600;

/** Knows whether the latest reply is still being written, as the person sees it. */
export function createReplyWriting(clock: () => number = Date.now) {
  let followed: string | null = null;
  let completeAt: number | null = null;
  let endedAt = -Infinity;

  const end = () => {
    followed = null;
    completeAt = null;
    endedAt = clock();
  };

  return {
    /** Takes the state of the latest reply, or null when there is none. `isThere` says whether a reply still stands in the thread. */
    note(key: string | null, live: boolean, complete: boolean, isThere: (key: string) => boolean) {
      if (key !== null && live) {
        followed = key;
        completeAt = null;
      } else if (followed === null) {
        return;
      } else if (key === followed && complete) {
        completeAt ??= clock();
      } else {
        const isGone = !isThere(followed);
        end();
        // It went with a message that could not be sent, and nothing follows it.
        if (isGone) endedAt = -Infinity;
      }
    },
    /** The reply has been shown to its end. */
    finished(key: string) {
      if (key === followed) end();
    },
    writing(): boolean {
      if (completeAt !== null && clock() - completeAt > PLAY_OUT_MAX_MS) end();
      return followed !== null || clock() - endedAt < REPLY_SETTLES_MS;
    },
  };
}
