import { sameBytes, toInt32s } from './encodings';

export const NONCE_BYTES = 12;
const TAG_BYTES = 16;

const KEY_BYTES = 32;
const BLOCK = 16;
const ROUNDS = 14;
const KEY_WORDS = 4 * (ROUNDS + 1);
const NOTHING = new Uint8Array(0);

/** Where the tag's field wraps around. */
const REDUCTION = 0xe1000000;

const SUBSTITUTE = new Uint8Array(256);

/** What one byte of the state adds to a column in a round, for each of its four places. */
const MIX = [new Int32Array(256), new Int32Array(256), new Int32Array(256), new Int32Array(256)] as const;

const twice = (byte: number) => (byte << 1) ^ (byte & 0x80 ? 0x11b : 0);

function fillTables() {
  // 3 generates the whole field: `power` runs through its powers, `inverse` through theirs.
  const powers = new Uint8Array(255);
  for (let power = 1, at = 0; at < 255; at += 1, power ^= twice(power)) powers[at] = power;
  SUBSTITUTE[0] = 0x63;
  for (let at = 0; at < 255; at += 1) {
    const inverse = powers[(255 - at) % 255]!;
    const spread = inverse * 0x101;
    SUBSTITUTE[powers[at]!] = 0x63 ^ inverse ^ (spread >> 7) ^ (spread >> 6) ^ (spread >> 5) ^ (spread >> 4);
  }
  for (let byte = 0; byte < 256; byte += 1) {
    const one = SUBSTITUTE[byte]!;
    const two = twice(one);
    let column = (two << 24) | (one << 16) | (one << 8) | (two ^ one);
    for (const table of MIX) {
      table[byte] = column;
      column = (column << 24) | (column >>> 8);
    }
  }
}
fillTables();

const substituteWord = (word: number) =>
  (SUBSTITUTE[word >>> 24]! << 24) |
  (SUBSTITUTE[(word >>> 16) & 0xff]! << 16) |
  (SUBSTITUTE[(word >>> 8) & 0xff]! << 8) |
  SUBSTITUTE[word & 0xff]!;

function expandKey(key: Uint8Array): Int32Array {
  const words = new Int32Array(KEY_WORDS);
  const own = toInt32s(key);
  words.set(own);
  own.fill(0);
  let constant = 1;
  for (let at = 8; at < KEY_WORDS; at += 1) {
    let word = words[at - 1]!;
    if (at % 8 === 0) {
      word = substituteWord((word << 8) | (word >>> 24)) ^ (constant << 24);
      constant = twice(constant);
    } else if (at % 8 === 4) {
      word = substituteWord(word);
    }
    words[at] = words[at - 8]! ^ word;
  }
  return words;
}

/** Enciphers the four words of `block` in place. */
function encipher(keys: Int32Array, block: Int32Array) {
  const [first, second, third, fourth] = MIX;
  let a = block[0]! ^ keys[0]!;
  let b = block[1]! ^ keys[1]!;
  let c = block[2]! ^ keys[2]!;
  let d = block[3]! ^ keys[3]!;
  const column = (w: number, x: number, y: number, z: number, at: number) =>
    first[w >>> 24]! ^ second[(x >>> 16) & 0xff]! ^ third[(y >>> 8) & 0xff]! ^ fourth[z & 0xff]! ^ keys[at]!;
  let at = 4;
  for (; at < 4 * ROUNDS; at += 4) {
    const nextA = column(a, b, c, d, at);
    const nextB = column(b, c, d, a, at + 1);
    const nextC = column(c, d, a, b, at + 2);
    d = column(d, a, b, c, at + 3);
    a = nextA;
    b = nextB;
    c = nextC;
  }
  const last = (w: number, x: number, y: number, z: number) =>
    substituteWord((w & 0xff000000) | (x & 0xff0000) | (y & 0xff00) | (z & 0xff));
  block[0] = last(a, b, c, d) ^ keys[at]!;
  block[1] = last(b, c, d, a) ^ keys[at + 1]!;
  block[2] = last(c, d, a, b) ^ keys[at + 2]!;
  block[3] = last(d, a, b, c) ^ keys[at + 3]!;
}

/** What sealing and opening need of a key and a nonce. */
interface Cipher {
  keys: Int32Array;
  nonce: Int32Array;
  /** The key of the tag. */
  hash: Int32Array;
  /** Lies over the tag. */
  mask: Int32Array;
}

function withCipher<T>(key: Uint8Array, nonce: Uint8Array, work: (cipher: Cipher) => T): T {
  if (nonce.length !== NONCE_BYTES) throw new Error('A GCM nonce is 12 bytes.');
  if (key.length !== KEY_BYTES) throw new Error('An AES-256 key is 32 bytes.');
  const cipher = { keys: expandKey(key), nonce: toInt32s(nonce), hash: new Int32Array(4), mask: new Int32Array(4) };
  try {
    encipher(cipher.keys, cipher.hash);
    cipher.mask.set(cipher.nonce);
    cipher.mask[3] = 1;
    encipher(cipher.keys, cipher.mask);
    return work(cipher);
  } finally {
    cipher.keys.fill(0);
    cipher.hash.fill(0);
    cipher.mask.fill(0);
  }
}

/** Enciphers or deciphers: both lay the same stream over the input. */
function layStream({ keys, nonce }: Cipher, input: Uint8Array, output: Uint8Array) {
  const stream = new Int32Array(4);
  for (let start = 0, counter = 2; start < input.length; start += BLOCK, counter += 1) {
    stream.set(nonce);
    stream[3] = counter;
    encipher(keys, stream);
    const end = Math.min(start + BLOCK, input.length);
    for (let at = start; at < end; at += 1) {
      output[at] = input[at]! ^ (stream[(at - start) >> 2]! >>> (24 - 8 * (at & 3)));
    }
  }
  stream.fill(0);
}

function tagOf({ hash, mask }: Cipher, aad: Uint8Array, sealed: Uint8Array): Uint8Array {
  const sum = new Int32Array(4);
  for (const data of [aad, sealed]) {
    for (let start = 0; start < data.length; start += BLOCK) {
      const end = Math.min(start + BLOCK, data.length);
      for (let at = start; at < end; at += 1) sum[(at - start) >> 2]! ^= data[at]! << (24 - 8 * (at & 3));
      multiply(sum, hash);
    }
  }
  // The two lengths in bits, 64 bits each.
  sum[0]! ^= aad.length / 2 ** 29;
  sum[1]! ^= aad.length << 3;
  sum[2]! ^= sealed.length / 2 ** 29;
  sum[3]! ^= sealed.length << 3;
  multiply(sum, hash);

  const tag = new Uint8Array(TAG_BYTES);
  for (let at = 0; at < TAG_BYTES; at += 1) tag[at] = (sum[at >> 2]! ^ mask[at >> 2]!) >>> (24 - 8 * (at & 3));
  return tag;
}

/** Multiplies `sum` by `factor` in the tag's field, bit by bit, so that the time tells nothing about either. */
function multiply(sum: Int32Array, factor: Int32Array) {
  let a = factor[0]!;
  let b = factor[1]!;
  let c = factor[2]!;
  let d = factor[3]!;
  let productA = 0;
  let productB = 0;
  let productC = 0;
  let productD = 0;
  for (let word = 0; word < 4; word += 1) {
    const bits = sum[word]!;
    for (let shift = 31; shift >= 0; shift -= 1) {
      const counts = -((bits >>> shift) & 1);
      productA ^= a & counts;
      productB ^= b & counts;
      productC ^= c & counts;
      productD ^= d & counts;
      const wraps = -(d & 1);
      d = (d >>> 1) | (c << 31);
      c = (c >>> 1) | (b << 31);
      b = (b >>> 1) | (a << 31);
      a = (a >>> 1) ^ (REDUCTION & wraps);
    }
  }
  sum[0] = productA;
  sum[1] = productB;
  sum[2] = productC;
  sum[3] = productD;
}

/** The ciphertext with its tag behind it. The same nonce must never be used twice with one key. */
export function gcmSeal(key: Uint8Array, nonce: Uint8Array, plaintext: Uint8Array, aad = NOTHING): Uint8Array<ArrayBuffer> {
  return withCipher(key, nonce, (cipher) => {
    const sealed = new Uint8Array(plaintext.length + TAG_BYTES);
    const ciphertext = sealed.subarray(0, plaintext.length);
    layStream(cipher, plaintext, ciphertext);
    sealed.set(tagOf(cipher, aad, ciphertext), plaintext.length);
    return sealed;
  });
}

/** Fails when the key is wrong or anything was changed. */
export function gcmOpen(key: Uint8Array, nonce: Uint8Array, sealed: Uint8Array, aad = NOTHING): Uint8Array<ArrayBuffer> {
  if (sealed.length < TAG_BYTES) throw new Error('Too short to be sealed.');
  return withCipher(key, nonce, (cipher) => {
    const ciphertext = sealed.subarray(0, sealed.length - TAG_BYTES);
    if (!sameBytes(tagOf(cipher, aad, ciphertext), sealed.subarray(ciphertext.length))) {
      throw new Error('The key is wrong, or the data was changed.');
    }
    const plaintext = new Uint8Array(ciphertext.length);
    layStream(cipher, ciphertext, plaintext);
    return plaintext;
  });
}
