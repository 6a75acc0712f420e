/**
 * Claims a name for this run of the app. Comes true once no other run has it, with what lets go of it; it is let go of
 * by itself when the run ends. A phone has one run at a time.
 */
export const claim = async (_name: string): Promise<() => void> => () => {};

/** As `claim`, but doesn't wait: null when another run has the name. */
export const claimNow = async (_name: string): Promise<(() => void) | null> => () => {};
