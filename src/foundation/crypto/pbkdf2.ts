import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';

import { bytesOf, sameBytes, toInt32s } from './encodings';
import { compress, freshState, newSchedule } from './sha256-rounds';

const DIGEST_BYTES = 32;
const BLOCK_BYTES = 64;
/** The two pads that a key block is laid over. */
const INNER_PAD = 0x36;
const OUTER_PAD = 0x5c;

/** Writes the SHA-256 digest of `input` into `output`. */
export type Digest = (output: Uint8Array, input: Uint8Array) => void;

interface Options {
  /** How long to work before others get a turn. */
  sliceMs: number;
  /** Told how much is done, from 0 to 1. */
  onProgress?: (fraction: number) => void;
  /** True to stop. */
  cancelled?: () => boolean;
  /** The phone's own digest, where it has one. It is used if it proves faster. */
  platformDigest?: Digest;
}

export class DerivationCancelled extends Error {
  override name = 'DerivationCancelled';

  constructor() {
    super('The key derivation was cancelled.');
  }
}

/** Rounds between two looks at the clock. */
const CHUNK = 128;

/** Rounds that both engines run to find out which is faster. */
const RACE = 512;

/** With fewer rounds left than this the race costs more than it can win. */
const WORTH_A_RACE = 2048;

/** Does rounds, each of which hashes the last one's outcome under the password and lays it over the result. */
interface Engine {
  run(rounds: number): void;
  last(): Uint8Array;
  result(): Uint8Array<ArrayBuffer>;
  wipe(): void;
}

/** Derives a key of 32 bytes from a password, slowly on purpose. */
export async function pbkdf2Sha256(
  password: Uint8Array,
  salt: Uint8Array,
  iterations: number,
  { sliceMs, onProgress, cancelled, platformDigest }: Options,
): Promise<Uint8Array<ArrayBuffer>> {
  // Longer passwords go in as their digest.
  const block = new Uint8Array(BLOCK_BYTES);
  block.set(password.length > BLOCK_BYTES ? sha256(password) : password);
  const salted = new Uint8Array(salt.length + 4);
  salted.set(salt);
  salted[salt.length + 3] = 1;
  const first = hmac(sha256, password, salted);
  let engine = scriptEngine(block, first);
  try {
    let done = 1;
    if (platformDigest && iterations - done > WORTH_A_RACE) {
      engine = fasterOf(engine, () => platformEngine(platformDigest, block, first));
      done += RACE;
    }
    let sliceBegan = Date.now();
    while (done < iterations) {
      const rounds = Math.min(CHUNK, iterations - done);
      engine.run(rounds);
      done += rounds;
      if (Date.now() - sliceBegan < sliceMs) continue;
      onProgress?.(done / iterations);
      await new Promise((resolve) => setTimeout(resolve, 0));
      if (cancelled?.()) throw new DerivationCancelled();
      sliceBegan = Date.now();
    }
    onProgress?.(1);
    return engine.result();
  } finally {
    engine.wipe();
    block.fill(0);
    first.fill(0);
  }
}

/** Lets both run the same rounds. The phone's must agree with the script's and take less time; the other one is wiped. */
function fasterOf(script: Engine, makePlatform: () => Engine): Engine {
  const scriptMs = timeOf(() => script.run(RACE));
  let platform: Engine | undefined;
  try {
    const rival = (platform = makePlatform());
    const platformMs = timeOf(() => rival.run(RACE));
    const agrees = sameBytes(script.last(), rival.last()) && sameBytes(script.result(), rival.result());
    if (agrees && platformMs < scriptMs) {
      script.wipe();
      return rival;
    }
  } catch {
    // A digest that fails is as good as none.
  }
  platform?.wipe();
  return script;
}

function timeOf(work: () => void): number {
  const began = performance.now();
  work();
  return performance.now() - began;
}

/** The key block under a pad, with a message behind it. */
function padded(block: Uint8Array, pad: number, message: Uint8Array): Uint8Array<ArrayBuffer> {
  const out = new Uint8Array(BLOCK_BYTES + message.length);
  for (let at = 0; at < BLOCK_BYTES; at += 1) out[at] = block[at]! ^ pad;
  out.set(message, BLOCK_BYTES);
  return out;
}

/** Hashes the two padded key blocks once, so that each round costs two compressions. */
function scriptEngine(block: Uint8Array, first: Uint8Array): Engine {
  const schedule = newSchedule();
  const stateAfter = (pad: number) => {
    const state = freshState();
    const key = padded(block, pad, new Uint8Array(0));
    const words = toInt32s(key);
    schedule.set(words);
    compress(state, schedule);
    key.fill(0);
    words.fill(0);
    return state;
  };
  const inner = stateAfter(INNER_PAD);
  const outer = stateAfter(OUTER_PAD);
  const last = toInt32s(first);
  const result = last.slice();
  const state = new Int32Array(8);

  /** Goes on from the state behind a key block with a digest, the end mark and the length of both. */
  const hashBehind = (key: Int32Array, digest: Int32Array) => {
    schedule.set(digest);
    schedule[8] = 0x80000000 | 0;
    schedule.fill(0, 9, 15);
    schedule[15] = (BLOCK_BYTES + DIGEST_BYTES) * 8;
    state.set(key);
    compress(state, schedule);
  };

  return {
    run(rounds) {
      for (let round = 0; round < rounds; round += 1) {
        hashBehind(inner, last);
        hashBehind(outer, state);
        last.set(state);
        for (let at = 0; at < 8; at += 1) result[at]! ^= last[at]!;
      }
    },
    last: () => bytesOf(last),
    result: () => bytesOf(result),
    wipe() {
      for (const words of [schedule, inner, outer, last, result, state]) words.fill(0);
    },
  };
}

function platformEngine(digest: Digest, block: Uint8Array, first: Uint8Array): Engine {
  const inner = padded(block, INNER_PAD, first);
  const outer = padded(block, OUTER_PAD, first);
  const last = inner.subarray(BLOCK_BYTES);
  const innerDigest = outer.subarray(BLOCK_BYTES);
  const result = first.slice();
  return {
    run(rounds) {
      for (let round = 0; round < rounds; round += 1) {
        digest(innerDigest, inner);
        digest(last, outer);
        for (let at = 0; at < DIGEST_BYTES; at += 1) result[at]! ^= last[at]!;
      }
    },
    last: () => last,
    result: () => result.slice(),
    wipe() {
      for (const bytes of [inner, outer, result]) bytes.fill(0);
    },
  };
}
