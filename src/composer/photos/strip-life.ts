import { createStore } from '@/foundation/store';

import type { StripGeometry } from './strip-geometry';
import type { StripMoves } from './use-strip-motion';

/** The layer tells when it is laid out. Should it not, the strip grows all the same. */
const GROW_ANYWAY_MS = 150;
/** What follows the strip comes once the system has taken its layer away. */
const AFTER_GONE_MS = 32;

interface StripView {
  /** Null while there is nothing to draw. */
  geometry: StripGeometry | null;
  /** How often it was opened: each opening draws its layer afresh. */
  round: number;
}

/** One strip, from the speck that it grows from to the speck that it shrinks into, time and again. */
export function createStripLife(moves: StripMoves) {
  const view = createStore<StripView>({ geometry: null, round: 0 });
  let isOpen = false;
  let isGrown = false;
  let frame = 0;
  let fallback: ReturnType<typeof setTimeout> | undefined;
  let afterwards: (() => void) | null = null;
  let waiting: ReturnType<typeof setTimeout> | undefined;

  function grow() {
    if (isGrown) return;
    isGrown = true;
    moves.grow();
  }

  /** Nothing that comes late may open a strip that is on its way out. */
  function stopGrowing() {
    isGrown = true;
    cancelAnimationFrame(frame);
    clearTimeout(fallback);
  }

  function gone() {
    if (isOpen) return;
    view.set((now) => ({ ...now, geometry: null }));
    const next = afterwards;
    afterwards = null;
    if (!next) return;
    clearTimeout(waiting);
    waiting = setTimeout(next, AFTER_GONE_MS);
  }

  return {
    view: view as Pick<typeof view, 'get' | 'subscribe'>,
    open(geometry: StripGeometry) {
      afterwards = null;
      stopGrowing();
      isOpen = true;
      isGrown = false;
      moves.place(geometry);
      view.set(({ round }) => ({ geometry, round: round + 1 }));
      fallback = setTimeout(grow, GROW_ANYWAY_MS);
    },
    laidOut() {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(grow);
    },
    shut() {
      isOpen = false;
      if (!view.get().geometry) return;
      stopGrowing();
      moves.shut(gone);
    },
    /** To be done once the strip is gone. */
    then(act: () => void) {
      afterwards = act;
    },
    /** Its owner draws the strip no longer. */
    end() {
      stopGrowing();
      clearTimeout(waiting);
      afterwards = null;
      moves.stop();
    },
  };
}
