import type { SentAttachment } from '@/foundation/backend/message-parts';
import { toBase64 } from '@/foundation/codecs';
import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';
import { localFile } from '@/platform/local-file';

import { deleteCachedCopy } from './cached-copies';
import type { DraftAttachment, PickedFile } from './draft-attachment';
import { smallCopyFormatOf, withPicture } from './shrink-pictures';
import { TILE } from './tile-measures';

const SHARP = 3;
const MOST = 200;

/** By the id of an attachment. Wherever it goes, it can come back with its face. */
const faces = new Map<string, string>();
forgetOnSignOut('faces of attachments', () => faces.clear());

function noteFace(id: string, face: string): void {
  faces.set(id, face);
  dropOldest(faces, MOST);
}

/** Those that are known. */
export const facesOf = (sent: readonly SentAttachment[]): Readonly<Record<string, string>> =>
  Object.fromEntries(sent.flatMap(({ id }) => (faces.has(id) ? [[id, faces.get(id)!]] : [])));

/** Nothing where there is no picture, or none that this build can open. Of a video it is what is drawn for it. */
export async function faceOf(id: string, { uri, type, preview }: Pick<PickedFile, 'uri' | 'type' | 'preview'>): Promise<string | undefined> {
  const isPicture = type.startsWith('image/');
  const source = isPicture ? uri || preview : preview;
  if (!source) return undefined;
  try {
    const face = await withPicture(source, TILE * SHARP, async (open) => {
      const save = async (format: 'jpeg' | 'webp' | 'png') => ({ format, copy: await open.save(format, 0.7) });
      // What is clear in a picture would be black in a JPEG, and one black tile like the other.
      const { format, copy } = await save(isPicture ? smallCopyFormatOf(type) : 'jpeg').catch(() => save('png'));
      const bytes = await localFile.bytes(copy);
      deleteCachedCopy(copy);
      return `data:image/${format};base64,${toBase64(bytes)}`;
    });
    noteFace(id, face);
    return face;
  } catch {
    // One of the library can still be drawn from there.
    if (!source.startsWith('https:')) return undefined;
    noteFace(id, source);
    return source;
  }
}

const WHOLE = createStore(1);

/** A file that was stored before, by this run of the app or a former one. */
export function draftOfSent(sent: SentAttachment, face?: string): DraftAttachment {
  if (face) noteFace(sent.id, face);
  return {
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
  };
}
