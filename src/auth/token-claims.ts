import { decodeText, fromBase64 } from '@/foundation/codecs';
import { record } from '@/foundation/readers';

/** What a JSON Web Token says of itself. Its signature is for those who rely on it to check. */
export function claimsOf(token: string): Record<string, unknown> | null {
  const payload = token.split('.')[1];
  if (!payload) return null;
  try {
    return record(JSON.parse(decodeText(fromBase64(payload))));
  } catch {
    return null;
  }
}
