import type { PickedFile, Rejection } from './draft-attachment';
import type { Notice } from './notice';
import { pickFiles, pickPhotos, takePhoto } from './pick-from-phone';
import { rejectionNotice } from './rejection-notice';

export type AttachSource = 'photos' | 'camera' | 'files';

const PICKERS = { photos: pickPhotos, camera: takePhoto, files: pickFiles };

/** Lets the person pick something and attaches it. */
export async function attachFrom(
  source: AttachSource,
  list: { add: (files: PickedFile[]) => Rejection[] },
  say: (notice: Notice | null) => void,
): Promise<void> {
  say(null);
  const outcome = await PICKERS[source]();
  if (outcome.kind === 'problem') say(outcome.notice);
  if (outcome.kind === 'files') say(rejectionNotice(list.add(outcome.files)));
}
