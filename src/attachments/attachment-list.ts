import type { ConvexReactClient } from 'convex/react';

import type { LibraryPick } from '@/foundation/backend/library-pick';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { createStore, type Store } from '@/foundation/store';
import { randomId } from '@/platform/random-id';

import { deleteCachedCopy } from './cached-copies';
import type { DraftAttachment, PickedFile, Rejection } from './draft-attachment';
import { attachmentRejection, attachmentType, isPicture } from './file-types';
import { draftOfPick, holdsPick } from './pick-of';
import { attachmentMarkdown, LandedThenAborted, nameOnMessage, prepareAttachment } from './prepare-attachment';
import { pickFailure, readPick } from './read-pick';
import { shrinkForSending } from './shrink-pictures';
import { discardStored, storePicked, UploadRefused, type StoredFile } from './store-file';

export interface UploadAllowance {
  /** How many files may still be attached until it is renewed. */
  remaining: number;
  /** Tells that it is used up. */
  usedUp: () => string;
}

export interface AttachmentOptions {
  /** Pictures and videos for a code session: they stay on the phone. */
  localPictures?: boolean;
  /** Keeps the files out of the person's library. */
  unlisted?: boolean;
  /** Null where the plan has no such limit. */
  uploads?: UploadAllowance | null;
  /** Why nothing can be attached here at all. */
  closed?: string | null;
  /** Something could not be made ready. */
  onFailure?: (sentence: string) => void;
  /** The library did not take a file. */
  onRefused?: (refusal: { name: string; message: string; storageFull: boolean }) => void;
  /** There was no place for something that is still being made. */
  onLimit?: (rejection: Rejection) => void;
}

export interface HeldPlace {
  name: string;
  preview?: string;
  sourceId?: string;
  durationMs?: number;
}

/** What stands behind a draft while it is in the list. */
interface Work {
  progress: Store<number>;
  control?: AbortController;
  /** What to upload, or to read again, when it failed. */
  file?: PickedFile;
  pick?: LibraryPick;
}

/** Redrawing for every chunk that was sent would cost more than the upload. */
const PROGRESS_STEP = 0.03;

const FOR_CODE = 'Choose a picture or video for Korvu Code.';

/** The attachments of one screen. Each is made ready by itself, all side by side. */
export function createAttachmentList(client: ConvexReactClient, options: () => AttachmentOptions) {
  const drafts = createStore<readonly DraftAttachment[]>([]);
  const works = new Map<string, Work>();
  let isOpen = false;

  const draftOf = (id: string) => drafts.get().find((draft) => draft.id === id);

  function change(id: string, fields: Partial<DraftAttachment>): void {
    if (!draftOf(id)) return;
    const changed = (draft: DraftAttachment) => {
      const next = { ...draft, ...fields };
      // A picture is sent under the name that the person sees, and may have named in the text.
      if (next.picture && next.sent && next.sent.name !== next.name) next.sent = { ...next.sent, name: next.name };
      return next;
    };
    drafts.set((all) => all.map((draft) => (draft.id === id ? changed(draft) : draft)));
  }

  function deleteCopies({ uri, sentUri }: DraftAttachment): void {
    deleteCachedCopy(uri);
    deleteCachedCopy(sentUri);
  }

  /** Counts down what one call may take. */
  function allowance() {
    const { uploads } = options();
    let left = uploads ? Math.max(0, uploads.remaining - drafts.get().length) : Infinity;
    return {
      take: () => left > 0 && (left -= 1) >= 0,
      limited: (name: string): Rejection => ({ name, reason: uploads?.usedUp() ?? '', limited: true }),
    };
  }

  const refusalOf = (file: PickedFile) =>
    options().closed ?? attachmentRejection(file, options().localPictures);

  /** Ends what is under way for a draft, and begins anew. */
  function begin(id: string): { work: Work; signal: AbortSignal; end: () => void } {
    const work = works.get(id)!;
    work.control?.abort();
    const control = new AbortController();
    work.control = control;
    const end = () => {
      if (work.control === control) work.control = undefined;
    };
    return { work, signal: control.signal, end };
  }

  /** The file of the library goes, unless it is also that of another attachment. */
  function letGo(fileId: string): void {
    const heir = drafts.get().find(({ kept }) => kept?.fileId === fileId);
    if (heir) change(heir.id, { kept: { fileId, fresh: true } });
    else discardStored(client, fileId);
  }

  async function upload(id: string, file: PickedFile): Promise<void> {
    const { work, signal, end } = begin(id);
    work.file = file;
    const move = (fraction: number) => {
      if (!signal.aborted && (fraction >= 1 || fraction >= work.progress.get() + PROGRESS_STEP)) work.progress.set(fraction);
    };

    let isNoted = false;
    /** Noted as soon as it has landed, so that an equal attachment can't have it dropped. */
    const note = (stored: StoredFile) => {
      if (signal.aborted || !stored.fileId) return;
      isNoted = true;
      change(id, { kept: { fileId: stored.fileId, fresh: stored.fresh } });
    };

    try {
      const toSend = await shrinkForSending(file, signal);
      if (signal.aborted) {
        if (toSend !== file) deleteCachedCopy(toSend.uri);
        return;
      }
      if (toSend !== file) {
        work.file = toSend;
        change(id, { sentUri: toSend.uri });
      }

      if (options().localPictures) {
        const { name, size, type, width, height } = toSend;
        work.progress.set(1);
        change(id, { status: 'ready', sent: { id, name, size, type, ...(width && height && { width, height }) } });
        return;
      }

      const { sent } = await prepareAttachment({
        id,
        file: toSend,
        store: async (record, onProgress) => {
          const stored = await storePicked(client, record, { listed: !options().unlisted, onProgress, signal });
          note(stored);
          return stored;
        },
        readDocument: (args) => client.action(attachmentMarkdown.convert, args),
        onProgress: move,
        onReading: () => {
          work.progress.set(1);
          change(id, { status: 'reading' });
        },
        signal,
      });
      work.progress.set(1);
      change(id, { status: 'ready', sent });
    } catch (error) {
      if (!signal.aborted) fail(id, error);
      else if (error instanceof LandedThenAborted && !isNoted && error.stored.fresh) letGo(error.stored.fileId!);
    } finally {
      end();
    }
  }

  function fail(id: string, error: unknown): void {
    const name = draftOf(id)?.name ?? '';
    if (error instanceof UploadRefused) {
      change(id, { status: 'error', error: error.message });
      options().onRefused?.({ name, message: error.message, storageFull: error.reason === 'storage_full' });
      return;
    }
    console.warn('Couldn’t upload an attachment.', error);
    change(id, { status: 'error', error: 'Couldn’t upload this file. Try again, or remove it.' });
    options().onFailure?.(`Couldn’t upload “${name}”. Tap it to try again, or remove it.`);
  }

  async function read(id: string, pick: LibraryPick): Promise<void> {
    const { work, signal, end } = begin(id);
    work.pick = pick;
    try {
      const sent = await readPick(client, id, pick, signal);
      if (!signal.aborted) change(id, { status: 'ready', size: sent.size, sent });
    } catch (error) {
      if (signal.aborted) return;
      const { reason, problem } = pickFailure(error);
      change(id, { status: 'error', error: reason });
      options().onFailure?.(problem ? reason : `Couldn’t read “${pick.name}”. Tap it to try again, or remove it.`);
    } finally {
      end();
    }
  }

  function drop(id: string): void {
    works.get(id)?.control?.abort();
    works.delete(id);
  }

  function append(taken: readonly DraftAttachment[]): void {
    if (taken.length > 0) drafts.set((all) => [...all, ...taken]);
  }

  function makeDraft(fields: Omit<DraftAttachment, 'id' | 'progress'>): DraftAttachment {
    const draft = { ...fields, id: randomId(), progress: createStore(0) };
    works.set(draft.id, { progress: draft.progress });
    return draft;
  }

  function remove(id: string): void {
    const draft = draftOf(id);
    if (!draft) return;
    drop(id);
    drafts.set((all) => all.filter((other) => other !== draft));
    deleteCopies(draft);
    if (draft.kept?.fresh) letGo(draft.kept.fileId);
  }

  return {
    drafts: drafts as Pick<typeof drafts, 'get' | 'subscribe'>,

    /** The screen is there, until what this gives is called. */
    open() {
      isOpen = true;
      return () => {
        isOpen = false;
        for (const id of [...works.keys()]) drop(id);
        drafts.get().forEach(deleteCopies);
      };
    },

    /** Gives the files that were not taken, with their reasons. */
    add(files: readonly PickedFile[]): Rejection[] {
      if (!isOpen) {
        for (const { uri } of files) deleteCachedCopy(uri);
        return [];
      }
      const uploads = allowance();
      const rejections: Rejection[] = [];
      const taken: { draft: DraftAttachment; file: PickedFile }[] = [];
      for (const file of files) {
        const reason = refusalOf(file);
        if (reason !== undefined || !uploads.take()) {
          rejections.push(reason === undefined ? uploads.limited(file.name) : { name: file.name, reason });
          deleteCachedCopy(file.uri);
          continue;
        }
        const picture = isPicture(file);
        const name = nameOnMessage(file.name, picture, [...drafts.get(), ...taken.map(({ draft }) => draft)]);
        const named = { ...file, name, type: attachmentType(file) };
        taken.push({ file: named, draft: makeDraft({ ...facesOf(named), picture, status: 'uploading' }) });
      }
      append(taken.map(({ draft }) => draft));
      for (const { draft, file } of taken) void upload(draft.id, file);
      return rejections;
    },

    /** The same for pieces of the library. One that is attached already is not attached again. */
    addKept(picks: readonly LibraryPick[]): Rejection[] {
      if (!isOpen) return [];
      const { localPictures, closed } = options();
      const uploads = allowance();
      const rejections: Rejection[] = [];
      const taken: { draft: DraftAttachment; toRead: LibraryPick | null }[] = [];
      for (const pick of picks) {
        const listed = [...drafts.get(), ...taken.map(({ draft }) => draft)];
        if (closed) {
          rejections.push({ name: pick.name, reason: closed });
          continue;
        }
        if (localPictures && !(pick.kind === 'file' && isPicture(pick))) {
          rejections.push({ name: pick.name, reason: FOR_CODE });
          continue;
        }
        if (listed.some((draft) => holdsPick(draft, pick))) continue;
        if (!uploads.take()) {
          rejections.push(uploads.limited(pick.name));
          continue;
        }
        const { ready, draft } = draftOfPick(randomId(), pick);
        if (localPictures && pick.kind === 'file' && 'storageId' in pick.bytes) {
          if (!pick.originalUrl) {
            rejections.push({ name: pick.name, reason: 'The original picture isn’t available.' });
            continue;
          }
          draft.sentUri = pick.originalUrl;
        }
        draft.name = nameOnMessage(pick.name, draft.picture, listed);
        if (draft.sent) draft.sent = { ...draft.sent, name: draft.name };
        works.set(draft.id, { progress: createStore(1) });
        taken.push({ draft, toRead: ready ? null : pick });
      }
      append(taken.map(({ draft }) => draft));
      for (const { draft, toRead } of taken) if (toRead) void read(draft.id, toRead);
      return rejections;
    },

    /** A place for a picture or video that is still being made; null when there is none left. */
    hold({ name, preview, sourceId, durationMs }: HeldPlace): string | null {
      if (!isOpen) return null;
      const { closed, onLimit } = options();
      const uploads = allowance();
      if (closed || !uploads.take()) {
        onLimit?.(closed ? { name, reason: closed } : uploads.limited(name));
        return null;
      }
      const draft = makeDraft({
        name,
        size: 0,
        type: '',
        uri: '',
        picture: true,
        status: 'preparing',
        ...(preview && { preview }),
        ...(sourceId && { sourceId }),
        ...(durationMs && { durationMs }),
      });
      append([draft]);
      return draft.id;
    },

    /** Gives a held place its file. */
    fill(id: string, file: PickedFile, { keepPreview = true } = {}): Rejection[] {
      const held = draftOf(id);
      if (!isOpen || !held) {
        deleteCachedCopy(file.uri);
        return [];
      }
      const reason = refusalOf(file);
      if (reason !== undefined) {
        deleteCachedCopy(file.uri);
        remove(id);
        return [{ name: file.name, reason }];
      }
      const picture = isPicture(file);
      const others = drafts.get().filter((draft) => draft !== held);
      const named = { ...file, name: nameOnMessage(file.name, picture, others), type: attachmentType(file) };
      const { name, size, type, uri, durationMs } = named;
      change(id, {
        name,
        size,
        type,
        uri,
        picture,
        status: 'uploading',
        ...(durationMs && { durationMs }),
        ...(!keepPreview && { preview: undefined }),
      });
      void upload(id, named);
      return [];
    },

    /** Begins a failed one anew. */
    retry(id: string): void {
      const work = works.get(id);
      if (!isOpen || !work) return;
      if (work.file) {
        work.progress.set(0);
        change(id, { status: 'uploading', error: undefined });
        void upload(id, work.file);
      } else if (work.pick) {
        change(id, { status: 'reading', error: undefined });
        void read(id, work.pick);
      }
    },

    remove,

    /** Empties the list for a message. Whoever sends it discards the drafts, or restores them. */
    release(): { sent: SentAttachment[]; drafts: readonly DraftAttachment[] } {
      const released = drafts.get();
      for (const { id } of released) drop(id);
      drafts.set(released.length > 0 ? [] : released);
      return { sent: released.flatMap(({ sent }) => sent ?? []), drafts: released };
    },

    /** Puts released drafts back in front. */
    restore(released: readonly DraftAttachment[]): void {
      if (!isOpen) released.forEach(deleteCopies);
      else if (released.length > 0) drafts.set((all) => [...released, ...all]);
    },

    /** Deletes the local copies of released drafts. */
    discard(released: readonly DraftAttachment[]): void {
      released.forEach(deleteCopies);
    },
  };
}

/** What a tile shows of a file. */
const facesOf = ({ name, size, type, uri, preview, durationMs, sourceId }: PickedFile) => ({
  name,
  size,
  type,
  uri,
  ...(preview && { preview }),
  ...(durationMs && { durationMs }),
  ...(sourceId && { sourceId }),
});
