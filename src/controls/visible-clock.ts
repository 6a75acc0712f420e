import { useEffect, useState } from 'react';

import { usePageShown, useRowNear } from '@/foundation/visibility';
import { appState } from '@/platform/app-state';

/** How often a time is refreshed. */
type Beat = 'second' | 'minute';

type Subscriber = (time: number) => void;

const SECOND = 1000;
const MINUTE = 60 * SECOND;

// One timer serves the whole app, no faster than its fastest follower needs.
const subscribers: Record<Beat, Set<Subscriber>> = { second: new Set(), minute: new Set() };
let timer: ReturnType<typeof setInterval> | undefined;
let stopFollowingApp: (() => void) | undefined;
let lastMinute = 0;

function tick() {
  const now = Date.now();
  for (const tell of subscribers.second) tell(now);
  const minute = Math.floor(now / MINUTE);
  if (minute === lastMinute) return;
  lastMinute = minute;
  for (const tell of subscribers.minute) tell(now);
}

function restartTimer() {
  clearInterval(timer);
  timer = undefined;
  if (subscribers.second.size + subscribers.minute.size === 0) {
    stopFollowingApp?.();
    stopFollowingApp = undefined;
  } else if (appState.get() === 'active') {
    timer = setInterval(tick, subscribers.second.size > 0 ? SECOND : MINUTE);
  }
}

function appStateChanged() {
  restartTimer();
  if (appState.get() !== 'active') return;
  lastMinute = 0;
  tick();
}

/** Whether the timer's pace depends on these subscribers. */
const setsThePace = (beat: Beat) => beat === 'second' || subscribers.second.size === 0;

function subscribe(beat: Beat, tell: Subscriber) {
  const followers = subscribers[beat];
  followers.add(tell);
  stopFollowingApp ??= appState.subscribe(appStateChanged);
  if (followers.size === 1 && setsThePace(beat)) restartTimer();
  tell(Date.now());

  return () => {
    followers.delete(tell);
    if (followers.size === 0 && setsThePace(beat)) restartTimer();
  };
}

/** The present time in milliseconds, refreshed as long as whoever shows it can be seen. */
export function useVisibleClock(beat: Beat, enabled = true): number {
  const [time, setTime] = useState(Date.now);
  const isShown = usePageShown();
  const isNear = useRowNear();
  const follows = enabled && isShown && isNear;
  useEffect(() => (follows ? subscribe(beat, setTime) : undefined), [beat, follows]);
  return time;
}
