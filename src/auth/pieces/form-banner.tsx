/*
 * Shows a message for the whole form in a tinted box, has it announced as urgent, and animates it
 * in and out.
 */
import IconAlertCircleFilled from '@tabler/icons-react-native/IconAlertCircleFilled';
import { Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { useAnnounced } from '@/controls/form/announced';
import { MESSAGE_IN, MESSAGE_OUT, REFLOW } from '@/controls/form/message-motion';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, spacing, typography } from '@/foundation/theme/tokens';

/** Tells a failure that concerns the form as a whole. */
export function FormBanner({ message }: { message: string | undefined }) {
  const styles = useStyles();
  // Stands before the early return, because hooks must run on each render, also on those without a
  // message.
  useAnnounced(message, 'urgent');
  if (!message) return null;
  // The text is the key: a different message mounts a new view that enters while the old one
  // leaves, in place of changing words unnoticed.
  return (
    <Animated.View key={message} entering={MESSAGE_IN} exiting={MESSAGE_OUT} layout={REFLOW} style={styles.banner}>
      <Icon sf="exclamationmark.circle.fill" fallback={IconAlertCircleFilled} size={18} ink="danger" />
      <Text style={styles.message}>{message}</Text>
    </Animated.View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  banner: {
    flexDirection: 'row',
    gap: spacing.sm + 2,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.lg,
    borderRadius: radius.card,
    backgroundColor: colors.dangerSoft,
  },
  message: { ...typography.footnote, flex: 1, color: colors.danger },
}));
