import { File, Paths } from 'expo-file-system';

/** Profile photos in the cache folder, each under a name of its own. */
export interface ProfilePhotos {
  /** The address of a photo that lies there whole, or null. */
  find(name: string): string | null;
  /** Fetches a photo and gives its address. */
  fetch(name: string, url: string): Promise<string>;
  /** Removes every photo whose name begins so. */
  removeAll(beginning: string): void;
}

export const profilePhotos: ProfilePhotos = {
  find(name) {
    const file = new File(Paths.cache, name);
    return file.exists ? file.uri : null;
  },
  async fetch(name, url) {
    // What is cut off on its way must not pass for the photo later.
    const part = new File(Paths.cache, `${name}.part`);
    if (part.exists) part.delete();
    await File.downloadFileAsync(url, part, { idempotent: true });
    part.rename(name);
    return new File(Paths.cache, name).uri;
  },
  removeAll(beginning) {
    for (const entry of Paths.cache.list()) {
      if (entry instanceof File && entry.name.startsWith(beginning)) entry.delete();
    }
  },
};
