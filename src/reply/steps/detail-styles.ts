import { createThemedStyles } from '@/foundation/theme/theme';

/** What the details of steps share. */
export const useDetailStyles = createThemedStyles((colors) => ({
  /** Several parts, one below the other. */
  parts: { gap: 8, paddingVertical: 4 },
  note: { fontSize: 13, lineHeight: 20, color: colors.foregroundMuted },
  words: { paddingVertical: 4 },
  calculation: { fontSize: 13, lineHeight: 28, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
  result: { fontWeight: '500', color: colors.foreground },
}));
