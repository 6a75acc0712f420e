import { oneByOne } from '@/foundation/one-by-one';
import { sha256Of } from '@/platform/digest';
import { localFile } from '@/platform/local-file';

/** A hash needs the whole file in memory: larger files go without one, and no two are read at once. */
const HASH_MAX_BYTES = 32 * 1024 * 1024;
const inTurn = oneByOne();

const toHex = (bytes: Uint8Array) => Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');

/** The SHA-256 of a file, in hexadecimal digits; nothing where none can be made. */
export async function hashFile(uri: string, size: number, signal?: AbortSignal): Promise<string | undefined> {
  if (size <= 0 || size > HASH_MAX_BYTES) return undefined;
  return inTurn(async () => {
    if (signal?.aborted) return undefined;
    try {
      return toHex(await sha256Of(await localFile.bytes(uri)));
    } catch (error) {
      console.warn('Couldn’t hash a file before uploading it.', error);
      return undefined;
    }
  });
}
