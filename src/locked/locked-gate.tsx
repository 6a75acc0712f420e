import IconLockFilled from '@tabler/icons-react-native/IconLockFilled';
import { ScrollView, Text, View } from 'react-native';

import { useShellInsets } from '@/app-state/shell-geometry';
import { useKeyboardTapAway } from '@/controls/keyboard-tap-away';
import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { UnlockForm } from './unlock-form';
import { UNLOCK } from './unlock-words';
import { useUnlock } from './use-unlock';

/** Stands before the messages of a locked thread until the person opens it. */
export function LockedGate({ threadId }: { threadId: string }) {
  const styles = useStyles();
  const { top, left, right } = useShellInsets();
  const unlock = useUnlock(threadId);
  const tapAway = useKeyboardTapAway();
  return (
    <ScrollView
      {...tapAway}
      alwaysBounceVertical={false}
      automaticallyAdjustKeyboardInsets
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={[
        styles.page,
        { paddingTop: top + 56, paddingLeft: left + spacing.xl, paddingRight: right + spacing.xl },
      ]}
    >
      <View style={styles.column}>
        <Icon sf="lock.fill" fallback={IconLockFilled} size={28} ink="foreground" />
        <View style={styles.heading}>
          <Text role="heading" style={styles.title}>
            {UNLOCK.title}
          </Text>
          <Text style={styles.detail}>{unlock.step === 'password' ? UNLOCK.detail : UNLOCK.recoveryDetail}</Text>
        </View>
        <UnlockForm unlock={unlock} />
      </View>
    </ScrollView>
  );
}

const useStyles = createThemedStyles((colors) => ({
  page: { alignItems: 'center', paddingBottom: spacing.xxl },
  column: { width: '100%', maxWidth: 360, alignItems: 'center', gap: spacing.xl },
  heading: { alignItems: 'center', gap: spacing.xs },
  title: { ...typography.title, textAlign: 'center', color: colors.foreground },
  detail: { ...typography.subtitle, textAlign: 'center', color: colors.foregroundSoft },
}));
