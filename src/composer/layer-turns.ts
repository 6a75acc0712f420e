/** The layer tells when it is laid out. Should it not, what lies in it grows all the same. */
const GROW_ANYWAY_MS = 150;
/** What follows comes once the system has taken the layer away. */
const AFTER_GONE_MS = 32;

/** What grows in a layer of its own grows once each time it is opened, and what was chosen in it waits until the layer is gone. */
export function createLayerTurns(grow: () => void) {
  let isGrown = true;
  let frame = 0;
  let fallback: ReturnType<typeof setTimeout> | undefined;
  let chosen: (() => void) | null = null;
  let waiting: ReturnType<typeof setTimeout> | undefined;

  function growOnce() {
    if (isGrown) return;
    isGrown = true;
    grow();
  }

  /** Nothing that comes late may open what is on its way out. */
  function stopGrowing() {
    isGrown = true;
    cancelAnimationFrame(frame);
    clearTimeout(fallback);
  }

  function end() {
    stopGrowing();
    chosen = null;
    clearTimeout(waiting);
  }

  return {
    opened() {
      end();
      isGrown = false;
      fallback = setTimeout(growOnce, GROW_ANYWAY_MS);
    },
    laidOut() {
      cancelAnimationFrame(frame);
      frame = requestAnimationFrame(growOnce);
    },
    stopGrowing,
    /** To be done once the layer is gone. */
    then(act: () => void) {
      chosen = act;
    },
    gone() {
      if (!chosen) return;
      clearTimeout(waiting);
      waiting = setTimeout(chosen, AFTER_GONE_MS);
      chosen = null;
    },
    /** Its owner draws it no longer. */
    end,
  };
}
