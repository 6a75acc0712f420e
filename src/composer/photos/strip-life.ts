import { createStore } from '@/foundation/store';

import { createLayerTurns } from '../layer-turns';
import type { StripGeometry } from './strip-geometry';
import type { StripMoves } from './use-strip-motion';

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
  const layer = createLayerTurns(() => moves.grow());

  function gone() {
    if (isOpen) return;
    view.set((now) => ({ ...now, geometry: null }));
    layer.gone();
  }

  return {
    view: view as Pick<typeof view, 'get' | 'subscribe'>,
    open(geometry: StripGeometry) {
      layer.opened();
      isOpen = true;
      moves.place(geometry);
      view.set(({ round }) => ({ geometry, round: round + 1 }));
    },
    laidOut: layer.laidOut,
    shut() {
      isOpen = false;
      if (!view.get().geometry) return;
      layer.stopGrowing();
      moves.shut(gone);
    },
    /** To be done once the strip is gone. */
    then: layer.then,
    /** Its owner draws the strip no longer. */
    end() {
      layer.end();
      moves.stop();
    },
  };
}
