import mark from '@assets/notification-icon.png';
import { Asset } from 'expo-asset';

import { localFile } from '@/platform/local-file';
import { sharedFolder } from '@/platform/shared-folder';

const NAME = 'voice-mark-white-108.png';

let placed: Promise<string> | undefined;

/** Puts the app's white mark where the lock screen can read it, and gives its address: empty when it can't be there. */
export const placeWhiteMark = (folder: string | null): Promise<string> => (placed ??= place(folder));

async function place(address: string | null): Promise<string> {
  if (!address) return '';
  try {
    const folder = sharedFolder(address);
    if (!folder.has(NAME)) {
      const { localUri } = await Asset.fromModule(mark as number).downloadAsync();
      if (!localUri) return '';
      folder.write(NAME, await localFile.bytes(localUri));
    }
    return `${address.replace(/\/?$/, '/')}${NAME}`;
  } catch (error) {
    console.warn('Couldn’t place the Korvu mark for the Live Activity.', error);
    return '';
  }
}
