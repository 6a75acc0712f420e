import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

export type PlayerStage = 'inline' | 'full';

/** The one medium of the app that plays. */
export interface PlayerSession {
  /** The view that plays it. */
  owner: string;
  stage: PlayerStage;
  /** In seconds: where a player that is made now begins. */
  startAt: number;
  /** Called once another medium plays, or none. */
  release?: () => void;
}

export const playerSession = createStore<PlayerSession | null>(null);

/** Where the owner's player last was, in seconds. Nothing is drawn anew for it. */
let notedPosition = 0;

/** What the medium that has just been left holds. */
let left: PlayerSession | undefined;

// The first to follow the store: a release finds the new session in place, and all others hear of it after that.
playerSession.subscribe(() => {
  const { release } = left ?? {};
  left = undefined;
  release?.();
});

function change(next: PlayerSession | null) {
  const before = playerSession.get();
  if (before && before.owner !== next?.owner) {
    notedPosition = 0;
    left = before;
  }
  playerSession.set(next);
}

const ownedBy = (owner: string) => {
  const session = playerSession.get();
  return session?.owner === owner ? session : null;
};

export function startPlaying(owner: string, release?: () => void): void {
  if (!ownedBy(owner)) change({ owner, stage: 'inline', startAt: 0, release });
}

export function stopPlaying(owner: string): void {
  if (ownedBy(owner)) change(null);
}

/** Whatever plays falls silent. */
export const stopWhatPlays = () => change(null);

function moveTo(owner: string, stage: PlayerStage) {
  const session = ownedBy(owner);
  if (session && session.stage !== stage) change({ ...session, stage, startAt: notedPosition });
}

export const expandPlayer = (owner: string) => moveTo(owner, 'full');
export const collapsePlayer = (owner: string) => moveTo(owner, 'inline');

export function notePosition(owner: string, seconds: number): void {
  if (Number.isFinite(seconds) && seconds >= 0 && ownedBy(owner)) notedPosition = seconds;
}

forgetOnSignOut('what plays', stopWhatPlays);
