import type { DraftAttachment } from '@/attachments/draft-attachment';
import { isVideoType } from '@/attachments/file-types';

import { insertWords, type Edited, type Selected } from './draft-edits';

/** An attached picture, as it can be named in the text. */
export interface ImageTarget {
  kind: 'file';
  id: string;
  name: string;
  description: string;
  fileType: string;
  previewUrl: string;
}

/** Where the text names an attached picture: an "@" and its name. */
export interface ImageTag {
  start: number;
  end: number;
  mention: Pick<ImageTarget, 'id' | 'previewUrl'>;
}

const PICTURE = 'image:';
const targetId = (attachmentId: string) => `${PICTURE}${attachmentId}`;

/** The attachment that a target stands for. */
export const attachmentOf = (imageId: string) => imageId.slice(PICTURE.length);

export const isImageTag = ({ mention }: { mention: { id: string } }) => mention.id.startsWith(PICTURE);

type Pictured = Pick<DraftAttachment, 'id' | 'name' | 'type' | 'uri' | 'preview' | 'picture' | 'status'>;

export const imageTargets = (attachments: readonly Pictured[]): ImageTarget[] =>
  attachments
    .filter(({ picture, type, status }) => picture && !isVideoType(type) && status !== 'preparing')
    .map(({ id, name, type, preview, uri }) => ({
      kind: 'file',
      id: targetId(id),
      name,
      description: 'Attached image',
      fileType: type,
      previewUrl: preview ?? uri,
    }));

/** Names a picture in place of the selection and of an "@" typed for it. The caret goes behind the space after it. */
export function insertImageTag(text: string, selected: Selected, name: string): Edited {
  const start = selected?.start ?? text.length;
  const hasTypedAt = /(^|\s)@$/.test(text.slice(0, start));
  const replaced = { start: hasTypedAt ? start - 1 : start, end: selected?.end ?? start };
  const { text: tagged, caret } = insertWords(text, replaced, `@${name}`);
  const space = tagged.charAt(caret) === ' ' ? '' : ' ';
  return { text: tagged.slice(0, caret) + space + tagged.slice(caret), caret: caret + 1 };
}

/** Null when the text never named the picture. */
export function removeImageTags(
  text: string,
  caret: number,
  tags: readonly ImageTag[],
  attachmentId: string,
): Edited | null {
  const named = tags.filter(({ mention }) => mention.id === targetId(attachmentId));
  if (named.length === 0) return null;
  return named.reduceRight<Edited>(
    (edited, { start, end }) => {
      const cutEnd = edited.text.charAt(end) === ' ' ? end + 1 : end;
      return {
        text: edited.text.slice(0, start) + edited.text.slice(cutEnd),
        caret: edited.caret > start ? Math.max(start, edited.caret - (cutEnd - start)) : edited.caret,
      };
    },
    { text, caret },
  );
}

/** A tag goes as a whole: what to do when its last character was deleted, and null for any other change. */
export function deletedImageTag(previous: string, next: string, tags: readonly ImageTag[]): Edited | null {
  if (next.length !== previous.length - 1) return null;
  const deleted = tags.find(({ end }) => next === previous.slice(0, end - 1) + previous.slice(end));
  return deleted
    ? { text: previous.slice(0, deleted.start) + previous.slice(deleted.end), caret: deleted.start }
    : null;
}
