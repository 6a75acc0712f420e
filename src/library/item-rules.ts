import { pickOf } from '@/attachments/pick-of';
import { ARTIFACT_ICONS } from '@/files/artifact-icons';
import { describeFile } from '@/foundation/file-kinds/describe-file';
import { FILE_ICONS } from '@/foundation/file-kinds/file-icons';
import { formatSize } from '@/foundation/file-kinds/format-size';
import type { IconPair } from '@/foundation/icon';
import { formatThreadDate } from '@/foundation/thread-dates';

import type { FileItem, LibraryItem } from './item';

/** What an item is, in a word or two. */
export function kindOf(item: LibraryItem): string {
  if (item.kind === 'document') return item.format === 'code' ? 'Code file' : 'Document';
  if (item.kind === 'page') return item.runtime === 'react' ? 'App' : 'Page';
  return describeFile(item).label;
}

export function glyphOf(item: LibraryItem): IconPair {
  if (item.kind === 'document') return ARTIFACT_ICONS[item.format === 'code' ? 'code' : 'document'];
  if (item.kind === 'page') return ARTIFACT_ICONS[item.runtime === 'react' ? 'app' : 'page'];
  return FILE_ICONS[describeFile(item).glyph];
}

/** The line under an item's name. `today` is the midnight that the day began with. */
export function detailOf(item: LibraryItem, today: number): string {
  const size = item.kind === 'file' && item.size > 0 ? [formatSize(item.size)] : [];
  return [kindOf(item), ...size, formatThreadDate(item.createdAt, today)].join(' · ');
}

/** Whether an item can go into a chat. */
export const canAttach = (item: LibraryItem): boolean => pickOf(item) !== null;

export const isPictureFile = (item: LibraryItem): item is FileItem => item.kind === 'file' && item.fileKind === 'image';

export function canShare(item: LibraryItem): boolean {
  if (item.kind === 'page') return item.shortId !== null;
  return item.kind === 'document' || item.url !== null;
}

/** Only files can be taken back. */
export const isShared = (item: LibraryItem): boolean => item.kind === 'file' && item.shareId !== null;

/** What a share link names, when there is one already. */
export const knownToken = (item: LibraryItem): string | null => (item.kind === 'file' ? item.shareId : item.shortId);
