import { dataOwner } from '@/foundation/forget-user';
import { record } from '@/foundation/readers';
import { claim } from '@/platform/claims';
import { lastingFiles } from '@/platform/files';
import { randomId } from '@/platform/random-id';

/**
 * The texts of documents that the backend may not have yet, for the next run of the app: the client that carries them
 * forgets them when the app closes. In a folder for each person, as they are there when that person comes back.
 */
export interface KeptText {
  content: string;
  /** What it was made from. */
  over: string;
}

const FOLDER = 'documents-v1';

const folderOf = (owner: string) => `${FOLDER}/${encodeURIComponent(owner)}`;

/** By document, the file of this run, and what lets go of it. Another tab has one of its own, and takes over none before. */
const held = new Map<string, { file: string; claimed: Promise<() => void> }>();

function hold(documentId: string) {
  const owner = dataOwner();
  if (!owner) return undefined;
  const name = randomId();
  const own = { file: `${folderOf(owner)}/${name}`, claimed: claim(name) };
  held.set(documentId, own);
  return own;
}

export function keepText(documentId: string, { content, over }: KeptText): void {
  const own = held.get(documentId) ?? hold(documentId);
  if (own) attempt(() => lastingFiles.write(own.file, JSON.stringify({ documentId, content, over })));
}

/** The backend has it, or has no such document any more. */
export function dropText(documentId: string): void {
  const own = held.get(documentId);
  if (own) attempt(() => lastingFiles.remove(own.file));
  leaveText(documentId);
}

/** Leaves it to the next run of the app. */
export function leaveText(documentId: string): void {
  void held.get(documentId)?.claimed.then((letGo) => letGo());
  held.delete(documentId);
}

/** Hands over what former runs of the app have left, and what another tab keeps as soon as that has closed. */
export function takeLeftTexts(owner: string, take: (documentId: string, text: KeptText) => void): void {
  const own = new Set([...held.values()].map(({ file }) => file));
  for (const name of attempt(() => lastingFiles.list(folderOf(owner))) ?? []) {
    const file = `${folderOf(owner)}/${name}`;
    if (own.has(file)) continue;
    const claimed = claim(name);
    void claimed.then((letGo) => {
      const text = attempt(() => record(JSON.parse(lastingFiles.read(file) ?? 'null')));
      const { documentId, content, over } = text ?? {};
      const isText = typeof documentId === 'string' && typeof content === 'string' && typeof over === 'string';
      // The person may have left meanwhile, or be writing in the document by now.
      if (!isText || dataOwner() !== owner || held.has(documentId)) return letGo();
      held.set(documentId, { file, claimed });
      take(documentId, { content, over });
    });
  }
}

function attempt<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch (error) {
    console.warn("Couldn't keep or read an unsaved document.", error);
    return undefined;
  }
}
