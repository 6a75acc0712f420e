/**
 * Whether this build shows the phone's photos and its camera inside the app. Without, the system's own picker and camera
 * open instead. On Android the photos would also need their `granularPermissions` in `app.config.ts`.
 */
export const SHOWS_PHOTOS: boolean = false;
export const SHOWS_CAMERA: boolean = false;
