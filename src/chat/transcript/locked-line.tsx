import IconLockFilled from '@tabler/icons-react-native/IconLockFilled';
import { Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

/** Stands for a message that can't be read here. */
export function LockedLine({ align = 'left' }: { align?: 'left' | 'right' }) {
  const styles = useStyles();
  return (
    <View style={[styles.line, align === 'right' && styles.right]}>
      <Icon sf="lock.fill" fallback={IconLockFilled} size={13} ink="foregroundMuted" />
      <Text style={styles.words}>This message is locked</Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  right: { alignSelf: 'flex-end' },
  words: { ...typography.footnote, color: colors.foregroundMuted },
}));
