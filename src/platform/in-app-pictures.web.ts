import type * as phone from './in-app-pictures';
import { pagePictures } from './page/page-pictures';

export const SHOWS_PHOTOS = (pagePictures.photos !== undefined) satisfies typeof phone.SHOWS_PHOTOS;
export const SHOWS_CAMERA = (pagePictures.camera === true) satisfies typeof phone.SHOWS_CAMERA;
