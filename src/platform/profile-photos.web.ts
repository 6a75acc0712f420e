import type { ProfilePhotos } from './profile-photos';

/** A browser keeps the pictures that it has shown by itself. */
export const profilePhotos: ProfilePhotos = {
  find: () => null,
  fetch: async (_, url) => url,
  removeAll: () => {},
};
