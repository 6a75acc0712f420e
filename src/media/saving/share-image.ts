import { fail } from '@/foundation/haptics';
import { showAlert } from '@/platform/alert';
import { pictureFiles } from '@/platform/picture-files';
import { share } from '@/platform/share';

import { pictureFile } from './picture-file';

/** Shares a picture of the web by its address, and any other as a file. */
export async function shareImage(url: string): Promise<void> {
  try {
    if (/^https?:/i.test(url)) await share({ message: url });
    else await pictureFiles.share(await pictureFile(url));
  } catch {
    fail();
    showAlert("Couldn't share the image", 'Something went wrong. Try again in a moment.');
  }
}
