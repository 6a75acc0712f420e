import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { radius } from '@/foundation/theme/tokens';

export const INSET_RADIUS = 10;

interface SurfaceProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** For a surface within a card. */
  inset?: boolean;
}

/** A plain rounded card that clips what it holds. */
export function Surface({ children, style, inset = false }: SurfaceProps) {
  const styles = useStyles();
  return <View style={[styles.surface, inset ? styles.inset : styles.card, style]}>{children}</View>;
}

const useStyles = createThemedStyles((colors) => ({
  surface: { overflow: 'hidden', borderCurve: 'continuous' },
  card: { backgroundColor: colors.card, borderRadius: radius.card },
  inset: { backgroundColor: colors.hover, borderRadius: INSET_RADIUS },
}));
