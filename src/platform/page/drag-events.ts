interface Drag {
  onBegin: () => void;
  onEnd: () => void;
  /** Whether the movement that the browser tells of has another cause than a person. */
  isOwnMove: () => boolean;
}

/** In milliseconds. A view that has not moved this long is no longer dragged. */
const QUIET_MS = 100;
/** A shorter way of a finger is no drag yet. */
const SLOP = 8;

/**
 * Browsers do not say when a person begins to scroll a view, and when the view has come to rest after it. Both are made
 * here from wheels, fingers and every movement that has no other cause, until the returned function is called.
 */
export function followDrags(view: HTMLElement, { onBegin, onEnd, isOwnMove }: Drag): () => void {
  let isDragged = false;
  let touched: { x: number; y: number } | null = null;
  let quiet: ReturnType<typeof setTimeout> | undefined;

  const restWhenQuiet = () => {
    clearTimeout(quiet);
    quiet = setTimeout(() => {
      if (touched) return;
      isDragged = false;
      onEnd();
    }, QUIET_MS);
  };
  const drag = () => {
    if (!isDragged) {
      isDragged = true;
      onBegin();
    }
    restWhenQuiet();
  };

  const lift = ({ touches }: TouchEvent) => {
    if (touches.length > 0) return;
    touched = null;
    if (isDragged) restWhenQuiet();
  };

  const listeners = {
    wheel({ deltaX, deltaY, ctrlKey }: WheelEvent) {
      if (!ctrlKey && Math.abs(deltaY) > Math.abs(deltaX)) drag();
    },
    touchstart({ touches: [touch], target }: TouchEvent) {
      touched = touch ? { x: touch.clientX, y: touch.clientY } : null;
      // A touched word of a growing text may be gone when the finger leaves, and then it alone hears of that.
      for (const end of ['touchend', 'touchcancel']) target?.addEventListener(end, lift as EventListener, { once: true });
    },
    touchmove({ touches: [touch] }: TouchEvent) {
      if (!touched || !touch) return;
      const way = Math.abs(touch.clientY - touched.y);
      if (isDragged || (way > SLOP && way > Math.abs(touch.clientX - touched.x))) drag();
    },
    touchend: lift,
    touchcancel: lift,
    scroll() {
      if (isDragged || !isOwnMove()) drag();
    },
  };

  const all = Object.entries(listeners) as [string, (event: Event) => void][];
  for (const [name, listener] of all) view.addEventListener(name, listener, { passive: true });
  return () => {
    isDragged = false;
    clearTimeout(quiet);
    for (const [name, listener] of all) view.removeEventListener(name, listener);
  };
}
