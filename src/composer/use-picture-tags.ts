import { useMemo } from 'react';

import type { Attachments } from '@/attachments/use-attachments';
import { useSteadyCallback } from '@/platform/steady-callback';

import type { Draft } from './draft';
import { attachmentOf, deletedImageTag, insertImageTag, removeImageTags, type ImageTag, type ImageTarget } from './image-tags';

interface Options {
  draft: Draft;
  files: Attachments;
  /** The pictures that the text can name, and where it does. */
  images: readonly ImageTarget[];
  tags: readonly ImageTag[];
  focusSoon: () => void;
}

/** Keeps the text and the pictures that it names together. */
export function usePictureTags({ draft, files, images, tags, focusSoon }: Options) {
  /** By attachment id. */
  const imageNames = useMemo(() => new Map(images.map(({ id, name }) => [attachmentOf(id), name])), [images]);

  const nameImage = useSteadyCallback((name: string) => {
    const edited = insertImageTag(draft.get().text, draft.selection, name);
    draft.replace(edited.text, edited.caret);
    focusSoon();
  });
  const removeFile = useSteadyCallback((id: string) => {
    const { text, caret } = draft.get();
    const edited = removeImageTags(text, caret ?? text.length, tags, id);
    if (edited) draft.replace(edited.text, edited.caret);
    files.remove(id);
  });

  /** Whether a change of the text deleted the end of a name, which takes the rest of it along. */
  function deletesTag(next: string): boolean {
    const edited = deletedImageTag(draft.get().text, next, tags);
    if (edited) draft.replace(edited.text, edited.caret);
    return edited !== null;
  }

  return { imageNames, nameImage, removeFile, deletesTag };
}
