import { forgetOnSignOut } from '@/foundation/forget-user';

/** A reply of a locked thread that this phone has written, or is writing, and that is not stored yet. */
export interface UnderWay {
  threadId: string;
  /** The person has stopped it, with this much of it on screen. */
  stopped?: { shown: string | undefined };
  /** Nobody wants it any more: it ends without a word. */
  dropped?: true;
  /** Ends the wait for whatever comes before the writing. */
  aborter: AbortController;
  /** Comes true once it is stored, or was given up. */
  over: Promise<void>;
  /** The writing of the same reply that this one waits for. */
  former?: UnderWay | undefined;
}

/** A finished reply as it is stored. */
export interface Finished {
  /** In plain words; empty for none. */
  text: string;
  status: 'complete' | 'stopped' | 'error';
  errorMessage?: string;
  outputTokens?: number;
  durationMs?: number;
}

/** By the reply's message id. */
export const underWay = new Map<string, UnderWay>();

/** Replies that couldn't be stored. They stay on screen, and stopping one tries again. */
export const unstored = new Map<string, { finished: Finished; key: Uint8Array }>();
forgetOnSignOut('locked replies not stored', () => unstored.clear());

export const hasTurnUnderWay = (threadId: string) => [...underWay.values()].some((turn) => turn.threadId === threadId);

export function dropTurns(turns: Iterable<UnderWay>): void {
  for (const latest of turns) {
    for (let turn: UnderWay | undefined = latest; turn && !turn.dropped; turn = turn.former) {
      turn.dropped = true;
      turn.aborter.abort();
    }
  }
}

forgetOnSignOut('locked replies under way', () => {
  dropTurns(underWay.values());
  underWay.clear();
});
