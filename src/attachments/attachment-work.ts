import type { ConvexReactClient } from 'convex/react';

import type { LibraryPick } from '@/foundation/backend/library-pick';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, type Store } from '@/foundation/store';
import { randomId } from '@/platform/random-id';

import { deleteCachedCopy } from './cached-copies';
import type { DraftAttachment, PickedFile } from './draft-attachment';
import type { Drafts } from './drafts';
import { faceOf } from './face-of';
import { holdFile, letFileGo } from './held-files';
import { documentReader, LandedThenAborted, prepareAttachment } from './prepare-attachment';
import { pickFailure, readPick } from './read-pick';
import { shrinkForSending } from './shrink-pictures';
import { discardStored, storePicked, UploadRefused, type StoredFile } from './store-file';

export interface WorkOptions {
  /** Pictures and videos for a code session: they stay on the phone. */
  localPictures?: boolean;
  /** Keeps the files out of the person's library. */
  unlisted?: boolean;
  /** Something could not be made ready. */
  onFailure?: (sentence: string) => void;
  /** The library did not take a file. */
  onRefused?: (refusal: { name: string; message: string; storageFull: boolean }) => void;
}

/** What stands behind a draft while it is in the list. */
interface Work {
  progress: Store<number>;
  control?: AbortController;
  /** What to upload, or to read again, when it failed. */
  file?: PickedFile;
  pick?: LibraryPick;
}

interface Storing {
  progress: Store<number>;
  signal: AbortSignal;
  note: (stored: StoredFile) => void;
}

/** Redrawing for every chunk that was sent would cost more than the upload. */
const PROGRESS_STEP = 0.03;

/** By draft. It goes on while the list that began it is out of sight, and the next one there takes it over. */
const works = new Map<string, Work>();
forgetOnSignOut('work on attachments', () => {
  for (const { control, file } of works.values()) {
    control?.abort();
    deleteCachedCopy(file?.uri);
  }
  works.clear();
});

/** Makes drafts ready to be sent, each by itself, all side by side. */
export function createAttachmentWork(client: ConvexReactClient, options: () => WorkOptions, drafts: Drafts) {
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

  function letGo(id: string, fileId: string): void {
    if (letFileGo(fileId, id)) discardStored(client, fileId);
  }

  async function upload(id: string, file: PickedFile): Promise<void> {
    const { work, signal, end } = begin(id);
    work.file = file;
    const { progress } = work;

    let isNoted = false;
    /** Noted as soon as it has landed, so that an equal attachment can't have it dropped. */
    const note = (stored: StoredFile) => {
      if (signal.aborted || !stored.fileId) return;
      isNoted = true;
      holdFile(stored.fileId, id, stored.fresh);
      drafts.change(id, { kept: { fileId: stored.fileId, fresh: stored.fresh } });
    };

    try {
      const toSend = await shrinkForSending(file, signal);
      if (signal.aborted) {
        if (toSend !== file) deleteCachedCopy(toSend.uri);
        return;
      }
      if (toSend !== file) {
        work.file = toSend;
        drafts.change(id, { sentUri: toSend.uri });
      }
      // Whoever sends it at once may get it back, too.
      const drawing = faceOf(id, toSend);
      const sent = options().localPictures ? sentFromHere(id, toSend) : await store(id, toSend, { progress, signal, note });
      progress.set(1);
      drafts.change(id, { status: 'ready', sent, face: await drawing });
    } catch (error) {
      if (!signal.aborted) fail(id, error);
      else if (error instanceof LandedThenAborted && !isNoted && error.stored.fresh) {
        holdFile(error.stored.fileId!, id, true);
        letGo(id, error.stored.fileId!);
      }
    } finally {
      end();
    }
  }

  async function store(id: string, file: PickedFile, { progress, signal, note }: Storing) {
    const { sent } = await prepareAttachment({
      id,
      file,
      store: async (record, onProgress) => {
        const stored = await storePicked(client, record, { listed: !options().unlisted, onProgress, signal });
        note(stored);
        return stored;
      },
      readDocument: documentReader(client),
      onProgress(fraction) {
        if (!signal.aborted && (fraction >= 1 || fraction >= progress.get() + PROGRESS_STEP)) progress.set(fraction);
      },
      onReading() {
        progress.set(1);
        drafts.change(id, { status: 'reading' });
      },
      signal,
    });
    return sent;
  }

  function fail(id: string, error: unknown): void {
    const name = drafts.find(id)?.name ?? '';
    if (error instanceof UploadRefused) {
      drafts.change(id, { status: 'error', error: error.message });
      options().onRefused?.({ name, message: error.message, storageFull: error.reason === 'storage_full' });
      return;
    }
    console.warn('Couldn’t upload an attachment.', error);
    drafts.change(id, { status: 'error', error: 'Couldn’t upload this file. Try again, or remove it.' });
    options().onFailure?.(`Couldn’t upload “${name}”. Tap it to try again, or remove it.`);
  }

  async function read(id: string, pick: LibraryPick): Promise<void> {
    const { work, signal, end } = begin(id);
    work.pick = pick;
    try {
      const sent = await readPick(client, id, pick, signal);
      if (!signal.aborted) drafts.change(id, { status: 'ready', size: sent.size, sent });
    } catch (error) {
      if (signal.aborted) return;
      const { reason, problem } = pickFailure(error);
      drafts.change(id, { status: 'error', error: reason });
      options().onFailure?.(problem ? reason : `Couldn’t read “${pick.name}”. Tap it to try again, or remove it.`);
    } finally {
      end();
    }
  }

  function drop(id: string): void {
    works.get(id)?.control?.abort();
    works.delete(id);
  }

  return {
    /** A draft whose file is to be uploaded. */
    makeDraft(fields: Omit<DraftAttachment, 'id' | 'progress'>): DraftAttachment {
      const draft = { ...fields, id: randomId(), progress: createStore(0) };
      works.set(draft.id, { progress: draft.progress });
      return draft;
    },
    /** Takes over a piece of the library. */
    adopt(draft: DraftAttachment): void {
      works.set(draft.id, { progress: createStore(1) });
      void faceOf(draft.id, draft).then((face) => face && drafts.change(draft.id, { face }));
    },

    upload: (id: string, file: PickedFile) => void upload(id, file),
    read: (id: string, pick: LibraryPick) => void read(id, pick),

    /** Begins a failed one anew. */
    retry(id: string): void {
      const { file, pick, progress } = works.get(id) ?? {};
      if (file) {
        progress?.set(0);
        drafts.change(id, { status: 'uploading', error: undefined });
        void upload(id, file);
      } else if (pick) {
        drafts.change(id, { status: 'reading', error: undefined });
        void read(id, pick);
      }
    },

    letGo,
    /** Ends what is under way for a draft, for good. */
    drop,
  };
}

/** A picture that stays on the phone. */
const sentFromHere = (id: string, { name, size, type, width, height }: PickedFile) => ({
  id,
  name,
  size,
  type,
  ...(width && height && { width, height }),
});
