import { p256 } from '@noble/curves/nist.js';
import { hkdf } from '@noble/hashes/hkdf.js';
import { sha256 } from '@noble/hashes/sha2.js';

import { gcmSeal, NONCE_BYTES } from '@/foundation/crypto/aes-gcm';
import { fromBase64Url, toBase64Url, utf8 } from '@/foundation/crypto/encodings';

import { MAX_SECRET_CHARS } from './secret-limit';

/** Names the scheme and its version. The computer derives with the same words. */
const LABEL = utf8('korvu-secure-input/v1');

/** Hides how long a text is: only the number of these steps shows. */
const PADDED_TO = 64;

/** What a private scalar is drawn from: enough for each one to be equally likely. */
const SCALAR_SEED = 48;

export interface Sealed {
  /** The sender's public key, made for this one text. */
  key: string;
  iv: string;
  data: string;
}

/** Seals a text so that only the owner of the recipient's key can open it, and only as the answer to this ask. */
export function seal(recipientKey: string, id: string, text: string, random: (count: number) => Uint8Array): Sealed {
  if (text === '' || text.length > MAX_SECRET_CHARS) throw new Error('Nothing to seal, or too much.');
  const recipient = fromBase64Url(recipientKey);
  p256.Point.fromBytes(recipient).assertValidity();

  const seed = random(SCALAR_SEED);
  const scalar = p256.utils.randomSecretKey(seed);
  try {
    const point = p256.getSharedSecret(scalar, recipient);
    // Without the byte that tells the two halves of the curve apart.
    const shared = point.slice(1);
    const contentKey = hkdf(sha256, shared, new Uint8Array(32), LABEL, 32);
    point.fill(0);
    shared.fill(0);

    const nonce = random(NONCE_BYTES);
    const plaintext = pad(text);
    const data = gcmSeal(contentKey, nonce, plaintext, utf8(id));
    contentKey.fill(0);
    plaintext.fill(0);
    return { key: toBase64Url(p256.getPublicKey(scalar, false)), iv: toBase64Url(nonce), data: toBase64Url(data) };
  } finally {
    seed.fill(0);
    scalar.fill(0);
  }
}

/** The length of the text in two bytes, the text, and zeros. */
function pad(text: string): Uint8Array {
  const words = utf8(text);
  const padded = new Uint8Array(Math.ceil((words.length + 2) / PADDED_TO) * PADDED_TO);
  padded[0] = words.length >> 8;
  padded[1] = words.length;
  padded.set(words, 2);
  words.fill(0);
  return padded;
}
