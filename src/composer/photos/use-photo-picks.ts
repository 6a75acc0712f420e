import { useLayoutEffect, useMemo, useRef } from 'react';

import type { Notice } from '@/attachments/notice';
import { rejectionNotice } from '@/attachments/rejection-notice';
import type { Attachments } from '@/attachments/use-attachments';
import { detent } from '@/foundation/haptics';
import { useSteadyCallback } from '@/platform/steady-callback';
import type { LibraryPhoto } from '@/platform/photo-library';

import { libraryPhotoFile, thumbnailUri } from './photo-files';

/** The attachments, as far as pictures that are still being made need them. */
export type PictureList = Pick<Attachments, 'attachments' | 'hold' | 'fill' | 'remove'>;
export type Say = (notice: Notice | null) => void;

/** Which photos of the library are in the message, and a tap that puts one in or takes it out. */
export function usePhotoPicks({ attachments, hold, fill, remove }: PictureList, say: Say) {
  const pairs = JSON.stringify(attachments.flatMap(({ id, sourceId }) => (sourceId ? [[sourceId, id]] : [])));
  /** The attachments by the ids of their photos. It changes with the picks alone, and not with each upload. */
  const picked = useMemo<ReadonlyMap<string, string>>(() => new Map(JSON.parse(pairs) as [string, string][]), [pairs]);

  // Two quick taps can come before the first one is drawn.
  const latest = useRef(new Map(picked));
  useLayoutEffect(() => {
    latest.current = new Map(picked);
  }, [picked]);

  const toggle = useSteadyCallback((photo: LibraryPhoto) => {
    detent();
    const { id, filename, videoDurationMs } = photo;
    const attachmentId = latest.current.get(id);
    if (attachmentId !== undefined) {
      remove(attachmentId);
      latest.current.delete(id);
      return;
    }
    const isVideo = videoDurationMs !== undefined;
    const held = hold({
      name: filename ?? (isVideo ? 'Video' : 'Photo'),
      preview: thumbnailUri(photo),
      sourceId: id,
      ...(videoDurationMs && { durationMs: videoDurationMs }),
    });
    if (held === null) return;
    latest.current.set(id, held);

    libraryPhotoFile(photo).then(
      (file) => say(rejectionNotice(fill(held, file))),
      (error: unknown) => {
        console.warn('Couldn’t prepare a photo from the library.', error);
        remove(held);
        const message = isVideo
          ? 'Couldn’t load that video. Try selecting it from All Photos.'
          : 'Couldn’t add that photo. Try again?';
        say({ message });
      },
    );
  });

  return { picked, toggle };
}
