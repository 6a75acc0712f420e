/*
 * Shows a message in the danger colours, with a button after it when there is something to do. The
 * same text is both drawn and announced, so a listener learns of it without having to find the
 * row.
 */
import IconAlertCircleFilled from '@tabler/icons-react-native/IconAlertCircleFilled';
import { Pressable, Text, View } from 'react-native';

import { useAnnounced } from '@/controls/form/announced';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';

/**
 * Without `action` the notice is text alone, for states that a press can't change.
 */
export interface Notice {
  text: string;
  action?: { label: string; onPress: () => void };
}

/** Why nothing can be bought just now. */
export function ShopNotice({ text, action }: Notice) {
  const styles = useStyles();
  // Called on every render with the current text, so that new words can be announced while the row
  // stays in place.
  useAnnounced(text, 'urgent');
  return (
    <View style={styles.row}>
      <Icon sf="exclamationmark.circle.fill" fallback={IconAlertCircleFilled} size={18} ink="danger" />
      <Text style={styles.text}>{text}</Text>
      {action && (
        <Pressable
          role="button"
          hitSlop={8}
          onPress={action.onPress}
          style={({ pressed }) => pressed && styles.pressed}
        >
          <Text style={styles.action}>{action.label}</Text>
        </Pressable>
      )}
    </View>
  );
}

/**
 * `text` takes the free width, so long words wrap and the action keeps its place at the end. The
 * action itself is only as large as its label, which is why it gets a `hitSlop`.
 */
const useStyles = createThemedStyles((colors) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: 14,
    paddingVertical: spacing.md,
    borderRadius: radius.card,
    borderCurve: 'continuous',
    backgroundColor: colors.dangerSoft,
  },
  text: { ...typography.footnote, flex: 1, color: colors.danger },
  action: { ...typography.footnote, fontWeight: '600', color: colors.foreground },
  pressed: { opacity: 0.5 },
}));
