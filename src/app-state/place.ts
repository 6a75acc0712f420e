/** Goes up whenever the person goes elsewhere, or writes on. */
let moves = 0;

/**
 * To be called by whatever puts something else in front: another screen, chat or viewer. Words typed into a message count,
 * too: what came back late would carry them off.
 */
export const noteMove = (): void => void (moves += 1);

/** Gives a function that tells whether the person is still where they are now. */
export function placeNow(): () => boolean {
  const before = moves;
  return () => moves === before;
}
