/** Why one of the person's computers can't be reached. */
export type Reason = 'offline' | 'outdated' | 'crowded' | 'unavailable' | 'refused' | 'lost';

/** The codes with which the relay or the computer closes a socket. */
export const CLOSE = {
  protocol: 4400,
  ticket: 4401,
  offline: 4404,
  outdated: 4426,
  crowded: 4429,
  unavailable: 4503,
} as const;

export const UNREACHABLE = 'Can’t reach that computer right now.';

export const REASON_WORDS: Record<Reason, string> = {
  offline: 'That computer is offline. Open the Korvu app on it to use Korvu Code.',
  outdated: 'Update the Korvu app on that computer to use Korvu Code.',
  unavailable: 'Korvu Code isn’t ready on that computer yet.',
  crowded: 'Too many tabs have Korvu Code open on that computer.',
  refused: UNREACHABLE,
  lost: UNREACHABLE,
};

const BY_CODE = new Map<number, Reason>([
  [CLOSE.protocol, 'refused'],
  [CLOSE.offline, 'offline'],
  [CLOSE.outdated, 'outdated'],
  [CLOSE.crowded, 'crowded'],
  [CLOSE.unavailable, 'unavailable'],
]);

/** A socket that broke instead of being closed. On phones, the words that come with it are the system's. */
const BROKEN = 1006;

const FELL_BEHIND = /^(that|the) computer fell behind\.?$/i;

/** What a closed socket means for the person. The far side may have put it into words. */
export function closeReason(code: number, words: string): { reason: Reason; message: string } {
  const reason = BY_CODE.get(code) ?? 'lost';
  const said = code === BROKEN ? '' : words.trim();
  if (FELL_BEHIND.test(said)) return { reason, message: 'Sync was interrupted. Reconnecting…' };
  return { reason, message: said || REASON_WORDS[reason] };
}

/** The wait before the next attempt, after so many others. */
export function reconnectWait(reason: Reason, attempts: number): number {
  const doubled = 2 ** Math.min(attempts, 6);
  switch (reason) {
    case 'offline':
      return 10_000;
    case 'outdated':
      return 120_000;
    case 'crowded':
      return 15_000;
    case 'unavailable':
      return Math.min(30_000, 3000 * doubled);
    case 'refused':
      return Math.min(60_000, 5000 * doubled);
    case 'lost':
      return attempts === 0 ? 300 : Math.min(15_000, 500 * doubled);
  }
}
