import type { Phase, PhaseOf } from '@/message/phases';

type Thought = PhaseOf<'thought'>;

/** By the first thought of a stretch. A stretch that did not change gives the same thought again, and is not redrawn. */
const merged = new WeakMap<Phase, { stretch: readonly Thought[]; thought: Thought }>();

/** Takes thoughts that follow each other as one. */
export function mergeThoughts(phases: readonly Phase[]): readonly Phase[] {
  const shown: Phase[] = [];
  for (let start = 0; start < phases.length; ) {
    const stretch = thoughtsFrom(phases, start);
    const phase = stretch.length > 1 ? mergeStretch(stretch) : phases[start];
    if (phase) shown.push(phase);
    start += Math.max(1, stretch.length);
  }
  return shown.length === phases.length ? phases : shown;
}

function thoughtsFrom(phases: readonly Phase[], start: number): Thought[] {
  const stretch: Thought[] = [];
  for (let phase = phases[start]; phase?.kind === 'thought'; phase = phases[start + stretch.length]) stretch.push(phase);
  return stretch;
}

function mergeStretch(stretch: readonly Thought[]): Thought | undefined {
  const [first] = stretch;
  if (!first) return undefined;
  const known = merged.get(first);
  if (known?.stretch.length === stretch.length && known.stretch.every((thought, index) => thought === stretch[index])) {
    return known.thought;
  }
  const texts = stretch.flatMap(({ text }) => text?.trim() || []);
  const thought: Thought = {
    ...first,
    durationMs: stretch.reduce((sum, { durationMs }) => sum + durationMs, 0),
    ...(texts.length > 0 && { text: texts.join('\n\n') }),
  };
  merged.set(first, { stretch, thought });
  return thought;
}
