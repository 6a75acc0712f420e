/*
 * Draws a muted one-line row, an alert icon followed by the given text, for a card that has
 * nothing to show. The text is cut after one line and can shrink beside the icon, so a long
 * message stays within the row.
 */
import IconAlertCircleFilled from '@tabler/icons-react-native/IconAlertCircleFilled';
import { Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';

/** Stands where something that a reply made would be. */
export function ArtifactUnavailable({ text }: { text: string }) {
  const styles = useStyles();
  return (
    <View style={styles.row}>
      <Icon sf="exclamationmark.circle.fill" fallback={IconAlertCircleFilled} size={16} ink="foregroundMuted" />
      <Text numberOfLines={1} maxFontSizeMultiplier={1.4} style={styles.text}>
        {text}
      </Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 18, color: colors.foregroundMuted },
}));
