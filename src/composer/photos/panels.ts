import { SHOWS_CAMERA, SHOWS_PHOTOS } from '@/platform/in-app-pictures';

/** The photos panel of the plus menu, and the strip that opens when the plus is held. */
export const CAN_SHOW_PHOTOS = SHOWS_PHOTOS;
export const CAN_SHOW_CAMERA = SHOWS_CAMERA;

// What shows photos brings the phone's library and its camera with it, which start when their code is loaded. These are
// for `lazy`.

export const loadPhotosPanel = async () => ({ default: (await import('./photos-panel')).PhotosPanel });

export const loadCameraPanel = async () => ({ default: (await import('./camera-panel')).CameraPanel });

export const loadStripRow = async () => ({ default: (await import('./strip-row')).StripRow });
