import { File } from 'expo-file-system';

/** Files outside the app's own folders, such as pictures that the person picked. */
export interface LocalFile {
  /** Whether there still is a file at a "file://" address. Throws when that can't be told. */
  exists(address: string): boolean;
}

export const localFile = {
  exists: (address) => new File(address).exists,
} satisfies LocalFile;
