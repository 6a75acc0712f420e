import { signedInUserId } from '@/auth/signed-in-user';
import { claimedFiles } from '@/foundation/claimed-files';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { claim } from '@/platform/claims';

/**
 * Which replies of locked threads this run of the app writes. Nobody else can end them, so the next run must know of those
 * that it leaves behind. Only ids are kept.
 */
const notes = claimedFiles('locked-writing-v1');

/** Claims on replies that this run is ending. Its calls never come back once the person has left. */
const ending = new Set<Promise<() => void>>();

forgetOnSignOut('claims on replies that are ended', () => {
  for (const claimed of ending) void claimed.then((letGo) => letGo());
  ending.clear();
});

export function noteWriting(threadId: string, assistantId: string): void {
  const owner = signedInUserId();
  if (!owner || notes.isHeld(assistantId)) return;
  notes.hold(assistantId);
  notes.write(notes.pathOf(owner, assistantId), threadId);
}

/** The reply is stored, or given up. */
export function noteWritten(assistantId: string): void {
  const owner = signedInUserId();
  if (owner && notes.isHeld(assistantId)) notes.remove(notes.pathOf(owner, assistantId));
  notes.letGo(assistantId);
}

/**
 * Has each reply ended that a former run has left behind, and those of another tab once that has closed. One that `end`
 * fails for comes again at the next start.
 */
export function endLeftWriting(owner: string, end: (threadId: string, assistantId: string) => Promise<void>): void {
  for (const assistantId of notes.namesOf(owner)) {
    const path = notes.pathOf(owner, assistantId);
    void unlessWritten(assistantId, async () => {
      const threadId = signedInUserId() === owner && notes.read(path);
      if (!threadId) return;
      await end(threadId, assistantId);
      if (!notes.isHeld(assistantId)) notes.remove(path);
    });
  }
}

/** Ends a reply that this run doesn't write, once no other tab does. */
export async function unlessWritten(assistantId: string, end: () => Promise<void>): Promise<void> {
  if (notes.isHeld(assistantId)) return;
  const claimed = claim(assistantId);
  ending.add(claimed);
  const letGo = await claimed;
  try {
    if (ending.has(claimed) && !notes.isHeld(assistantId)) await end();
  } catch (error) {
    console.warn("Couldn't end a reply that was left behind.", error);
  } finally {
    ending.delete(claimed);
    letGo();
  }
}
