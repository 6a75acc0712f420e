import { Directory, File } from 'expo-file-system';

/** A folder by its "file:///" address, outside the app's own ones. Every operation throws when the phone can't do it. */
export interface SharedFolder {
  /** Makes the folder, and those it lies in, unless it is there. */
  make(): void;
  has(name: string): boolean;
  /** The text of a file, or null when there is none. */
  read(name: string): string | null;
  write(name: string, content: string | Uint8Array): void;
  remove(name: string): void;
  /** Removes the folder with everything in it. */
  removeAll(): void;
}

export function sharedFolder(address: string): SharedFolder {
  const folder = new Directory(address);
  const file = (name: string) => new File(folder, name);
  return {
    make: () => folder.create({ intermediates: true, idempotent: true }),
    has: (name) => file(name).exists,
    read: (name) => (file(name).exists ? file(name).textSync() : null),
    write: (name, content) => file(name).write(content),
    remove(name) {
      if (file(name).exists) file(name).delete();
    },
    removeAll() {
      if (folder.exists) folder.delete();
    },
  };
}
