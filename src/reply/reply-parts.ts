import type { PhaseKind } from '@/message/phases';
import { STEP_KINDS } from '@/message/steps/known-kinds';

/** A part of a reply, as far as its place among the others depends on it. */
export type ReplyPart =
  | { type: 'text' | 'run' | 'ui' | 'diagram' | 'field' }
  | { type: 'card'; phase: { kind: PhaseKind } }
  | { type: 'media'; media: { kind: string } };

/** Between rows of steps. */
export const ROW_GAP = 6;
/** Between steps and anything else. */
const STEP_GAP = 16;
/** Between two other parts. */
const PART_GAP = 12;

const isStepLike = (part: ReplyPart) => part.type === 'run' || (part.type === 'card' && part.phase.kind === 'plan');

export function gapAbove(part: ReplyPart, above: ReplyPart | null): number {
  if (!above) return 0;
  const steps = [part, above].filter(isStepLike).length;
  return [PART_GAP, STEP_GAP, 0][steps] ?? 0;
}

/** Whether a part that is added to a live reply pushes the others aside in a glide. */
export function glidesIn(part: ReplyPart): boolean {
  if (part.type === 'card') return !STEP_KINDS[part.phase.kind].enters?.makesRoom;
  return part.type !== 'text' && part.type !== 'run';
}

export function fadesIn(part: ReplyPart): boolean {
  if (part.type === 'card') return !STEP_KINDS[part.phase.kind].enters?.showsItself;
  if (part.type === 'media') return part.media.kind === 'file';
  return part.type !== 'text' && part.type !== 'ui';
}
