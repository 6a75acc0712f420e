import type { Href } from 'expo-router';

import { createJsonPref } from '@/foundation/prefs';
import { number, record } from '@/foundation/readers';

/** Nobody expects a code to come up again that they followed longer ago. */
const HELD_MS = 60 * 60_000;

/** The code of a link that was opened while signed out, and since when it is held. */
const pending = createJsonPref<{ code: string; at: number } | null>('redeem.pending', null, (stored) => {
  const held = record(stored);
  const at = number(held?.at);
  return typeof held?.code === 'string' && at !== undefined ? { code: held.code, at } : null;
});

/** The code that a path such as "/redeem/ABC-12" is about, or null. */
export function redeemCodeFromPath(path: string): string | null {
  const segment = /^\/redeem\/([^/?#]+)\/?$/.exec(path)?.[1];
  if (!segment) return null;
  try {
    return decodeURIComponent(segment).trim() || null;
  } catch {
    return null;
  }
}

export const redeemHref = (code: string): Href => ({ pathname: '/redeem/[code]', params: { code } });

export const holdPendingCode = (code: string) => pending.set({ code, at: Date.now() });

/** Gives the held code once. */
export function takePendingCode(): string | null {
  const held = pending.get();
  pending.set(null);
  return held && Date.now() - held.at < HELD_MS ? held.code : null;
}
