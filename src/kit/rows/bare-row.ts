import { useMemo } from 'react';

import { useColors } from '@/foundation/theme/theme';

import { foregroundStyle, listRowBackground, listRowInsets, listRowSeparator } from '../modifiers';

const NO_INSETS = { top: 0, leading: 0, bottom: 0, trailing: 0 };

/** For rows that draw themselves, without the card's ground, room and line. */
export const BARE_ROW = [listRowBackground('clear'), listRowInsets(NO_INSETS), listRowSeparator('hidden')];

/** The same on the colour of the page. */
export function useBareRow() {
  const { sheet } = useColors();
  return useMemo(() => [listRowBackground(sheet), listRowInsets(NO_INSETS)], [sheet]);
}

/** The ink of what matters less. */
export const QUIET = foregroundStyle({ type: 'hierarchical', style: 'secondary' });
