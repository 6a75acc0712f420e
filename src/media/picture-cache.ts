import { Image } from 'expo-image';
import { useEffect } from 'react';

import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';

import { useMessageMeasures } from './message-measures';

const MOST = 500;

/** Addresses of pictures in locked threads. Nothing of these goes into files. */
const unkept = new Set<string>();
forgetOnSignOut('pictures of locked threads', () => unkept.clear());

function keepOffDisk(address: string): void {
  unkept.add(address);
  dropOldest(unkept, MOST);
}

export const cachePolicyFor = (address: string) => (unkept.has(address) ? 'memory' : 'memory-disk');

/** The same for a picture within a message, whose thread may be locked. */
export function useCachePolicy(address: string) {
  const { offDisk = false } = useMessageMeasures();
  useEffect(() => {
    if (offDisk) keepOffDisk(address);
  }, [address, offDisk]);
  return offDisk ? 'memory' : cachePolicyFor(address);
}

/** Whose pictures they are, and of which thread, is not known, so all of them go. */
export function forgetCachedPictures(): void {
  for (const clear of [Image.clearDiskCache, Image.clearMemoryCache]) {
    clear().catch((error: unknown) => console.warn("Couldn't empty the cache of pictures.", error));
  }
}

forgetOnSignOut('cached pictures', forgetCachedPictures);
