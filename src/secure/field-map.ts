import type { Phase } from '@/message/phases';

import type { SecureAsk } from './secure-ask';
import { isSecureStep } from './secure-step';

export type Claim = 'entered' | 'declined';

/** A place in a reply where the person types something private, and what came of it. */
export interface Field {
  ask: SecureAsk;
  outcome: 'open' | 'closed' | Claim;
  /** What the person has done, while word of it is on its way. */
  claim?: Claim;
}

/**
 * Fields by the edition of a reply and by place. A place is the position of the phase that the field stands before, or
 * the number of phases when it stands behind them all. No map is ever changed: an operation gives the same one when
 * nothing changes.
 */
export type FieldMap = ReadonlyMap<string, ReadonlyMap<number, Field>>;

export const NO_FIELDS: FieldMap = new Map();

export function placeOf(phases: readonly Phase[]): number {
  const index = phases.findLastIndex((phase) => phase.pending && isSecureStep(phase));
  return index < 0 ? phases.length : index;
}

interface Found {
  edition: string;
  place: number;
  field: Field;
}

function* all(fields: FieldMap): Generator<Found> {
  for (const [edition, places] of fields) {
    for (const [place, field] of places) yield { edition, place, field };
  }
}

function find(fields: FieldMap, askId: string): Found | undefined {
  for (const found of all(fields)) if (found.field.ask.id === askId) return found;
  return undefined;
}

const put = (fields: FieldMap, { edition, place, field }: Found): FieldMap =>
  new Map(fields).set(edition, new Map(fields.get(edition)).set(place, field));

/** Opens a field for an ask, unless it has one. */
const placeField = (fields: FieldMap, edition: string, place: number, ask: SecureAsk): FieldMap =>
  find(fields, ask.id) ? fields : put(fields, { edition, place, field: { ask, outcome: 'open' } });

/** Notes what the person has just done, or takes it back. */
export function claimField(fields: FieldMap, askId: string, claim?: Claim): FieldMap {
  const found = find(fields, askId);
  if (!found || found.field.claim === claim) return fields;
  const { ask, outcome } = found.field;
  return put(fields, { ...found, field: { ask, outcome, ...(claim && { claim }) } });
}

/** Settles every open field but that of the ask that still waits. */
export function closeFields(fields: FieldMap, pendingId?: string): FieldMap {
  let closed = fields;
  for (const found of all(fields)) {
    const { ask, outcome, claim = 'closed' } = found.field;
    if (outcome === 'open' && ask.id !== pendingId) closed = put(closed, { ...found, field: { ask, outcome: claim } });
  }
  return closed;
}

/**
 * What the person did has failed. If the field was settled meanwhile, it was settled on a claim that turned out false:
 * most answers fail because the ask has just been withdrawn.
 */
export function failField(fields: FieldMap, askId: string): FieldMap {
  const found = find(fields, askId);
  if (!found) return fields;
  const { ask, outcome } = found.field;
  if (outcome === 'open') return claimField(fields, askId);
  return outcome === 'closed' ? fields : put(fields, { ...found, field: { ask, outcome: 'closed' } });
}

/** What is known of a thread: undefined is not known, null is none. */
interface Known {
  /** The reply that is being made. It has no edition until the backend knows it, and then takes another place. */
  reply?: { edition?: string; phases: readonly Phase[] } | null;
  /** The ask that waits. */
  ask?: SecureAsk | null;
}

/**
 * Opens and settles fields by what the thread says. What is not known changes nothing: the person may be back from
 * their password manager before the connection is.
 */
export function followThread(fields: FieldMap, { reply, ask }: Known): FieldMap {
  if (reply === undefined) return fields;
  if (reply === null) return closeFields(fields);
  if (ask === undefined) return fields;
  if (ask === null) return closeFields(fields);
  const { edition, phases } = reply;
  return closeFields(edition === undefined ? fields : placeField(fields, edition, placeOf(phases), ask), ask.id);
}
