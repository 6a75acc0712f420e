import { signedInUserId } from '@/auth/signed-in-user';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { claim } from '@/platform/claims';
import { cacheFiles } from '@/platform/files';

/**
 * Which replies of locked threads this run of the app writes. Nobody else can end them, so the next run must know of those
 * that it leaves behind. Only ids are kept, in a folder for each person: they are there when the person comes back.
 */
const FOLDER = 'locked-writing-v1';

const folderOf = (owner: string) => `${FOLDER}/${encodeURIComponent(owner)}`;

/** By reply, what lets go of its claim. Another tab takes over none of them before. */
const own = new Map<string, Promise<() => void>>();

const letGoOf = (assistantId: string) => {
  void own.get(assistantId)?.then((letGo) => letGo());
  own.delete(assistantId);
};

/** Claims on replies that this run is ending. Its calls never come back once the person has left. */
const ending = new Set<Promise<() => void>>();

forgetOnSignOut('claims on locked replies', () => {
  [...own.keys()].forEach(letGoOf);
  for (const claimed of ending) void claimed.then((letGo) => letGo());
  ending.clear();
});

const fileOf = (assistantId: string) => {
  const owner = signedInUserId();
  return owner && `${folderOf(owner)}/${assistantId}`;
};

export function noteWriting(threadId: string, assistantId: string): void {
  const file = fileOf(assistantId);
  if (!file || own.has(assistantId)) return;
  own.set(assistantId, claim(assistantId));
  attempt(() => cacheFiles.write(file, threadId));
}

/** The reply is stored, or given up. */
export function noteWritten(assistantId: string): void {
  const file = fileOf(assistantId);
  if (file && own.has(assistantId)) attempt(() => cacheFiles.remove(file));
  letGoOf(assistantId);
}

/**
 * Has each reply ended that a former run has left behind, and those of another tab once that has closed. One that `end`
 * fails for comes again at the next start.
 */
export function endLeftWriting(owner: string, end: (threadId: string, assistantId: string) => Promise<void>): void {
  for (const assistantId of attempt(() => cacheFiles.list(folderOf(owner))) ?? []) {
    const file = `${folderOf(owner)}/${assistantId}`;
    void unlessWritten(assistantId, async () => {
      const threadId = signedInUserId() === owner && cacheFiles.read(file);
      if (!threadId) return;
      await end(threadId, assistantId);
      if (!own.has(assistantId)) cacheFiles.remove(file);
    });
  }
}

/** Ends a reply that this run doesn't write, once no other tab does. */
export async function unlessWritten(assistantId: string, end: () => Promise<void>): Promise<void> {
  if (own.has(assistantId)) return;
  const claimed = claim(assistantId);
  ending.add(claimed);
  const letGo = await claimed;
  try {
    if (ending.has(claimed) && !own.has(assistantId)) await end();
  } catch (error) {
    console.warn("Couldn't end a reply that was left behind.", error);
  } finally {
    ending.delete(claimed);
    letGo();
  }
}

function attempt<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch (error) {
    console.warn("Couldn't note which reply is being written.", error);
    return undefined;
  }
}
