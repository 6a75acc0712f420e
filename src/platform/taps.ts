import type { GestureResponderEvent } from 'react-native';

/** As long as something slides in or out, and a second tap may follow the one that moved it. */
export const MOTION_MS = 350;

/** In points: the second tap of two comes down no further from the first. */
export const NEAR = 24;

let pressedAt = 0;
let allUntil = 0;
let row = { at: 0, until: 0 };

/** Lets no touch through while something comes or leaves: the second tap of two was never meant for what then lies there. */
export const holdTouches = (ms = MOTION_MS): void => void (allUntil = performance.now() + ms);

/** The same where something else comes to lie in place of what was pressed, and beside it. Elsewhere people tap on. */
export const holdTouchesHere = (): void => void (row = { at: pressedAt, until: performance.now() + MOTION_MS });

/** For the view that the whole app stands in: it takes the touches that are held, so that nothing in it is pressed. */
export const touchGate = {
  onStartShouldSetResponderCapture({ nativeEvent: { pageY } }: GestureResponderEvent): boolean {
    const now = performance.now();
    pressedAt = pageY;
    return now < allUntil || (now < row.until && Math.abs(pageY - row.at) <= NEAR);
  },
};

/** Has the finger or mouse button that is down press nothing when it is lifted. On phones a gesture sees to that itself. */
export const ignoreRelease = (): void => {};
