/** In milliseconds. */
const LOOK_AFTER = 250;
const MOST_LOOKS = 8;

interface EndWatch {
  /** Whether the view should be at its end by itself. */
  isHeld: () => boolean;
  isChasing: () => boolean;
  gap: () => number;
  chaseEnd: () => void;
}

/** Looks, a moment after a change, whether the view has really reached its end, and sends it there again if not. */
export function createEndWatch({ isHeld, isChasing, gap, chaseEnd }: EndWatch) {
  let timer: ReturnType<typeof setTimeout> | undefined;

  const look = (looks: number) => {
    if (!isHeld()) return;
    if (isChasing()) {
      if (looks + 1 < MOST_LOOKS) lookLater(looks + 1);
    } else if (Math.abs(gap()) > 0.5) {
      chaseEnd();
    }
  };
  const lookLater = (looks: number) => {
    timer = setTimeout(() => look(looks), LOOK_AFTER);
  };

  const dispose = () => clearTimeout(timer);
  return {
    watch() {
      dispose();
      lookLater(0);
    },
    dispose,
  };
}
