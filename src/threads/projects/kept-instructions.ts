import { signedInUserId } from '@/auth/signed-in-user';
import { deleteKeptFile, readKeptFile, writeKeptFile } from '@/foundation/kept-files';
import { record } from '@/foundation/readers';

/** A text that the backend may not have yet. The client that carries it forgets it when the app closes. */
export interface KeptInstructions {
  text: string;
  /** What was stored as far as known here, and what has been sent since. Anything else comes from another device. */
  over: readonly string[];
}

const FILE = 'unsaved-instructions';

function readKept(value: unknown): KeptInstructions | undefined {
  const { text, over } = record(value) ?? {};
  if (typeof text !== 'string' || !Array.isArray(over)) return undefined;
  return { text, over: over.filter((each) => typeof each === 'string') };
}

/** By project. */
export function keptInstructions(): ReadonlyMap<string, KeptInstructions> {
  const file = record(readKeptFile(FILE));
  const texts = new Map<string, KeptInstructions>();
  if (!file || file.owner !== signedInUserId()) return texts;
  for (const [projectId, value] of Object.entries(record(file.texts) ?? {})) {
    const kept = readKept(value);
    if (kept) texts.set(projectId, kept);
  }
  return texts;
}

/** Null forgets them. */
export function keepInstructions(projectId: string, kept: KeptInstructions | null): void {
  const owner = signedInUserId();
  if (!owner) return;
  const texts = new Map(keptInstructions());
  if (kept) texts.set(projectId, kept);
  else if (!texts.delete(projectId)) return;
  if (texts.size > 0) writeKeptFile(FILE, JSON.stringify({ owner, texts: Object.fromEntries(texts) }));
  else deleteKeptFile(FILE);
}
