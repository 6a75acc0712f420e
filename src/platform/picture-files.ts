import { requireOptionalNativeModule } from 'expo';
import { Directory, File, Paths } from 'expo-file-system';
import { Image } from 'expo-image';
import type * as Library from 'expo-media-library';
import { shareAsync } from 'expo-sharing';
import { Platform } from 'react-native';

/** A file for as long as a picture is on its way to somewhere else. */
export interface ScratchFile {
  write(bytes: Uint8Array<ArrayBuffer>): void;
  /** Takes the place of what another file on this device holds. */
  copy(address: string): Promise<void>;
  download(url: string): Promise<void>;
  /** The first bytes. */
  head(length: number): Promise<Uint8Array>;
  /** Others tell a picture's kind by its name. */
  setExtension(extension: string): void;
  /** Removes it, if it is there. */
  remove(): void;
}

export interface PictureFiles<F extends ScratchFile = ScratchFile> {
  /** Whether this build can add to the person's photos. */
  canSave: boolean;
  /** Photo libraries hold no drawings. */
  takesDrawings: boolean;
  /** A new file. Its name has no extension yet. */
  scratch(name: string): F;
  /** Whether the person lets the app add to their photos. The system asks them if it has not yet. */
  mayAdd(): Promise<boolean>;
  add(file: F): Promise<void>;
  /** Opens the system's share sheet. What takes the file may read it long after the sheet has gone. */
  share(file: F): Promise<void>;
}

const FOLDER = 'saving-images';
/** From Android 11 on, adding needs no permission. On 10 the system wouldn't, but the package does. */
const ANDROID_11 = 30;

let isFolderReady = false;

/** What an earlier run has left there goes. */
function readyFolder(): Directory {
  const folder = new Directory(Paths.cache, FOLDER);
  if (!isFolderReady && folder.exists) folder.delete();
  folder.create({ intermediates: true, idempotent: true });
  isFolderReady = true;
  return folder;
}

class PhoneFile implements ScratchFile {
  file: File;
  constructor(name: string) {
    this.file = new File(readyFolder(), name);
  }
  write(bytes: Uint8Array<ArrayBuffer>) {
    this.file.write(bytes);
  }
  copy(address: string) {
    return new File(address).copy(this.file, { overwrite: true });
  }
  async download(url: string) {
    // The image view keeps what it has shown.
    const shown = await Image.getCachePathAsync(url).catch(() => null);
    if (shown) {
      try {
        await this.copy(shown.startsWith('/') ? `file://${shown}` : shown);
        return;
      } catch {
        // The cache may have been emptied meanwhile.
      }
    }
    await File.downloadFileAsync(url, this.file, { idempotent: true });
  }
  async head(length: number) {
    const handle = this.file.open();
    try {
      return handle.readBytes(length);
    } finally {
      handle.close();
    }
  }
  setExtension(extension: string) {
    this.file.rename(`${this.file.name}.${extension}`);
  }
  remove() {
    try {
      if (this.file.exists) this.file.delete();
    } catch {
      // It goes at the next start.
    }
  }
}

/** The package can't even be loaded in a build without the library. */
const library = () => require('expo-media-library') as typeof Library;

export const pictureFiles: PictureFiles<PhoneFile> = {
  canSave: requireOptionalNativeModule('ExpoMediaLibraryNext') !== null,
  takesDrawings: false,
  scratch: (name) => new PhoneFile(name),
  async mayAdd() {
    if (Platform.OS === 'android' && Platform.Version >= ANDROID_11) return true;
    const { getPermissionsAsync, requestPermissionsAsync } = library();
    const { granted, canAskAgain } = await getPermissionsAsync(true);
    return granted || (canAskAgain && (await requestPermissionsAsync(true)).granted);
  },
  async add({ file }) {
    await library().Asset.create(file.uri);
  },
  share: ({ file }) => shareAsync(file.uri),
};
