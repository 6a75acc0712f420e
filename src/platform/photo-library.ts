import { File } from 'expo-file-system';
import {
  addListener,
  Asset,
  AssetField,
  getPermissionsAsync,
  MediaType,
  Query,
  requestPermissionsAsync,
} from 'expo-media-library';

export interface LibraryPhoto {
  id: string;
  filename?: string;
  /** Of videos only; 0 when the library does not tell. */
  videoDurationMs?: number;
}

interface LibraryPermission {
  granted: boolean;
  /** Whether the system would still show its question. */
  canAskAgain: boolean;
}

/** The phone's own pictures and videos. */
export interface PhotoLibrary {
  permission(): Promise<LibraryPermission>;
  askPermission(): Promise<LibraryPermission>;
  /** The newest first. */
  page(kinds: readonly ('image' | 'video')[], offset: number, limit: number): Promise<LibraryPhoto[]>;
  /** Where an item's file lies. */
  fileOf(id: string): Promise<{ uri: string; name: string; type: string; size: number }>;
  onChange(listener: () => void): () => void;
}

const TYPES = { image: MediaType.IMAGE, video: MediaType.VIDEO };

export const photoLibrary: PhotoLibrary = {
  permission: () => getPermissionsAsync(false, ['photo', 'video']),
  askPermission: () => requestPermissionsAsync(false, ['photo', 'video']),
  async page(kinds, offset, limit) {
    const items = await new Query()
      .within(
        AssetField.MEDIA_TYPE,
        kinds.map((kind) => TYPES[kind]),
      )
      .orderBy({ key: AssetField.CREATION_TIME, ascending: false })
      .offset(offset)
      .limit(limit)
      .exeForMetadata();
    return items.map(({ id, filename, mediaType, duration }) => ({
      id,
      ...(filename && { filename }),
      ...(mediaType === MediaType.VIDEO && { videoDurationMs: duration ?? 0 }),
    }));
  },
  async fileOf(id) {
    const file = new File(await new Asset(id).getUri());
    return { uri: file.uri, name: file.name, type: file.type, size: file.info().size ?? 0 };
  },
  onChange(listener) {
    const subscription = addListener(listener);
    return () => subscription.remove();
  },
};
