import type { Phase, PhaseOf } from '@/message/phases';
import { stepSources, type StepSources } from '@/prose/sources';

/** A web page that a step used. */
export type Source = NonNullable<PhaseOf<'search'>['items']>[number];

/** The web pages that a step lists. Null for steps that list none. */
export const sourcesOf = (phase: Phase): StepSources<Source> | null =>
  phase.kind === 'search' || phase.kind === 'fetch' ? stepSources(phase) : null;
