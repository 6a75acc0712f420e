import { useEffect, useId, useMemo } from 'react';

import { useStorePart } from '@/foundation/store';
import { useRowNear } from '@/foundation/visibility';

import {
  collapsePlayer,
  expandPlayer,
  notePosition,
  playerSession,
  startPlaying,
  stopPlaying,
  type PlayerSession,
  type PlayerStage,
} from './player-session';

/** A view's way to play its medium. It silences all others. */
export interface MediaPlayerHandle {
  /** The view. */
  owner: string;
  /** Nothing while another medium plays, or none. */
  stage: PlayerStage | null;
  /** Where a player that is made now begins, in seconds. */
  startAt: number;
  play(): void;
  stop(): void;
  expand(): void;
  collapse(): void;
  /** Remembers where the player is, for when it moves between the page and the full screen. */
  note(seconds: number): void;
}

/** The session while it is this owner's. */
const usePlayerSession = (owner: string): PlayerSession | null =>
  useStorePart(playerSession, (session) => (session?.owner === owner ? session : null));

/** `release` lets go of what the view with this id holds, once it no longer plays. It must stay the same. */
export function useMediaPlayer(release?: (owner: string) => void): MediaPlayerHandle {
  const owner = useId();
  const session = usePlayerSession(owner);
  const stage = session?.stage ?? null;
  const startAt = session?.startAt ?? 0;

  useEffect(() => () => stopPlaying(owner), [owner]);

  const isNear = useRowNear();
  useEffect(() => {
    if (!isNear && stage === 'inline') stopPlaying(owner);
  }, [isNear, owner, stage]);

  return useMemo(
    () => ({
      owner,
      stage,
      startAt,
      play: () => startPlaying(owner, release && (() => release(owner))),
      stop: () => stopPlaying(owner),
      expand: () => expandPlayer(owner),
      collapse: () => collapsePlayer(owner),
      note: (seconds) => notePosition(owner, seconds),
    }),
    [owner, release, stage, startAt],
  );
}
