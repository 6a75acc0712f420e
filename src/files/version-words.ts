import { counted } from '@/foundation/counted';
import { writtenDate } from '@/foundation/written-date';
import type { Artifact } from '@/message/artifacts';
import type { PhaseOf } from '@/message/phases';

type Versioned = Pick<Artifact, 'version'>;
type MakingPhase = Pick<PhaseOf<'document'> | PhaseOf<'html'>, 'op' | 'editCount'>;

export const versionOf = ({ version = 1 }: Versioned) => version;

export const hasVersions = (artifact: Versioned) => versionOf(artifact) > 1;

export const versionLabel = (number: number) => `Version ${number}`;

/** Nothing for the first version, which needs no words. */
export const versionNote = (artifact: Versioned | null | undefined) =>
  artifact && hasVersions(artifact) ? versionLabel(versionOf(artifact)) : undefined;

const joined = (...parts: (string | undefined)[]) => parts.filter(Boolean).join(' · ') || undefined;

export const withVersion = (text: string | undefined, artifact: Versioned | null | undefined) =>
  joined(text, versionNote(artifact));

export const versionPlace = (number: number, latest: number) =>
  latest > number ? `${versionLabel(number)} of ${latest}` : versionLabel(number);

/** What a step did to the thing that it names. */
export function changeNote({ op, editCount = 0 }: MakingPhase, artifact?: Versioned | null): string | undefined {
  const isEdit = op === 'edit';
  const note = versionNote(artifact) ?? (isEdit ? 'Updated' : undefined);
  return note && joined(note, isEdit && editCount > 0 ? counted(editCount, 'change') : undefined);
}

/** The second line of a card for something that a reply made or edited. */
export function cardLine(phase: MakingPhase, artifact: Versioned | null | undefined, detail?: string): string | undefined {
  const note = changeNote(phase, artifact);
  return note && phase.op === 'edit' ? note : joined(detail, note);
}

const MINUTE = 60_000;
const DAY = 86_400_000;

export function formatWhen(then: number, now: number): string {
  const age = now - then;
  if (age >= 2 * DAY) {
    const isThisYear = new Date(then).getFullYear() === new Date(now).getFullYear();
    const year = isThisYear ? undefined : 'numeric';
    return writtenDate(then, { month: 'short', day: 'numeric', year });
  }
  if (age >= DAY) return 'yesterday';
  const minutes = Math.floor(age / MINUTE);
  if (minutes < 1) return 'just now';
  return minutes < 60 ? `${minutes} min ago` : `${Math.floor(minutes / 60)} hr ago`;
}

export interface VersionRecord {
  /** "user" for the person. */
  by: string;
  how: 'written' | 'edited' | 'rewritten' | 'restored';
  /** The version that came back. */
  restoredFrom?: number;
  createdAt: number;
}

const DID = { written: 'wrote', edited: 'edited', rewritten: 'rewrote' };

/** Who did what to a version. */
export function versionStory({ by, how, restoredFrom }: Omit<VersionRecord, 'createdAt'>): string {
  if (how === 'restored') return restoredFrom === undefined ? 'Restored' : `Restored version ${restoredFrom}`;
  return `${by === 'user' ? 'You' : 'Korvu'} ${DID[how]} it`;
}

export const versionLine = (version: VersionRecord, now: number) =>
  `${versionStory(version)} · ${formatWhen(version.createdAt, now)}`;
