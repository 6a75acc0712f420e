import type { StepMark } from '@/controls/step/step-glyph';
import type { Phase, PhaseOf } from '@/message/phases';

/** One step of a reply or of a code session, with what a coding tool can tell beyond the record of a reply. */
export type Step =
  | Exclude<Phase, { kind: 'work' | 'command' | 'fileChange' }>
  | WorkStep
  | CommandStep
  | FileChangeStep
  | AgentsStep;

export type WorkStep = PhaseOf<'work'> & {
  /** The words while it is under way. */
  action?: string;
  tally?: Tally;
};

export type CommandStep = PhaseOf<'command'> & {
  /** By which a screen that follows the command finds its output. */
  outputItemId?: string;
};

export type FileChangeStep = PhaseOf<'fileChange'> & {
  /** The change as a unified diff. */
  patch?: string;
};

export interface AgentsStep {
  kind: 'agents';
  pending?: true;
  agents?: readonly { status?: string }[];
}

/** How like steps are counted: "Read" and "file" give "Read 3 files". */
export interface Tally {
  verb: string;
  noun: string;
}

export type StepKind = Step['kind'];
export type StepOf<K extends StepKind> = Extract<Step, { kind: K }>;

/** The glyph that stands for a step, and the sign by which like steps are summed up. */
export const stepMark = (step: Step): StepMark => (step.kind === 'work' && step.preview ? 'look' : step.kind);
