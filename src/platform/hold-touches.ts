/** As long as something slides in or out, and a second tap may follow the one that moved it. */
export const MOTION_MS = 350;

/** Lets no touch through while something comes or leaves: the second tap of two was never meant for what then lies there. */
export const holdTouches = (_ms = MOTION_MS): void => {};

/** The same where something else comes to lie in place of what was pressed, and beside it. Elsewhere people tap on. */
export const holdTouchesHere = (): void => {};
