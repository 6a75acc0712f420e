/*
 * Takes, removes and serves profile pictures, which are held on the account. set decodes a base64
 * data URL into bytes and type under a new id; servePicture, which is not in the route table,
 * finds the account by that id and writes the bytes out itself.
 */
import type { ServerResponse } from 'node:http';

import type { ImageJSON } from '@clerk/expo/types';

import { HttpError } from '../../web/http';
import { accountByPicture } from '../accounts';
import { answer, deleted, field, type Call } from '../call';
import { currentAccount } from '../caller';
import { newId } from '../ids';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import { pictureUrl } from '../wire/user';
import type { Wire } from '../wire/wire';

const DATA_URL = /^data:(image\/(?:jpeg|png|gif|webp));base64,/;

function set(call: Call) {
  const account = currentAccount(call);
  const file = field(call, 'file');
  // For data:image/png;base64,iVBO the start is the 22 characters through the comma and the type
  // is image/png; without a match both are undefined.
  const [start, type] = DATA_URL.exec(file) ?? [];
  if (start === undefined || type === undefined) throw new Refusal('form_param_format_invalid', 'file');
  account.picture = { id: newId('img'), type, bytes: Buffer.from(file.slice(start.length), 'base64') };
  return answer(call, { object: 'image', id: account.picture.id, public_url: pictureUrl(account, call.base) } satisfies Wire<ImageJSON>);
}

function remove(call: Call) {
  const account = currentAccount(call);
  const id = account.picture?.id ?? '';
  account.picture = null;
  return deleted(call, 'image', id);
}

export function servePicture(id: string, response: ServerResponse): void {
  const picture = accountByPicture(id)?.picture;
  if (!picture) throw new HttpError(404, 'There is no such picture.');
  // A year of caching holds good because a new upload gets a new id, so the bytes under one id do
  // not change.
  response.writeHead(200, {
    'Content-Type': picture.type,
    'Cache-Control': 'private, max-age=31536000, immutable',
    'X-Content-Type-Options': 'nosniff',
  });
  response.end(picture.bytes);
}

export const pictureRoutes: Routes = { 'POST /me/profile_image': set, 'DELETE /me/profile_image': remove };
