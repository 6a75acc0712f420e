import { gcm } from '@noble/ciphers/aes.js';

export const NONCE_BYTES = 12;
const TAG_BYTES = 16;
const KEY_BYTES = 32;

function cipherOf(key: Uint8Array, nonce: Uint8Array, aad?: Uint8Array) {
  if (nonce.length !== NONCE_BYTES) throw new Error('A GCM nonce is 12 bytes.');
  if (key.length !== KEY_BYTES) throw new Error('An AES-256 key is 32 bytes.');
  return gcm(key, nonce, aad);
}

/** The ciphertext with its tag behind it. The same nonce must never be used twice with one key. */
export const gcmSeal = (key: Uint8Array, nonce: Uint8Array, plaintext: Uint8Array, aad?: Uint8Array): Uint8Array<ArrayBuffer> =>
  cipherOf(key, nonce, aad).encrypt(plaintext);

/** Fails when the key is wrong or anything was changed. */
export function gcmOpen(key: Uint8Array, nonce: Uint8Array, sealed: Uint8Array, aad?: Uint8Array): Uint8Array<ArrayBuffer> {
  if (sealed.length < TAG_BYTES) throw new Error('Too short to be sealed.');
  const cipher = cipherOf(key, nonce, aad);
  try {
    return cipher.decrypt(sealed);
  } catch {
    throw new Error('The key is wrong, or the data was changed.');
  }
}
