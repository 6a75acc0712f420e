import { gcmOpen, gcmSeal, NONCE_BYTES } from '@/foundation/crypto/aes-gcm';
import { fromBase64Url, fromUtf8, toBase64Url, utf8 } from '@/foundation/crypto/encodings';
import { randomBytes } from '@/platform/random-bytes';

import type { RandomSource } from './lock-keys';
import { readPlaintext, rememberPlaintext } from './thread-keys';

const TAG = 'klk1';

/** Stands in the place of a text that does not open. */
export const UNREADABLE = '_Korvu cannot decrypt this message._';

export const isSealed = (text: string) => text.startsWith(`${TAG}.`);

export function seal(key: Uint8Array, text: string, random: RandomSource): string {
  const nonce = random(NONCE_BYTES);
  return `${TAG}.${toBase64Url(nonce)}.${toBase64Url(gcmSeal(key, nonce, utf8(text)))}`;
}

export function open(key: Uint8Array, sealed: string): Uint8Array<ArrayBuffer> {
  const [tag, nonce, content] = sealed.split('.');
  if (tag !== TAG || !nonce || !content) throw new Error('Not a sealed message.');
  return gcmOpen(key, fromBase64Url(nonce), fromBase64Url(content));
}

/** Seals a text of this phone's own, which then needn't be opened here again. */
export function sealText(key: Uint8Array, text: string): string {
  const sealed = seal(key, text, randomBytes);
  rememberPlaintext(sealed, text);
  return sealed;
}

/** Never fails. A plain text comes back as it is. */
export function openText(key: Uint8Array, text: string): string {
  if (!isSealed(text)) return text;
  const known = readPlaintext(text);
  if (known !== undefined) return known;
  let plain = UNREADABLE;
  try {
    plain = fromUtf8(open(key, text));
  } catch {
    // The key is another thread's, or the text was damaged.
  }
  rememberPlaintext(text, plain);
  return plain;
}
