/** How far below the top of its room the greeting stands. All in points, but `lifted`: the keyboard's way, from 0 to 1. */
export function columnOffset(area: number, block: number, startersRoom: number, composerRise: number, lifted: number) {
  'worklet';
  const resting = (area - (block + startersRoom)) / 2;
  const raised = (area - composerRise - block) / 2;
  return Math.max(0, resting + (raised - resting) * lifted);
}

/** How far the composer will have risen when the keyboard, now so high and so far on its way, is up. */
export function composerRiseAtFull(height: number, progress: number, gap: number): number {
  'worklet';
  return progress <= 0 ? 0 : Math.max(0, height / progress - gap);
}
