import { shareOrTell } from '@/foundation/share-or-tell';
import { pictureFiles } from '@/platform/picture-files';
import { share } from '@/platform/share';

import { pictureFile } from './picture-file';

/** Shares a picture of the web by its address, and any other as a file. */
export const shareImage = (url: string): Promise<void> =>
  shareOrTell(async () => {
    if (/^https?:/i.test(url)) await share({ message: url });
    else await pictureFiles.share(await pictureFile(url));
  }, "Couldn't share the image");
