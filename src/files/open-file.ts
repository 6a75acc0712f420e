import { openLink } from '@/foundation/open-link';

export interface OpenableFile {
  name: string;
  /** The media type. */
  type: string;
  /** In bytes. */
  size: number;
  url: string;
}

/** Opens a file outside the app, in whatever the phone has for it. */
export const openFile = ({ url }: OpenableFile) => openLink(url);
