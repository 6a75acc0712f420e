import { useClerk } from '@clerk/expo';
import { useEffect, useRef, useState } from 'react';

import { deleteCachedCopy } from '@/attachments/cached-copies';
import { describeClerkError } from '@/auth/error-words';
import { TRY_AGAIN } from '@/foundation/backend/errors';
import { whileHere } from '@/foundation/forget-user';
import { succeed } from '@/foundation/haptics';
import { tellFailure } from '@/foundation/tell-failure';
import { useTask } from '@/foundation/use-task';
import { showAlert } from '@/platform/alert';
import { links } from '@/platform/links';

import { renewUser } from '../security/renew-user';
import { choosePortrait, takePortrait, type PhotoPick } from './pick-photo';

/** What stands in for the photo: the address of a picture on this phone, or null when the photo was removed. */
interface Preview {
  uri: string | null;
  /** The photo that the service had then. Once it has another, that one is shown. */
  over: string | undefined;
}

export interface ProfilePhoto {
  /** Undefined when the photo itself is to be shown. */
  preview: string | null | undefined;
  saving: boolean;
  choose: () => void;
  take: () => void;
  remove: () => void;
}

export function useProfilePhoto(): ProfilePhoto {
  const kit = useClerk();
  const [preview, setPreview] = useState<Preview | null>(null);
  const { busy: saving, run, isShown } = useTask();
  /** The picked photos, which the page shows until it goes. */
  const copies = useRef<string[]>([]);
  useEffect(() => {
    const held = copies.current;
    return () => held.splice(0).forEach(deleteCachedCopy);
  }, []);

  const photoNow = () => kit.user?.imageUrl;
  const save = async (file: string | null, shown: string | null, title: string) => {
    const { user } = kit;
    if (!user) return;
    const before = preview;
    setPreview({ uri: shown, over: undefined });
    try {
      await whileHere(user.setProfileImage({ file }));
      succeed();
      if (isShown.current) setPreview({ uri: shown, over: photoNow() });
      renewUser(user);
    } catch (error) {
      if (isShown.current) setPreview(before);
      tellFailure(title, describeClerkError(error, TRY_AGAIN));
    }
  };

  const savePicked = async (picked: Promise<PhotoPick>) => {
    const pick = await picked;
    if (pick.kind === 'photo') {
      const { dataUrl, uri } = pick.photo;
      if (isShown.current) copies.current.push(uri);
      else deleteCachedCopy(uri);
      await run(() => save(dataUrl, uri, "Couldn't change your photo"));
    }
    if (pick.kind !== 'problem') return;
    if (!pick.settings) return tellFailure(pick.title, pick.message);
    showAlert(pick.title, pick.message, [
      { text: 'Not now', style: 'cancel' },
      { text: 'Open Settings', isPreferred: true, onPress: () => void links.openAppSettings() },
    ]);
  };

  const isCurrent = preview !== null && (saving || preview.over === photoNow());
  return {
    preview: isCurrent ? preview.uri : undefined,
    saving,
    choose: () => void savePicked(choosePortrait()),
    take: () => void savePicked(takePortrait()),
    remove: () => void run(() => save(null, null, "Couldn't remove your photo")),
  };
}
