import { useConvex, type ConvexReactClient } from 'convex/react';
import { useRef, useState } from 'react';

import { onePress } from '@/app-state/one-press';
import { deleteCachedCopy } from '@/attachments/cached-copies';
import { uploadFile, UploadError } from '@/attachments/upload-file';
import { whileHere } from '@/foundation/forget-user';
import { chooseAccent, chooseBackground, chooseFrost, chooseFullBlur } from '@/foundation/look/account-look';
import { appearanceApi } from '@/foundation/look/appearance-api';
import { currentKey } from '@/foundation/look/look-memory';
import type { ImageBackground, PresetBackground } from '@/foundation/look/wallpaper';
import { tellFailure } from '@/foundation/tell-failure';
import { useSteadyCallback } from '@/platform/steady-callback';

import { pickBackgroundPhoto, type PictureFile } from './pick-background-photo';

/** What can lie behind the chat. */
export type BackgroundChoice = PresetBackground | ImageBackground | null;

/** Changes how the app looks on this phone, and which photos the account keeps for that. */
export function useLookActions() {
  const client = useConvex();
  const [uploading, setUploading] = useState(false);
  const isUploading = useRef(false);

  const uploadPhoto = useSteadyCallback(async () => {
    if (isUploading.current) return;
    const picked = await pickBackgroundPhoto(() => {
      isUploading.current = true;
      setUploading(true);
    });
    if (picked.kind === 'cancelled') return;
    if (picked.kind === 'problem') tellFailure(picked.title, picked.message);
    else await keepPhoto(client, picked.file);
    isUploading.current = false;
    setUploading(false);
  });
  const removeImage = useSteadyCallback((storageId: string) => removePhoto(client, storageId));
  return {
    choose: chooseBackground,
    setAccent: chooseAccent,
    setFrost: chooseFrost,
    setFullBlur: chooseFullBlur,
    removeImage,
    uploadPhoto,
    uploading,
  };
}

async function keepPhoto(client: ConvexReactClient, { uri, type }: PictureFile) {
  try {
    const url = await client.mutation(appearanceApi.generateUploadUrl, {});
    const sent = await whileHere(uploadFile({ url, uri, type }));
    const photo = await client.mutation(appearanceApi.addImage, { storageId: sent });
    chooseBackground({ kind: 'image', storageId: photo.storageId, url: photo.url });
  } catch (error) {
    if (!(error instanceof UploadError)) tellFailure("Couldn't use that photo", error);
    else if (error.reason === 'unreachable') tellFailure("Couldn't upload that photo", 'Check your connection and try again.');
    else tellFailure("Couldn't upload that photo", 'Something went wrong on our end. Try again in a moment.');
  }
  deleteCachedCopy(uri);
}

async function removePhoto(client: ConvexReactClient, storageId: string) {
  try {
    await onePress({ name: `remove photo ${storageId}`, says: 'Removing the photo…' }, () =>
      client.mutation(appearanceApi.removeImage, { storageId }),
    );
    if (currentKey() === `image:${storageId}`) chooseBackground(null);
  } catch (error) {
    tellFailure("Couldn't remove that photo", error);
  }
}
