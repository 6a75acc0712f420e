import { useUser } from '@clerk/expo';
import { useEffect, useState } from 'react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { profilePhotos } from '@/platform/profile-photos';

const BEGINNING = 'avatar-';

/** A new photo has a new address, and so a file of its own. */
export function photoName(url: string): string {
  let hash = 0;
  for (let index = 0; index < url.length; index += 1) hash = (Math.imul(31, hash) + url.charCodeAt(index)) | 0;
  return `${BEGINNING}${(hash >>> 0).toString(36)}.img`;
}

/** The downloads under way: several places show the photo at once. */
const downloads = new Map<string, Promise<string>>();

forgetOnSignOut('profile photo', () => {
  downloads.clear();
  profilePhotos.removeAll(BEGINNING);
});

function fetchPhoto(url: string): Promise<string> {
  const running = downloads.get(url);
  if (running) return running;
  const name = photoName(url);
  const download = profilePhotos.fetch(name, url).finally(() => {
    if (downloads.get(url) === download) downloads.delete(url);
    // The person has left meanwhile, and nothing of them may stay.
    else profilePhotos.removeAll(name);
  });
  downloads.set(url, download);
  return download;
}

/** The address on this phone of the signed-in person's photo; null without one, and until it is there. */
export function useAvatarFile(): string | null {
  const { user } = useUser();
  const url = user?.hasImage ? user.imageUrl : null;
  const [fetched, setFetched] = useState<{ url: string; file: string } | null>(null);
  const [found, setFound] = useState(() => findPhoto(url));
  if (found.url !== url) setFound(findPhoto(url));

  const isMissing = url !== null && found.file === null;
  useEffect(() => {
    if (!url || !isMissing) return;
    let isShown = true;
    fetchPhoto(url).then(
      (file) => isShown && setFetched({ url, file }),
      (error) => console.warn("Couldn't fetch the profile picture.", error),
    );
    return () => void (isShown = false);
  }, [url, isMissing]);

  return found.file ?? (fetched?.url === url ? fetched.file : null);
}

const findPhoto = (url: string | null) => ({ url, file: url && profilePhotos.find(photoName(url)) });
