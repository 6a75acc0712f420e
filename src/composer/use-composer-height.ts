import { useLayoutEffect, useState } from 'react';

import { INSET, TAP } from './metrics';

/** What can stand in the capsule, from top to bottom. Each tells the height that it sets out for. */
const START = { question: 0, strip: 0, notice: 0, code: 0, waiting: 0, tray: 0, field: TAP };

type Piece = keyof typeof START;

/** In points. The question's height is part of the total. */
export type HeightListener = (total: number, field: number, question: number) => void;

/** Adds up the composer's height, so that the pages behind it move together with it. */
export function useComposerHeight(onHeightChange: HeightListener | undefined) {
  const [heights, setHeights] = useState(START);
  const { field, question } = heights;
  const total = Object.values(heights).reduce((sum, height) => sum + height, 2 * INSET);

  useLayoutEffect(() => onHeightChange?.(total, field, question), [onHeightChange, total, field, question]);

  const report = (piece: Piece, height: number) =>
    setHeights((current) => (current[piece] === height ? current : { ...current, [piece]: height }));
  return { total, report };
}
