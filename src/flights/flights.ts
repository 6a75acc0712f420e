import { Keyboard } from 'react-native';
import { makeMutable, ReduceMotion } from 'react-native-reanimated';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { realKeyboard } from '@/platform/real-keyboard';
import type { Rect } from '@/platform/view-rects';

import { flightEase } from './flight-curves';

/** Where a message stood in the composer when it was sent, in window coordinates. */
export interface FlightOrigin {
  /** The words' area, or null for a message without words. */
  text: Rect | null;
  /** The attachments' tiles. Empty unless each of them could be measured. */
  tiles: readonly Rect[];
}

/** A message that is to fly from the composer into its row. */
export interface Flight {
  /** Of the send, which is also its row's key. */
  localId: string;
  origin: FlightOrigin;
}

/** In milliseconds: the glide of the transcript and the flight of the row. */
export const FLIGHT_MS = 800;
/** A send is settled no earlier than this after it began, when its row has come to rest. */
const FLIGHT_OVER_MS = 850;
/** When the message seems to have landed. */
export const FLIGHT_LANDS_MS = 490;
/** From there to the reply's first sign. */
export const REPLY_BEAT_MS = 220;
/** A flight that no transcript takes up is forgotten. */
const DROP_MS = 1500;

/** The glide has to last its time with reduced motion too: the rest of the transcript counts on it. */
export const SEND_FLIGHT = { duration: FLIGHT_MS, easing: flightEase, reduceMotion: ReduceMotion.Never };

const waiting = new Map<string, { flight: Flight; timer: ReturnType<typeof setTimeout> }>();

/** How many flights no transcript has taken up yet. */
export const flightsUnclaimed = makeMutable(0);

function countFlights(change: 1 | -1) {
  flightsUnclaimed.modify((count) => {
    'worklet';
    return Math.max(0, count + change);
  });
}

export function launchFlight(localId: string, origin: FlightOrigin): void {
  takeFlight(localId);
  countFlights(1);
  const timer = setTimeout(() => takeFlight(localId), DROP_MS);
  waiting.set(localId, { flight: { localId, origin }, timer });
}

export const peekFlight = (localId: string): Flight | null => waiting.get(localId)?.flight ?? null;

export function takeFlight(localId: string): Flight | null {
  const entry = waiting.get(localId);
  if (!entry) return null;
  clearTimeout(entry.timer);
  waiting.delete(localId);
  countFlights(-1);
  return entry.flight;
}

/** Waits until a send that began at this time has come to rest. */
export async function afterFlight(startedAt: number): Promise<void> {
  // A clock that was set back meanwhile must not hold the send for hours.
  const wait = Math.min(FLIGHT_OVER_MS, startedAt + FLIGHT_OVER_MS - Date.now());
  if (wait > 0) await new Promise((resolve) => setTimeout(resolve, wait));
}

/** One frame later, so that the row is measured before anything moves. A real keyboard stays, ready for the next message. */
export function dismissKeyboardForFlight(): void {
  if (realKeyboard.isUsed()) return;
  requestAnimationFrame(() => Keyboard.dismiss());
}

forgetOnSignOut('flights of messages', () => {
  for (const localId of [...waiting.keys()]) takeFlight(localId);
});
