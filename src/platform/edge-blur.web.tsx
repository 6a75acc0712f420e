import type { EdgeBlur as phone } from './edge-blur';

/** In a browser so faint a blur can't be seen, but would be worked out anew in each frame. */
export const EdgeBlur = (() => <></>) satisfies typeof phone;
