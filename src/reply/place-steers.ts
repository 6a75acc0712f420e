import { keepEqual } from '@/foundation/keep-equal';
import type { Phase } from '@/message/phases';

import { inOwnOrder, type PlacedPhase } from './render-plan';

const isSteer = ({ phase }: PlacedPhase) => phase.kind === 'steer';

/**
 * Keeps what the person said while the reply was written where it first appeared: what the backend puts before it later on
 * is drawn behind it, and a thought that went on is cut in two.
 */
export function placeSteers(previous: readonly PlacedPhase[], phases: readonly Phase[]): readonly PlacedPhase[] {
  const placed = inOwnOrder(phases);
  if (!placed.some(isSteer)) return placed;
  let from = 0;
  for (const [at, steer] of previous.entries()) {
    if (!isSteer(steer)) continue;
    if (!holdSteer(placed, previous, from, at)) break;
    cutThought(placed, previous, from, at);
    from = at + 1;
  }
  endThoughts(placed, previous);
  return placed;
}

/** Moves the first steer at or behind `from` back to where it stood. False when it is another one, or can't stand there. */
function holdSteer(placed: PlacedPhase[], previous: readonly PlacedPhase[], from: number, at: number): boolean {
  const now = placed.findIndex((entry, index) => index >= from && isSteer(entry));
  const steer = placed[now];
  const before = previous[at];
  if (!steer || !before || now < at || !isSameSteer(steer.phase, before.phase)) return false;
  if (now === at) return true;

  const staying: PlacedPhase[] = [];
  const moved: PlacedPhase[] = [];
  for (const entry of placed.slice(from, now)) {
    const known = previous[from + staying.length]?.phase;
    const stays = entry.phase.kind === known?.kind && entry.phase.contentOffset === known.contentOffset;
    (stays ? staying : moved).push(entry);
  }
  const offset = before.phase.contentOffset;
  if (staying.length !== at - from || moved.some(({ phase }) => phase.contentOffset !== offset)) return false;
  placed.splice(from, now - from + 1, ...staying, { phase: before.phase, own: steer.own }, ...moved);
  return true;
}

const isSameSteer = (one: Phase, other: Phase) =>
  one.kind === 'steer' &&
  other.kind === 'steer' &&
  one.content === other.content &&
  one.contentOffset === other.contentOffset;

/** A thought that went on after the steer is shown as far as it was before it, and the rest behind it. */
function cutThought(placed: PlacedPhase[], previous: readonly PlacedPhase[], from: number, at: number) {
  const steer = placed[at];
  const thought = placed[at - 1];
  const now = thought?.phase;
  const before = previous[at - 1]?.phase;
  if (at <= from || !steer || !thought || now?.kind !== 'thought' || before?.kind !== 'thought') return;
  const offset = steer.phase.contentOffset;
  const { text = '' } = now;
  const { text: saidBefore = '' } = before;
  const goesOn = text.startsWith(saidBefore) && text.length > saidBefore.length;
  if (!goesOn || now.contentOffset !== offset || before.contentOffset !== offset) return;

  const rest = { ...now, text: text.slice(saidBefore.length), durationMs: Math.max(0, now.durationMs - before.durationMs) };
  placed.splice(
    at - 1,
    2,
    { phase: before, own: thought.own },
    { phase: previous[at]?.phase ?? steer.phase, own: steer.own },
    { phase: keepEqual(previous[at + 1]?.phase, rest) },
  );
}

/** A thought that the person broke into is over. */
function endThoughts(placed: PlacedPhase[], previous: readonly PlacedPhase[]) {
  placed.forEach((entry, index) => {
    const { phase, own } = entry;
    const next = placed[index + 1];
    if (phase.kind !== 'thought' || !phase.pending || !next || !isSteer(next)) return;
    const { pending, ...ended } = phase;
    placed[index] = { phase: keepEqual(previous[index]?.phase, ended), own };
  });
}
