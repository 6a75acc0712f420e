/*
 * Turns an untrusted record into a typed step: the kind picks a reader from `STEP_KINDS`, and its
 * fields are joined with those that all steps share.
 */
import { compact, number, record, type Compact } from '@/foundation/readers';

import { marked } from './readers/tolerant';
import type { AnyStep, PhaseAddress, Raw } from './steps/step-kind';
import { STEP_KINDS, type StepKind } from './steps/known-kinds';

export type PhaseKind = StepKind;

/** A recorded step of one kind. */
export type PhaseOf<K extends PhaseKind> = { kind: K } & AnyStep & Compact<NonNullable<ReturnType<(typeof STEP_KINDS)[K]['read']>>>;

/**
 * A union with one member per kind, so checking `kind` narrows the rest.
 */
export type Phase = { [K in PhaseKind]: PhaseOf<K> }[PhaseKind];

/**
 * An own-property check, since "constructor" would otherwise be found on the prototype.
 */
const isKind = (kind: unknown): kind is PhaseKind => typeof kind === 'string' && Object.hasOwn(STEP_KINDS, kind);

/** Reads one recorded step of a reply. Gives nothing for a kind that this app doesn't know. */
export function toPhase(raw: unknown, messageId: string, phaseIndex: number): Phase | undefined {
  const fields = record(raw);
  if (!fields || !isKind(fields.kind)) return undefined;
  const read: (raw: Raw, address: PhaseAddress) => object | null = STEP_KINDS[fields.kind].read;
  const own = read(fields, { messageId, phaseIndex });
  if (!own) return undefined;
  const common = { kind: fields.kind, contentOffset: number(fields.contentOffset), pending: marked(fields.pending) };
  // The reader's fields come last and win over the common ones.
  return compact({ ...common, ...own }) as Phase;
}
