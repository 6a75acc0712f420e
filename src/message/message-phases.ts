import { text } from '@/foundation/readers';

import type { MessageHooks } from './message';
import { toPhase, type Phase, type PhaseOf } from './phases';
import type { ServerRow } from './server-row';

/** The steps of a reply as they are shown. */
export function toPhases(row: ServerRow, isLive: boolean, paints: MessageHooks['paints']): Phase[] {
  const raw = Array.isArray(row.phases) ? row.phases : [];
  const phases: Phase[] = [];
  /** For each position in the row, how many of the steps before it are shown. */
  const shownBefore = raw.map((each, index) => {
    const before = phases.length;
    const read = toPhase(each, row.id, index);
    const phase = read && !isLive ? settled(read, row.status !== 'complete') : read;
    if (phase) phases.push(phase);
    return before;
  });

  const planAt = phases.findIndex(({ kind }) => kind === 'plan');
  const plan = phases[planAt];
  if (plan?.kind === 'plan') {
    const steps = plan.steps.map((step) =>
      step.from === undefined ? step : { ...step, from: shownBefore[step.from] ?? phases.length },
    );
    phases[planAt] = { ...plan, steps };
  }

  const painted = phases.some(({ kind }) => kind === 'image') ? undefined : paintedPhase(row, isLive, paints);
  return painted ? [...phases, painted] : phases;
}

/** Once a reply has ended, only what is still made without it stays under way. */
function settled(phase: Phase, wasCut: boolean): Phase | undefined {
  if (!phase.pending || (phase.kind === 'image' && phase.prompt)) return phase;
  const isMade = (phase.kind === 'document' && phase.documentId) || (phase.kind === 'html' && phase.htmlId);
  if (!isMade) return undefined;
  const { pending: _, ...made } = phase;
  return wasCut ? { ...made, cut: true } : made;
}

/** The picture of a model that paints, which records no steps. */
function paintedPhase(row: ServerRow, isLive: boolean, paints: MessageHooks['paints']): PhaseOf<'image'> | undefined {
  const images = (row.attachments ?? []).flatMap(({ type, url }) => {
    const address = text(url);
    return address && /^image\//i.test(type) ? [address] : [];
  });
  if (images.length > 0) return { kind: 'image', images };
  const isPainting = isLive && row.model !== undefined && (row.model === 'Image' || paints?.(row.model));
  return isPainting ? { kind: 'image', pending: true } : undefined;
}
