import { toBase64 } from '@/foundation/codecs';
import { localFile } from '@/platform/local-file';

import { deleteCachedCopy } from './cached-copies';
import type { DraftAttachment, PickedFile } from './draft-attachment';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { createStore } from '@/foundation/store';
import { takesSmallCopy, withPicture } from './shrink-pictures';
import { TILE } from './tile-measures';

const SHARP = 3;

/** Nothing where there is no picture, or none that this build can open. */
export async function faceOf({ uri, type }: Pick<PickedFile, 'uri' | 'type'>): Promise<string | undefined> {
  if (!takesSmallCopy(type)) return undefined;
  try {
    return await withPicture(uri, TILE * SHARP, async (open) => {
      const copy = await open.save('jpeg', 0.7);
      const face = toBase64(await localFile.bytes(copy));
      deleteCachedCopy(copy);
      return `data:image/jpeg;base64,${face}`;
    });
  } catch {
    return undefined;
  }
}

const WHOLE = createStore(1);

/** A file that was stored before, by this run of the app or a former one. */
export const draftOfSent = (sent: SentAttachment, face?: string): DraftAttachment => ({
  id: sent.id,
  name: sent.name,
  size: sent.size,
  type: sent.type,
  uri: sent.url ?? '',
  ...(face && { face, preview: face }),
  picture: sent.type.startsWith('image/'),
  status: 'ready',
  progress: WHOLE,
  sent,
});
