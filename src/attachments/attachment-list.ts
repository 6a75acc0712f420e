import type { ConvexReactClient } from 'convex/react';

import type { LibraryPick } from '@/foundation/backend/library-pick';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { randomId } from '@/platform/random-id';

import { createAttachmentWork, type WorkOptions } from './attachment-work';
import { deleteCachedCopy } from './cached-copies';
import type { DraftAttachment, PickedFile, Rejection } from './draft-attachment';
import { createDrafts, type HeldDrafts } from './drafts';
import { attachmentRejection, attachmentType, isPicture, NOT_FOR_CODE } from './file-types';
import { holdFile } from './held-files';
import { draftOfPick, holdsPick } from './pick-of';
import { nameOnMessage } from './prepare-attachment';

export interface UploadAllowance {
  /** How many files may still be attached until it is renewed. */
  remaining: number;
  /** Tells that it is used up. */
  usedUp: () => string;
}

export interface AttachmentOptions extends WorkOptions {
  /** Null where the plan has no such limit. */
  uploads?: UploadAllowance | null;
  /** Why nothing can be attached here at all. */
  closed?: string | null;
  /** There was no place for something that is still being made. */
  onLimit?: (rejection: Rejection) => void;
}

interface HeldPlace {
  name: string;
  preview?: string;
  sourceId?: string;
  durationMs?: number;
}

/** The attachments of one screen. They outlive it where they are `held`. */
export function createAttachmentList(client: ConvexReactClient, options: () => AttachmentOptions, held: () => HeldDrafts) {
  const drafts = createDrafts(held);
  const work = createAttachmentWork(client, options, drafts);
  let isOpen = false;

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

  function append(taken: readonly DraftAttachment[]): void {
    if (taken.length > 0) drafts.set((all) => [...all, ...taken]);
  }

  function remove(id: string): void {
    const draft = drafts.find(id);
    if (!draft) return;
    work.drop(id);
    drafts.set((all) => all.filter((other) => other !== draft));
    deleteCopies(draft);
    if (draft.kept) work.letGo(id, draft.kept.fileId);
  }

  return {
    /** The screen is there, until what this gives is called. */
    open() {
      isOpen = true;
      return () => void (isOpen = false);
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
        taken.push({ file: named, draft: work.makeDraft({ ...facesOf(named), picture, status: 'uploading' }) });
      }
      append(taken.map(({ draft }) => draft));
      for (const { draft, file } of taken) work.upload(draft.id, file);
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
          rejections.push({ name: pick.name, reason: NOT_FOR_CODE });
          continue;
        }
        const refusal = pick.kind === 'file' && attachmentRejection(pick);
        if (refusal) {
          rejections.push({ name: pick.name, reason: refusal });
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
        work.adopt(draft);
        if (draft.kept) holdFile(draft.kept.fileId, draft.id);
        taken.push({ draft, toRead: ready ? null : pick });
      }
      append(taken.map(({ draft }) => draft));
      for (const { draft, toRead } of taken) if (toRead) work.read(draft.id, toRead);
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
      const draft = work.makeDraft({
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
      const held = drafts.find(id);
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
      drafts.change(id, {
        name,
        size,
        type,
        uri,
        picture,
        status: 'uploading',
        ...(durationMs && { durationMs }),
        ...(!keepPreview && { preview: undefined }),
      });
      work.upload(id, named);
      return [];
    },

    /** Begins a failed one anew. */
    retry(id: string): void {
      if (isOpen) work.retry(id);
    },

    remove,

    /** Empties the list for a message. Whoever sends it discards the drafts, or gives them back. */
    release(): { sent: SentAttachment[]; drafts: readonly DraftAttachment[] } {
      const released = drafts.get();
      for (const { id } of released) work.drop(id);
      drafts.set(released.length > 0 ? [] : released);
      return { sent: released.flatMap(({ sent }) => sent ?? []), drafts: released };
    },

    /** Deletes the local copies of released drafts. */
    discard(released: readonly DraftAttachment[]): void {
      released.forEach(deleteCopies);
    },
  };
}

export function deleteCopies({ uri, sentUri }: DraftAttachment): void {
  deleteCachedCopy(uri);
  deleteCachedCopy(sentUri);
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
