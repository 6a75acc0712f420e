import type { GestureResponderEvent, View, ViewProps } from 'react-native';

import { windowRectNow } from './view-rects';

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

let openThing: { view: View; close: () => void } | null = null;

/**
 * For what stands open among other things, such as the buttons of a row that was swiped: the next touch beside it only
 * closes it. Gives what ends that.
 */
export function closeByTouchBeside(view: View, close: () => void): () => void {
  const mine = { view, close };
  openThing = mine;
  return () => {
    if (openThing === mine) openThing = null;
  };
}

function closesThing({ nativeEvent: { pageX, pageY } }: GestureResponderEvent): boolean {
  const thing = openThing;
  const rect = thing && windowRectNow(thing.view);
  if (!rect) return false;
  const isOn = pageX >= rect.x && pageX < rect.x + rect.width && pageY >= rect.y && pageY < rect.y + rect.height;
  if (isOn) return false;
  openThing = null;
  thing.close();
  return true;
}

/** For the view that the whole app stands in: it takes the touches that are held, so that nothing in it is pressed. */
export const touchGate = {
  onStartShouldSetResponderCapture(event: GestureResponderEvent): boolean {
    const { pageY } = event.nativeEvent;
    const now = performance.now();
    pressedAt = pageY;
    return closesThing(event) || now < allUntil || (now < row.until && Math.abs(pageY - row.at) <= NEAR);
  },
};

/** For a view whose top lies under a bar: nothing that is hidden there is pressed. It scrolls as before. */
export const coveredTop = (height: number): ViewProps => ({
  onStartShouldSetResponderCapture: ({ nativeEvent }) => nativeEvent.pageY < height,
});

/** Has the finger or mouse button that is down press nothing when it is lifted. On phones a gesture sees to that itself. */
export const ignoreRelease = (): void => {};

/** Whether the press that is on was made by a key: that reaches what has the focus, wherever it stands. */
export const isByKey = (): boolean => false;
