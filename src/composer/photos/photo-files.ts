import type { PickedFile } from '@/attachments/draft-attachment';
import { attachmentType, isVideoType } from '@/attachments/file-types';
import { bareName, withPicture } from '@/attachments/shrink-pictures';
import { localFile } from '@/platform/local-file';
import { photoLibrary, type LibraryPhoto } from '@/platform/photo-library';

const LONG_EDGE = 2048;
const QUALITY = 0.8;

/** Where a small picture of it is drawn from. */
export const thumbnailUri = ({ id }: LibraryPhoto) => /^ph:\/\/[^/]*/.exec(id)?.[0] ?? id;

export const jpegName = (name = '') => `${bareName(name) || 'Photo'}.jpg`;

/** The file of a photo of the library, ready to be attached. Videos go as they are. */
export async function libraryPhotoFile(photo: LibraryPhoto): Promise<PickedFile> {
  const { id, filename, videoDurationMs } = photo;
  const file = await photoLibrary.fileOf(id);
  if (videoDurationMs === undefined) return shrinkPicture(file.uri, filename, id);

  const name = filename ?? file.name;
  const type = attachmentType({ name, type: file.type });
  return {
    uri: file.uri,
    name,
    size: file.size,
    type: isVideoType(type) ? type : 'video/quicktime',
    sourceId: id,
    preview: thumbnailUri(photo),
    ...(videoDurationMs > 0 && { durationMs: videoDurationMs }),
  };
}

/** A JPEG of the picture that is no larger than the attachments take as it is. */
export const shrinkPicture = (uri: string, name?: string, sourceId?: string): Promise<PickedFile> =>
  withPicture(uri, LONG_EDGE, async (picture) => {
    const saved = await picture.save('jpeg', QUALITY);
    const { width, height } = picture;
    return {
      uri: saved,
      name: jpegName(name),
      size: await localFile.size(saved).catch(() => 0),
      type: 'image/jpeg',
      ...(width > 0 && height > 0 && { width, height }),
      ...(sourceId && { sourceId }),
    };
  });
