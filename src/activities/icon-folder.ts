import { number, record, text } from '@/foundation/readers';
import { sharedFolder, type SharedFolder } from '@/platform/shared-folder';

import { fingerprint, pictureOf, type TilePicture } from './picture-source';

const INDEX = 'index.json';
export const MOST_ICONS = 40;

interface Entry {
  /** The fingerprint of the source that the tile was drawn of. */
  drawn: string;
  /** When the tile was last looked after. */
  at: number;
}

/** Where the pictures of projects lie, as an address that ends in a slash. The kit's folder may be missing. */
export const iconFolderOf = (widgetFolder: string | null): string | null =>
  widgetFolder?.startsWith('file:///') ? `${widgetFolder.replace(/\/?$/, '/')}project-icons/` : null;

export function forgetIconFiles(widgetFolder: string | null): void {
  const address = iconFolderOf(widgetFolder);
  try {
    if (address) sharedFolder(address).removeAll();
  } catch {
    // The folder is in the system's hands too.
  }
}

const fileOf = (key: string) => `${key}.png`;

/** Keeps a project's tile in step with its picture. True when a file has changed. */
export function storeIcon(
  address: string,
  key: string,
  source: string | null,
  draw: (picture: TilePicture) => Uint8Array | null,
): boolean {
  const folder = sharedFolder(address);
  folder.make();
  const index = readIndex(folder);

  let hasChanged: boolean;
  if (source === null) {
    folder.remove(fileOf(key));
    hasChanged = index.delete(key);
  } else {
    const drawn = fingerprint(source);
    hasChanged = index.get(key)?.drawn !== drawn || !folder.has(fileOf(key));
    if (hasChanged) {
      const picture = pictureOf(source);
      const tile = picture && draw(picture);
      if (!tile) return false;
      folder.write(fileOf(key), tile);
    }
    index.set(key, { drawn, at: Date.now() });
  }

  const byAge = [...index].sort(([, one], [, other]) => other.at - one.at);
  for (const [old] of byAge.slice(MOST_ICONS)) folder.remove(fileOf(old));
  folder.write(INDEX, JSON.stringify(Object.fromEntries(byAge.slice(0, MOST_ICONS))));
  return hasChanged;
}

/** A missing or damaged index counts as empty: the tiles are drawn again. */
function readIndex(folder: SharedFolder): Map<string, Entry> {
  try {
    const index: unknown = JSON.parse(folder.read(INDEX) ?? '{}');
    if (Array.isArray(index)) return new Map();
    return new Map(
      Object.entries(record(index) ?? {}).flatMap(([key, entry]) => {
        const [drawn, at] = [text(record(entry)?.drawn), number(record(entry)?.at)];
        return drawn !== undefined && at !== undefined ? [[key, { drawn, at }] as const] : [];
      }),
    );
  } catch {
    return new Map();
  }
}
