import * as kinds from './kinds';
import type { StepKindRecord } from './step-kind';

/** The kinds alone: a module may have more to it than what it exports. */
export const STEP_KINDS = { ...kinds };

export type StepKind = keyof typeof STEP_KINDS;

/** What the app knows of a step's kind. */
export const kindOf = <S extends { kind: StepKind }>({ kind }: S) => STEP_KINDS[kind] as unknown as StepKindRecord<object, S>;
