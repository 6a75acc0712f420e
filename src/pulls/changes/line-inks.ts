import { withAlpha } from '@/foundation/theme/palettes';
import { useTheme } from '@/foundation/theme/theme';
import type { HunkLine } from '@/readers/contents';

import { DIFF_INKS } from '../diff-inks';

/** The colour of a line's number and mark, and of the ground under it. */
export function useLineInks(): Record<HunkLine['kind'], { ink: string; tint?: string }> {
  const { scheme, colors } = useTheme();
  const { added, removed } = DIFF_INKS[scheme];
  return {
    added: { ink: added, tint: withAlpha(added, 0.13) },
    removed: { ink: removed, tint: withAlpha(removed, 0.13) },
    context: { ink: colors.foregroundMuted },
  };
}
