import { createStore } from '@/foundation/store';

import type { ScrollMetrics } from './geometry';

/** The part of the view that is kept for the reply, however much waits below it. */
const FOR_REPLY = 0.6;
/** In milliseconds. Nothing tells that a reply has come to rest. */
const LOOK_AFTER = 300;
/** In milliseconds. The composer's room has come to its new height by then. */
const ROOM_SETTLES = 500;

interface WaitingInputs {
  metrics: ScrollMetrics;
  replyWriting: () => boolean;
  /** Positive while the end lies below what is shown. */
  gap: () => number;
  /** The offset that shows the anchored message in its place, 0 without one. */
  rest: () => number;
}

/** Keeps what waits for the person at the end in its place on the screen, while a reply grows above it. */
export function createWaiting({ metrics, replyWriting, gap, rest }: WaitingInputs) {
  /** The least height of the content, so that the reply has room to grow into. 0 before something has waited. */
  const full = createStore(0);
  /** The view holds on to what waits. Who has gone on reading further up isn't held. */
  const holding = createStore(false);
  let look: ReturnType<typeof setTimeout> | undefined;
  /** The room under what waits, without the draft, and until when it moves. */
  let room: number | null = null;
  let movesUntil = 0;

  const sync = () => {
    clearTimeout(look);
    const { waiting, driving } = metrics;
    const isHeld = waiting.height > 0 && !driving && replyWriting() && gap() < waiting.height;
    holding.set(isHeld && performance.now() >= movesUntil);
    if (isHeld) look = setTimeout(sync, LOOK_AFTER);
  };

  return {
    full,
    holding,
    sync,
    makeRoom() {
      const { layoutHeight, waiting } = metrics;
      if (full.get() === 0 && waiting.height === 0) return;
      full.set(rest() + Math.max(layoutHeight, FOR_REPLY * layoutHeight + waiting.height));
    },
    /** A question that opens under what waits pushes it up. A view that held on to it would take the messages away. */
    takeRoom(height: number) {
      if (room !== null && height !== room) {
        movesUntil = performance.now() + ROOM_SETTLES;
        sync();
      }
      room = height;
    },
    /** The room outlasts what has waited, as the messages would lose their hold. The next message needs none. */
    dropRoom() {
      if (metrics.waiting.height === 0) full.set(0);
    },
    dispose: () => clearTimeout(look),
  };
}
