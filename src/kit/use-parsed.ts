import { useMemo } from 'react';

import { useColors } from '@/foundation/theme/theme';

import { useEnv } from './environment';
import type { Modifiers } from './modifiers';
import { parseModifiers, type ParsedModifiers } from './parse-modifiers';

/** A component's modifiers, read anew only when the list, the palette or the switched-off surroundings change. */
export function useParsed(modifiers: Modifiers | undefined): ParsedModifiers {
  const colors = useColors();
  const { disabled } = useEnv();
  return useMemo(() => parseModifiers(modifiers, colors, disabled), [modifiers, colors, disabled]);
}
