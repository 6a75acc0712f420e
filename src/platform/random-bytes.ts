import { getRandomValues } from 'expo-crypto';

/** The most that a browser gives at once. */
const AT_ONCE = 65_536;

/** Fresh bytes from the phone's secure source. */
export function randomBytes(count: number): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(count);
  for (let start = 0; start < count; start += AT_ONCE) getRandomValues(bytes.subarray(start, start + AT_ONCE));
  // A source that fails without a word would make keys that anybody can guess.
  if (bytes.every((byte) => byte === 0)) throw new Error('This phone gave no random bytes.');
  return bytes;
}
