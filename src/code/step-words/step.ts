import type { IconPair } from '@/foundation/icon';
import type { Phase, PhaseKind, PhaseOf } from '@/message/phases';
import { STEP_KINDS } from '@/message/steps/known-kinds';
import { lookGlyph, type ToldWork } from '@/message/steps/work';

/** One step of a reply or of a code session, with what a coding tool can tell beyond the record of a reply. */
export type Step =
  | Exclude<Phase, { kind: 'work' | 'command' | 'fileChange' }>
  | WorkStep
  | CommandStep
  | FileChangeStep;

export type WorkStep = PhaseOf<'work'> & ToldWork;

export type CommandStep = PhaseOf<'command'> & {
  /** By which a screen that follows the command finds its output. */
  outputItemId?: string;
};

export type FileChangeStep = PhaseOf<'fileChange'> & {
  /** The change as a unified diff. */
  patch?: string;
};

export type StepOf<K extends Step['kind']> = Extract<Step, { kind: K }>;

/** The sign by which like steps are summed up. */
export type StepMark = PhaseKind | 'look';

export const stepMark = (step: Step): StepMark => (step.kind === 'work' && step.preview ? 'look' : step.kind);

export const glyphOf = (mark: StepMark): IconPair => (mark === 'look' ? lookGlyph : STEP_KINDS[mark].glyph);
