import type { PhotoLibrary } from '../photo-library';

/**
 * A browser has no photo library. A test sets `korvuPictures` before the app starts, with photos of its own and the
 * browser's pretended camera, so that what phones show can be tried here.
 */
export const pagePictures: { photos?: PhotoLibrary; camera?: boolean } =
  (globalThis as { korvuPictures?: object }).korvuPictures ?? {};
