import { View } from 'react-native';

import { KorvuMark } from '@/controls/korvu-mark';
import { useColors } from '@/foundation/theme/theme';

export const MARK_SIZE = 20;

interface LiveMarkProps {
  /** No step is under way yet. */
  waiting: boolean;
  /** The work is over. */
  leaving: boolean;
  dotsOnly: boolean;
}

/** Provisional: a still mark. The moving one replaces this file. */
export function LiveMark({ leaving }: LiveMarkProps) {
  const { foreground } = useColors();
  return (
    <View style={{ width: MARK_SIZE, height: MARK_SIZE, opacity: leaving ? 0 : 1 }}>
      <KorvuMark size={MARK_SIZE} color={foreground} />
    </View>
  );
}
