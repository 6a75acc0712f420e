/*
 * Keeps the account's list of wallpaper photos. A client asks for an upload address, sends the
 * file there, and then passes its storage id to `addImage`.
 */
import { ConvexError, v } from 'convex/values';

import { mutation, query } from '../../backend/functions';
import { table } from '../../backend/tables';

/** The account's own wallpaper photos; the id is that of the stored file. */
const photos = table<{ id: string }>('wallpaperPhotos');

export const get = query({}, ({ db, files }) => ({ images: db.find(photos).map(({ id }) => ({ storageId: id, url: files.url(id) })) }));

export const generateUploadUrl = mutation({}, ({ files }) => files.uploadUrl());

export const addImage = mutation({ storageId: v.string() }, ({ db, files }, { storageId }) => {
  // An id whose file is not in the store must not get into the list.
  if (!files.has(storageId)) throw new ConvexError('That photo didn’t arrive. Try again.');
  // Adding the same photo twice leaves one entry.
  db.replace(photos, { id: storageId });
  return { storageId, url: files.url(storageId) };
});

export const removeImage = mutation({ storageId: v.string() }, ({ db }, { storageId }) => db.remove(photos, storageId));
