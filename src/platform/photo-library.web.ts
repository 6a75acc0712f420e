import { pagePictures } from './page/page-pictures';
import type { PhotoLibrary } from './photo-library';

const REFUSED = { granted: false, canAskAgain: false };

const none: PhotoLibrary = {
  permission: async () => REFUSED,
  askPermission: async () => REFUSED,
  page: async () => [],
  fileOf: async () => {
    throw new Error('A browser has no photo library.');
  },
  onChange: () => () => {},
};

export const photoLibrary: PhotoLibrary = pagePictures.photos ?? none;
