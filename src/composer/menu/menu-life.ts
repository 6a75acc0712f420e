import { createStore } from '@/foundation/store';

import { createLayerTurns } from '../layer-turns';
import { layoutMenu, sameRowsCard, type MenuGeometry, type MenuShape, type Surroundings } from './geometry';
import type { MenuMoves } from './use-menu-motion';

export type MenuPanel = 'model' | 'photos' | 'camera';

interface MenuView {
  /** Null while there is nothing to draw. */
  geometry: MenuGeometry | null;
  /** How often the menu was opened: each opening draws its layer afresh. */
  round: number;
  /** It is drawn until the rows are back. */
  panel: MenuPanel | null;
  panelUp: boolean;
}

type Moves = Pick<MenuMoves, 'place' | 'refit' | 'grow' | 'toPanel' | 'toRows' | 'shut' | 'stop'>;

/** One menu, from the speck that it grows from to the speck that it shrinks into, time and again. */
export function createMenuLife(moves: Moves) {
  const view = createStore<MenuView>({ geometry: null, round: 0, panel: null, panelUp: false });
  const change = (next: Partial<MenuView>) => view.set((now) => ({ ...now, ...next }));

  let surroundings: Surroundings | null = null;
  let isOpen = false;
  let isShutting = false;
  const layer = createLayerTurns(() => moves.grow());

  function gone() {
    isShutting = false;
    // It was opened again meanwhile.
    if (isOpen) return;
    surroundings = null;
    change({ geometry: null, panel: null, panelUp: false });
    layer.gone();
  }

  function shut() {
    if (isShutting || !view.get().geometry) return;
    isShutting = true;
    isOpen = false;
    layer.stopGrowing();
    moves.shut(gone);
  }

  /** Carries an open menu over to where, or how large, it now has to be. */
  function relay(shape: MenuShape) {
    const { geometry } = view.get();
    if (!geometry || !surroundings) return;
    const next = layoutMenu(surroundings, shape);
    if (!sameRowsCard(geometry, next) || geometry.panel.height !== next.panel.height) moves.refit(next);
    change({ geometry: next });
  }

  return {
    view,
    open(around: Surroundings, shape: MenuShape) {
      layer.opened();
      isOpen = true;
      isShutting = false;
      surroundings = around;
      const geometry = layoutMenu(around, shape);
      moves.place(geometry);
      view.set(({ round }) => ({ geometry, round: round + 1, panel: null, panelUp: false }));
    },
    laidOut: layer.laidOut,
    /** The card has more or fewer rows now. */
    reshape: relay,
    /** The window has changed around the menu. */
    moveTo(around: Surroundings, shape: MenuShape) {
      if (!isOpen) return;
      surroundings = around;
      relay(shape);
    },
    showPanel(panel: MenuPanel) {
      const wasUp = view.get().panelUp;
      change({ panel, panelUp: true });
      if (isOpen && !wasUp) moves.toPanel();
    },
    backToRows() {
      change({ panelUp: false });
      moves.toRows(() => {
        if (!view.get().panelUp) change({ panel: null });
      });
    },
    shut,
    /** Shuts the menu, and does what was chosen once it is gone. */
    shutThen(act: () => void) {
      layer.then(act);
      shut();
    },
    /** Its owner draws the menu no longer. */
    end() {
      layer.end();
      moves.stop();
    },
  };
}
