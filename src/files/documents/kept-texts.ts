import { claimedFiles } from '@/foundation/claimed-files';
import { dataOwner } from '@/foundation/forget-user';
import { recordIn, text } from '@/foundation/readers';
import { randomId } from '@/platform/random-id';

/**
 * The texts of documents that the backend may not have yet, for the next run of the app: the client that carries them
 * forgets them when the app closes.
 */
export interface KeptText {
  content: string;
  /** What it was made from. */
  over: string;
  /** An earlier one, which may have arrived unseen. */
  onItsWay?: string;
  /** The version that is to stand over it, once it has been put beneath that. */
  above?: string;
}

const files = claimedFiles('documents-v1');

/** By document, the name of this run's file. Another tab has one of its own. */
const held = new Map<string, string>();

function hold(documentId: string): string {
  const name = randomId();
  files.hold(name);
  held.set(documentId, name);
  return name;
}

export function keepText(documentId: string, { content, over, onItsWay, above }: KeptText): void {
  const owner = dataOwner();
  if (!owner) return;
  const path = files.pathOf(owner, held.get(documentId) ?? hold(documentId));
  files.write(path, JSON.stringify({ documentId, content, over, onItsWay, above }));
}

/** The backend has it, or has no such document any more. */
export function dropText(documentId: string): void {
  const name = held.get(documentId);
  const owner = dataOwner();
  if (name !== undefined && owner) files.remove(files.pathOf(owner, name));
  leaveText(documentId);
}

/** Leaves it to the next run of the app. */
export function leaveText(documentId: string): void {
  const name = held.get(documentId);
  if (name !== undefined) files.letGo(name);
  held.delete(documentId);
}

/** Hands over what former runs of the app have left, and what another tab keeps as soon as that has closed. */
export function takeLeftTexts(owner: string, take: (documentId: string, text: KeptText) => void): void {
  for (const name of files.namesOf(owner)) {
    files.takeOver(name, () => {
      const { documentId, content, over, onItsWay, above } = recordIn(files.read(files.pathOf(owner, name)) ?? '') ?? {};
      const isText = typeof documentId === 'string' && typeof content === 'string' && typeof over === 'string';
      // The person may be writing in the document by now.
      if (!isText || held.has(documentId)) return files.letGo(name);
      held.set(documentId, name);
      take(documentId, { content, over, onItsWay: typeof onItsWay === 'string' ? onItsWay : undefined, above: text(above) });
    });
  }
}
