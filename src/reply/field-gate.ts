/**
 * Lets a field behind the last step through once the words before it are out: each line that still came in would push it
 * away under the finger. One that was let through stays, as somebody may be typing in it.
 */
export function createFieldGate() {
  const through = new Set<string>();
  return (askId: string, isReached: boolean): boolean => {
    if (isReached) through.add(askId);
    return through.has(askId);
  };
}
