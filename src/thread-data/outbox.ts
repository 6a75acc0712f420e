import { facesOf } from '@/attachments/face-of';
import { signedInUserId } from '@/auth/signed-in-user';
import type { Answer, OutgoingMessage, SentAttachment } from '@/foundation/backend/message-parts';
import type { Receipt } from '@/foundation/backend/receipt';
import { dropKeptWishes } from '@/foundation/backend/wishes';
import { claimedFiles } from '@/foundation/claimed-files';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { recordIn } from '@/foundation/readers';
import { createStore } from '@/foundation/store';
import { askBeforeClosing } from '@/platform/hold-page';
import { randomId } from '@/platform/random-id';

/**
 * Words for a new turn, for the reply under way, for after it; a changed message; answers to what a reply asked; what was
 * set in the blocks of one.
 */
const KINDS = ['message', 'steer', 'queue', 'edit', 'answers', 'values'] as const;

/** A control of a block, with what the backend is told of it. */
export interface ValueChange {
  block: number;
  control: string;
  /** None when it is set back. */
  value?: unknown;
  /** A value that is already there stays. */
  ifAbsent?: true;
}

/** Something that a person has done in a thread, and that the backend hasn't confirmed. */
export interface OutboxEntry {
  id: string;
  kind: (typeof KINDS)[number];
  /** Null for a chat that has no thread yet. */
  threadId: string | null;
  /** The project that such a chat begins in. */
  projectId?: string | null;
  /** The key of such a chat, which its other messages have, too. */
  begins?: string;
  text: string;
  attachments: readonly SentAttachment[];
  /** By attachment, the small picture with which it comes back. */
  faces?: Readonly<Record<string, string>>;
  madeAt: number;
  /** Of the call that carries it. Without one it has never left, and nobody has it but this phone. */
  receipt?: Receipt;
  /** The message that is changed, or the reply that asked or in which something was set. */
  messageId?: string;
  /** What that message said before, and the stream of the reply that the entry is about. */
  former?: string;
  streamId?: string;
  /** What earlier edits of the message said that this one has replaced. It may say so by now. */
  replaced?: readonly string[];
  answers?: Answer[];
  changes?: readonly ValueChange[];
  /** By control, what was saved there before and what may be by now. Anything else has been set elsewhere since. */
  over?: Record<string, unknown[]>;
  /** The code session that it is meant for. */
  codeTarget?: OutgoingMessage['codeTarget'];
  /** The person has taken it back while it was on its way. */
  takenBack?: true;
  /** The ids of what waited in its thread then: none of these is the entry. */
  beside?: readonly string[];
}

/** An entry as this run of the app has it. */
export interface Waiting extends OutboxEntry {
  /** The chat whose first message it is. */
  chatKey?: string;
  /** An earlier run has left it behind, or it could not be saved: it is not on its way. */
  isLeft?: true;
  /** There is no line to send it over. */
  waits?: true;
  /** Its file. Null while it must not be kept in the clear. */
  path: string | null;
}

/** One file an entry, so that no tab overwrites what another keeps. */
const files = claimedFiles('outbox-v1');

const waiting = createStore<readonly Waiting[]>([]);
forgetOnSignOut('outbox', () => waiting.set([]));
askBeforeClosing(() => waiting.get().some(({ path, takenBack }) => path === null && !takenBack));

export const outbox: Pick<typeof waiting, 'get' | 'subscribe'> = waiting;

export const waitingEntry = (id: string) => waiting.get().find((entry) => entry.id === id);

/** Holds an entry until `endEntry`. Unless it is `kept`, it goes with the app. Gives its id. */
export function putInOutbox(
  entry: Omit<OutboxEntry, 'id' | 'madeAt'>,
  { isKept, ...run }: { isKept: boolean } & Pick<Waiting, 'chatKey'>,
): string {
  const id = randomId();
  const owner = signedInUserId();
  const path = isKept && owner ? files.pathOf(owner, id) : null;
  const added: Waiting = { ...entry, faces: facesOf(entry.attachments), id, madeAt: Date.now(), path, ...run };
  files.hold(id);
  write(added);
  waiting.set((all) => [...all, added]);
  return id;
}

/** `takenBack`: the person wants it back, and it stays until that is done. */
export function markEntry(id: string, mark: Partial<Waiting>): void {
  const entry = waitingEntry(id);
  if (!entry) return;
  const changed: Waiting = { ...entry, ...mark };
  const { isLeft: _, waits: __, ...kept } = mark;
  if (Object.keys(kept).length > 0) write(changed);
  waiting.set((all) => all.map((each) => (each === entry ? changed : each)));
}

/** For the call that carries an entry. */
export const carrying = (id: string | undefined) => ({
  leaves(receipt: Receipt) {
    if (id !== undefined) markEntry(id, { receipt });
  },
});

/** It was confirmed, taken back, or stands again where it was written. What its person has left behind stays. */
export function endEntry(id: string): void {
  const entry = waitingEntry(id);
  if (!entry) return;
  if (entry.path) files.remove(entry.path);
  putAside(id);
}

/** Leaves an entry to the next run of the app, or to the next look at what was left behind. */
export function putAside(id: string): void {
  waiting.set((all) => all.filter((each) => each.id !== id));
  files.letGo(id);
}

/** These threads are locked now: nothing that was written for them stays in the clear, whichever tab has kept it. */
export function dropKeptWords(threadIds: readonly string[]): void {
  const isOfThese = (entry: OutboxEntry | null) => entry !== null && threadIds.includes(entry.threadId ?? '');
  if (waiting.get().some(isOfThese)) {
    waiting.set((all) => all.map((each) => (isOfThese(each) ? { ...each, path: null } : each)));
  }
  const owner = signedInUserId() ?? '';
  for (const path of files.namesOf(owner).map((name) => files.pathOf(owner, name))) {
    if (isOfThese(read(path))) files.remove(path);
  }
  dropKeptWishes(({ threadId }) => threadIds.includes(String(threadId)));
}

/**
 * Hands over what former runs of the app have left behind, the newest first, and what another tab holds as soon as that has
 * closed.
 */
export function takeOver(owner: string, taken: (id: string) => void): void {
  const madeAt = new Map(files.namesOf(owner).map((id) => [id, read(files.pathOf(owner, id))?.madeAt ?? 0]));
  for (const [id] of [...madeAt].sort(([, one], [, other]) => other - one)) {
    files.takeOver(id, () => {
      const path = files.pathOf(owner, id);
      const entry = read(path);
      if (!entry) return files.letGo(id);
      const left: Waiting = { ...entry, id, path, isLeft: true };
      waiting.set((all) => [...all, left]);
      taken(id);
    });
  }
}

function write({ path, chatKey: _, isLeft: __, waits: ___, ...entry }: Waiting) {
  if (path) files.write(path, JSON.stringify(entry));
}

/** Null when there is no such entry any more, or when only a newer app can read it. */
function read(path: string): OutboxEntry | null {
  const entry = recordIn(files.read(path) ?? '');
  const isReadable =
    KINDS.some((kind) => kind === entry?.kind) && typeof entry?.text === 'string' && Array.isArray(entry.attachments);
  return isReadable ? (entry as unknown as OutboxEntry) : null;
}
