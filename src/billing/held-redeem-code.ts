import type { Href } from 'expo-router';

import { attempt } from '@/foundation/attempt';
import { number, record, text } from '@/foundation/readers';
import { secureStore } from '@/platform/secure-store';

/** Nobody expects a code to come up again that they followed longer ago. */
const HELD_MS = 60 * 60_000;

/** The code of a link that was opened while signed out, and since when it is held. */
const PENDING = 'redeem.pending';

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

/** Where it can't be held, the person opens the link once more. */
export function holdPendingCode(code: string): void {
  attempt(() => secureStore.set(PENDING, JSON.stringify({ code, at: Date.now() })));
}

/** Gives the held code once, whichever of a browser's tabs asks: the next person to sign in has nothing to do with it. */
export function takePendingCode(): string | null {
  const held = attempt(() => record(JSON.parse(secureStore.get(PENDING) ?? 'null')));
  if (!held) return null;
  attempt(() => secureStore.set(PENDING, 'null'));
  return Date.now() - (number(held.at) ?? 0) < HELD_MS ? (text(held.code) ?? null) : null;
}
