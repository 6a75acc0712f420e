import { createContext, useContext, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { createThemedStyles } from '@/foundation/theme/theme';
import { radius } from '@/foundation/theme/tokens';

export const INSET_RADIUS = 10;

/** True on sheets. In the dark they have the colour that cards have elsewhere, so the cards on them have another one. */
export const OnSheetContext = createContext(false);

interface SurfaceProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** For a surface within a card. */
  inset?: boolean;
}

/** A plain rounded card that clips what it holds. */
export function Surface({ children, style, inset = false }: SurfaceProps) {
  const styles = useStyles();
  const isOnSheet = useContext(OnSheetContext);
  const ground = inset ? styles.inset : [styles.card, isOnSheet && styles.onSheet];
  return <View style={[styles.surface, ground, style]}>{children}</View>;
}

const useStyles = createThemedStyles((colors) => ({
  surface: { overflow: 'hidden', borderCurve: 'continuous' },
  card: { backgroundColor: colors.card, borderRadius: radius.card },
  onSheet: { backgroundColor: colors.sheetCard },
  inset: { backgroundColor: colors.hover, borderRadius: INSET_RADIUS },
}));
