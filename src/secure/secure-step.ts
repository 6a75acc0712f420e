import type { Phase } from '@/message/phases';

/** Whether a step asked for something private. The field to type it into stands in its place. */
export const isSecureStep = (phase: Phase) =>
  phase.kind === 'work' && phase.title === 'Asked you to type something private';
