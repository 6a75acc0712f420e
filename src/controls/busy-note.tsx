import { ActivityIndicator, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

/** A few words beside a spinner, to be laid over a screen. */
export function BusyNote({ text, style }: { text: string; style?: StyleProp<ViewStyle> }) {
  const styles = useStyles();
  const { foregroundSoft } = useColors();
  return (
    <View style={[styles.note, style]}>
      <ActivityIndicator aria-hidden size="small" color={foregroundSoft} />
      <Text style={styles.text}>{text}</Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  note: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 7,
    paddingHorizontal: 13,
    borderRadius: 20,
    backgroundColor: colors.surface,
  },
  text: { ...typography.footnote, fontWeight: '500', color: colors.foreground },
}));
