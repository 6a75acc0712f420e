import { createStore } from '@/foundation/store';

import { layoutMenu, sameRowsCard, type MenuGeometry, type MenuShape, type Surroundings } from './geometry';
import type { MenuMoves } from './use-menu-motion';

export type MenuPanel = 'model' | 'photos' | 'camera';

export interface MenuView {
  /** Null while there is nothing to draw. */
  geometry: MenuGeometry | null;
  /** How often the menu was opened: each opening draws its layer afresh. */
  round: number;
  /** It is drawn until the rows are back. */
  panel: MenuPanel | null;
  panelUp: boolean;
}

/** The layer tells when it is laid out. Should it not, the card grows all the same. */
const GROW_ANYWAY_MS = 150;
/** What follows the menu comes once the system has taken its layer away. */
const AFTER_GONE_MS = 32;

type Moves = Pick<MenuMoves, 'place' | 'refit' | 'grow' | 'toPanel' | 'toRows' | 'shut' | 'stop'>;

/** One menu, from the speck that it grows from to the speck that it shrinks into, time and again. */
export function createMenuLife(moves: Moves) {
  const view = createStore<MenuView>({ geometry: null, round: 0, panel: null, panelUp: false });
  const change = (next: Partial<MenuView>) => view.set((now) => ({ ...now, ...next }));

  let surroundings: Surroundings | null = null;
  let isOpen = false;
  let isGrown = false;
  let isShutting = false;
  let frame = 0;
  let fallback: ReturnType<typeof setTimeout> | undefined;
  let afterwards: (() => void) | null = null;
  let waiting: ReturnType<typeof setTimeout> | undefined;

  function grow() {
    if (isGrown || !isOpen) return;
    isGrown = true;
    moves.grow();
  }

  function stopGrowing() {
    isGrown = true;
    cancelAnimationFrame(frame);
    clearTimeout(fallback);
  }

  function gone() {
    isShutting = false;
    // It was opened again meanwhile.
    if (isOpen) return;
    surroundings = null;
    change({ geometry: null, panel: null, panelUp: false });
    const next = afterwards;
    afterwards = null;
    if (!next) return;
    clearTimeout(waiting);
    waiting = setTimeout(next, AFTER_GONE_MS);
  }

  function shut() {
    if (isShutting || !view.get().geometry) return;
    isShutting = true;
    isOpen = false;
    stopGrowing();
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
      afterwards = null;
      clearTimeout(waiting);
      stopGrowing();
      isOpen = true;
      isGrown = false;
      isShutting = false;
      surroundings = around;
      const geometry = layoutMenu(around, shape);
      moves.place(geometry);
      view.set(({ round }) => ({ geometry, round: round + 1, panel: null, panelUp: false }));
      fallback = setTimeout(grow, GROW_ANYWAY_MS);
    },
    laidOut() {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(grow);
    },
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
      afterwards = act;
      shut();
    },
    /** Its owner draws the menu no longer. */
    end() {
      stopGrowing();
      clearTimeout(waiting);
      afterwards = null;
      moves.stop();
    },
  };
}

export type MenuLife = ReturnType<typeof createMenuLife>;
