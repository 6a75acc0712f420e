/** In milliseconds: how a preview that rolls while a file is written gives way to a still one. */

/** The last glide, once the text has stopped growing. */
export const DRIFT_MS = 460;
/** The strip of rows fades out over the still preview. */
export const FADE_MS = 280;
/** The window fades in while it rises into place, in points. */
export const WINDOW_IN_MS = 420;
export const WINDOW_IN_DELAY_MS = 110;
export const WINDOW_IN_RISE = 8;
/** A moment after the glide and the entrance have both ended. */
export const LEAVE_MS = 40 + Math.max(DRIFT_MS, WINDOW_IN_DELAY_MS + WINDOW_IN_MS);
