import { final, mutation, query } from '../backend/reference';

/** The backend functions of the account's own wallpaper photos. */
export const appearanceApi = {
  get: query('appearance/account:get'),
  /** Gives the address to which one file can be uploaded. */
  generateUploadUrl: mutation<Record<string, never>, string>('appearance/account:generateUploadUrl'),
  addImage: mutation<{ storageId: string }, { storageId: string; url: string }>('appearance/account:addImage'),
  removeImage: final(mutation<{ storageId: string }>('appearance/account:removeImage')),
};
