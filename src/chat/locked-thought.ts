import type { LockedTurn } from '@/locked/locked-turns';
import type { Phase } from '@/message/phases';

/**
 * Gives the thought of a locked reply as its only step. It is stored nowhere, but stays when the reply has ended, or the
 * words under it would jump up. One that was broken off goes.
 */
export function createThoughtKeeper() {
  let kept: LockedTurn | undefined;
  return (isLive: boolean, turn: LockedTurn | undefined): [Phase] | null => {
    if (isLive) kept = turn;
    if (!kept?.reasoning || !(isLive || kept.started)) return null;
    const thought = { kind: 'thought', durationMs: 0, text: kept.reasoning, contentOffset: 0 } as const;
    return [kept.started ? thought : { ...thought, pending: true }];
  };
}
