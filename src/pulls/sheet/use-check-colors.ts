/*
 * Gives a color for each check status in the current scheme: success and failure share the diff's
 * inks, skipped and neutral take theme colors, and the rest come from `INKS`.
 */
import { useTheme } from '@/foundation/theme/theme';

import { DIFF_INKS } from '../diff-inks';
import type { CheckStatus } from '../records/checks';

const INKS = {
  light: { cancelled: '#bd5431', pending: '#b37a04', 'action-required': '#bc5800' },
  dark: { cancelled: '#ed9175', pending: '#f1be53', 'action-required': '#ff9b49' },
} as const;

export function useCheckColors(): Record<CheckStatus, string> {
  const { scheme, colors } = useTheme();
  const { added, removed } = DIFF_INKS[scheme];
  return {
    ...INKS[scheme],
    success: added,
    failure: removed,
    skipped: colors.foregroundMuted,
    neutral: colors.foregroundSoft,
  };
}
