/*
 * Turns an item of the library into a pick, and a pick into a draft attachment. Documents and
 * pages become picks without bytes, so their drafts start out as reading. A file brings a storage
 * id or a URL, and its draft is ready at once, with its sent form already built, unless its stored
 * bytes still have to be read. `holdsPick` matches a draft with a pick by file id, or by kind and
 * item id together.
 */
import type { LibraryFilePick, LibraryPick } from '@/foundation/backend/library-pick';
import { createStore } from '@/foundation/store';

import type { DraftAttachment } from './draft-attachment';
import { attachmentType, isPicture } from './file-types';
import { keptNeedsReading, pixelsOf } from './prepare-attachment';

/** What is read of an item of the library. */
type PickableItem = { id: string; name: string } & (
  | { kind: 'document'; format: string; fileName?: string | null }
  | { kind: 'page'; runtime: string }
  | {
      kind: 'file';
      type: string;
      size: number;
      fileKind?: string;
      storageId?: string | null;
      url?: string | null;
      thumbUrl?: string | null;
      width?: number | null;
      height?: number | null;
    }
);

/** How an item of the library is attached; null when it can't be. */
export function pickOf(item: PickableItem): LibraryPick | null {
  const { id, name } = item;
  // A document named "Plan" becomes "Plan.md", or "Plan.txt" when its format is code. A file name
  // of its own goes first, unless it is empty.
  if (item.kind === 'document') {
    const isCode = item.format === 'code';
    return {
      kind: 'document',
      itemId: id,
      variant: item.format,
      name: item.fileName || `${name}.${isCode ? 'txt' : 'md'}`,
      type: isCode ? 'text/plain' : 'text/markdown',
    };
  }
  if (item.kind === 'page') {
    const extension = item.runtime === 'react' ? 'jsx' : 'html';
    return { kind: 'page', itemId: id, variant: item.runtime, name: `${name}.${extension}`, type: 'text/plain' };
  }

  const { storageId, url, type, size, width, height, thumbUrl, fileKind } = item;
  // Without a storage id or a URL there are no bytes to attach. The `url!` below relies on this
  // check.
  if (!storageId && !url) return null;
  const isImage = fileKind === 'image';
  return {
    kind: 'file',
    fileId: id,
    bytes: storageId ? { storageId } : { url: url! },
    name,
    type,
    size,
    ...(width && height && { width, height }),
    ...(storageId && url && { originalUrl: url }),
    ...(isImage && thumbUrl && { preview: thumbUrl }),
  };
}

/** Also true when the file was uploaded from the phone and the library knew it. */
export const holdsPick = ({ kept, library }: Pick<DraftAttachment, 'kept' | 'library'>, pick: LibraryPick) =>
  pick.kind === 'file' ? kept?.fileId === pick.fileId : library?.kind === pick.kind && library.id === pick.itemId;

/** A pick that is attached as it lies in the library. */
export const sentAsItIs = (id: string, pick: LibraryFilePick) => {
  // Spreading the bytes puts `storageId` or `url` directly on the result. `pixelsOf` gives
  // undefined for anything but a picture of known size, and spreading that adds nothing.
  const type = attachmentType(pick);
  return { id, name: pick.name, size: pick.size, type, ...pick.bytes, ...pixelsOf(type, pick) };
};

/** The pick as an attachment, and whether it is ready without being read. */
export function draftOfPick(id: string, pick: LibraryPick): { ready: boolean; draft: DraftAttachment } {
  const common = { id, name: pick.name, uri: '', progress: createStore(1) };
  if (pick.kind !== 'file') {
    const { kind, type, itemId } = pick;
    const draft: DraftAttachment = { ...common, size: 0, type, picture: false, status: 'reading', library: { kind, id: itemId } };
    return { ready: false, draft };
  }
  // Only stored bytes can wait to be read. A file known by its URL alone is ready whatever its
  // type, in line with `readPick`, which passes such a file on unread.
  const ready = !('storageId' in pick.bytes && keptNeedsReading(pick));
  const picture = isPicture(pick);
  return {
    ready,
    draft: {
      ...common,
      size: pick.size,
      type: attachmentType(pick),
      picture,
      ...(picture && pick.preview && { preview: pick.preview }),
      kept: { fileId: pick.fileId, fresh: false },
      ...(ready ? { status: 'ready', sent: sentAsItIs(id, pick) } : { status: 'reading' }),
    },
  };
}
