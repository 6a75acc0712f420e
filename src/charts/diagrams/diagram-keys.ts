import { ownKeys } from '@/platform/own-keys';

import type { PageCommand } from './diagram-frame';

const ZOOMS: Partial<Record<string, PageCommand>> = { '+': 'zoomIn', '=': 'zoomIn', '-': 'zoomOut' };
const MOVES: Partial<Record<string, PageCommand>> = {
  ArrowLeft: 'goLeft',
  ArrowRight: 'goRight',
  ArrowUp: 'goUp',
  ArrowDown: 'goDown',
};

/** Keys do in a diagram what fingers do: they zoom it, and move what is zoomed in. At rest the arrows scroll what is around it. */
export const diagramKeys = (run: (command: PageCommand) => void, isZoomed = () => true): object =>
  ownKeys((key) => {
    const command = ZOOMS[key] ?? (isZoomed() ? MOVES[key] : undefined);
    if (command) run(command);
    return command !== undefined;
  });

/** The ring that browsers draw around what has the focus lies within the stage, whose card would cut it off, and over the drawing. */
export const RINGED = { outlineOffset: -4 } as const;
export const UNDER_RING = { zIndex: -1 } as const;
