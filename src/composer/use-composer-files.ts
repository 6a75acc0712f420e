import { useEffect, useMemo, useRef } from 'react';
import type { View } from 'react-native';

import type { AttachmentOptions } from '@/attachments/attachment-list';
import type { PickedFile } from '@/attachments/draft-attachment';
import type { Notice } from '@/attachments/notice';
import { photoLeftBehind } from '@/attachments/pick-from-phone';
import { rejectionNotice } from '@/attachments/rejection-notice';
import { useAttachments, type Attachments } from '@/attachments/use-attachments';
import type { LibraryPick } from '@/foundation/backend/library-pick';
import { useSteadyCallback } from '@/platform/steady-callback';
import { NO_LOCKED_FILES } from '@/thread-data/locked-replies';
import { pastedMedia } from '@/platform/pasted-media';
import { hasLock } from '@/thread-data/locks';
import { useLock } from '@/thread-data/use-lock';

import { heldFiles, type WrittenFor } from './chat-words';

interface Options {
  chat: WrittenFor;
  uploads: AttachmentOptions['uploads'];
  say: (notice: Notice | null) => void;
}

/** The files of the message being written, with everything that is told about them. */
export function useComposerFiles({ chat, uploads, say }: Options) {
  const isLocked = hasLock(useLock(chat.threadId));
  const options: AttachmentOptions = {
    unlisted: chat.temporary,
    uploads,
    closed: isLocked ? NO_LOCKED_FILES : null,
    onFailure: (message) => say({ message }),
    onRefused: ({ message, storageFull }) =>
      say({ message, ...(storageFull && { action: 'upgrade', upgradeReason: 'storage_full', tone: 'limit' }) }),
    onLimit: (rejection) => say(rejectionNotice([rejection])),
  };
  const files = useAttachments(options, heldFiles(chat));

  const addFiles = useSteadyCallback((picked: readonly PickedFile[]) => {
    const rejections = files.add(picked);
    say(rejectionNotice(rejections));
    return rejections;
  });
  const retry = useSteadyCallback((id: string) => {
    say(null);
    files.retry(id);
  });
  const attach = useSteadyCallback((picks: readonly LibraryPick[]) => files.addKept(picks));
  const askAbout = useSteadyCallback((pick: LibraryPick) => say(rejectionNotice(files.addKept([pick]))));

  useEffect(() => void photoLeftBehind().then((photos) => photos.length > 0 && addFiles(photos)), [addFiles]);
  useEffect(
    () =>
      pastedMedia.subscribe(
        (file) => void addFiles([file]),
        (kind) => {
          const what = kind === 'video' ? 'this video' : 'this picture';
          say({ message: `Couldn’t paste ${what}. Attach it with the + button instead.` });
        },
      ),
    [addFiles, say],
  );
  useEffect(() => () => pastedMedia.setAccepts(false), []);

  return { files, addFiles, retry, attach, askAbout };
}

/** The tiles as they are drawn, to be measured when their message leaves. */
export function useTileViews({ attachments }: Attachments) {
  const views = useRef(new Map<string, View>());
  const onTileView = useSteadyCallback((id: string, view: View | null) => {
    if (view) views.current.set(id, view);
    else views.current.delete(id);
  });
  return useMemo(
    () => ({ onTileView, inOrder: () => attachments.map(({ id }) => views.current.get(id)) }),
    [onTileView, attachments],
  );
}
