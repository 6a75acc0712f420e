import { File, Paths } from 'expo-file-system';

/** Files outside the app's own folders, such as pictures that the person picked, and the copies that pickers make. */
export interface LocalFile {
  /** Whether there still is a file at a "file://" address. Throws when that can't be told. */
  exists(address: string): boolean;
  /** In bytes. */
  size(address: string): Promise<number>;
  bytes(address: string): Promise<Uint8Array<ArrayBuffer>>;
  /** Puts a new file into the cache folder, under a name that no other file has, and gives its address. */
  write(name: string, content: string | Uint8Array<ArrayBuffer>, type: string): string;
  /** Whether the address lies in the cache folder, where pickers and the app itself put their copies. */
  isCopy(address: string): boolean;
  remove(address: string): void;
}

function remove(address: string) {
  const file = new File(address);
  if (file.exists) file.delete();
}

export const localFile: LocalFile = {
  exists: (address) => new File(address).exists,
  size: async (address) => new File(address).info().size ?? 0,
  bytes: (address) => new File(address).bytes(),
  write(name, content) {
    const file = new File(Paths.cache, name);
    try {
      file.write(content);
    } catch (error) {
      remove(file.uri);
      throw error;
    }
    return file.uri;
  },
  isCopy: (address) => address.startsWith(Paths.cache.uri),
  remove,
};
