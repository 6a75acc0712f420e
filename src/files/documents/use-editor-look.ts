import { useMemo } from 'react';
import { useWindowDimensions } from 'react-native';

import { clamp } from '@/foundation/clamp';
import { PROSE_SCALE } from '@/foundation/theme/text-scale';
import { useTheme } from '@/foundation/theme/theme';

import type { Look } from '../page-style';

const LEAST_SCALE = 0.8;

/** The colours and the text size in which the editor's page draws. */
export function useEditorLook(): Look {
  const { colors, scheme } = useTheme();
  const { fontScale } = useWindowDimensions();
  return useMemo(
    () => ({
      scheme,
      ink: colors.foreground,
      soft: colors.foregroundSoft,
      muted: colors.foregroundMuted,
      page: colors.sheet,
      well: colors.sheetCard,
      rule: colors.input,
      hairline: colors.border,
      scale: clamp(fontScale, LEAST_SCALE, PROSE_SCALE),
    }),
    [colors, fontScale, scheme],
  );
}
