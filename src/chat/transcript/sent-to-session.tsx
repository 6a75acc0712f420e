import IconCornerDownRight from '@tabler/icons-react-native/IconCornerDownRight';
import { Text, View } from 'react-native';

import { sessionLabel } from '@/code/sessions/session-label';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import type { CodeTarget } from '@/message/server-row';
import { saidAs } from '@/platform/said-as';

/** Names the code session that a message went to. */
export function SentToSession({ target }: { target: CodeTarget }) {
  const styles = useStyles();
  const label = sessionLabel(target);
  return (
    <View {...saidAs(`Sent to ${label}`)} style={styles.line}>
      <Icon sf="arrow.turn.down.right" fallback={IconCornerDownRight} size={12} weight="semibold" ink="foregroundMuted" />
      <Text numberOfLines={1} style={styles.words}>
        To {label}
      </Text>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  line: { alignSelf: 'flex-end', maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: 4 },
  words: { ...typography.footnote, flexShrink: 1, color: colors.foregroundMuted },
}));
