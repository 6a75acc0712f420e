import { askBeforeClosing } from '@/platform/hold-page';

/** For what a browser would drop with the page. It asks before it closes, for as long as it was last told of a loss. */
export function createClosingGuard(): (wouldLose: boolean) => void {
  let mayClose: (() => void) | null = null;
  return (wouldLose) => {
    if (wouldLose) {
      mayClose ??= askBeforeClosing();
      return;
    }
    mayClose?.();
    mayClose = null;
  };
}
