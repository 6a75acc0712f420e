import { Text, View } from 'react-native';

import { useShellInsets } from '@/app-state/shell-geometry';
import { useAnnounced } from '@/controls/form/announced';
import { PillButton } from '@/controls/pill-button';
import { isSignedOutError } from '@/foundation/backend/errors';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

interface Props {
  sentence: string;
  /** Room for the composer at the bottom. */
  bottomInset: number;
  action?: { label: string; onPress: () => void };
}

/** A sentence in the place of a thread. */
export function ThreadSentence({ sentence, bottomInset, action }: Props) {
  const styles = useStyles();
  useAnnounced(sentence, 'urgent');
  const { top, left, right } = useShellInsets();
  const room = {
    paddingTop: top,
    paddingBottom: bottomInset,
    paddingLeft: left + spacing.xxl,
    paddingRight: right + spacing.xxl,
  };
  return (
    <View style={[styles.notice, room]}>
      <Text maxFontSizeMultiplier={1.6} style={styles.sentence}>
        {sentence}
      </Text>
      {action && <PillButton primary {...action} />}
    </View>
  );
}

interface ThreadNoticeProps {
  error: unknown;
  bottomInset: number;
  onStartNew?: () => void;
}

/** Says why a thread can't be shown. */
export function ThreadNotice({ error, bottomInset, onStartNew }: ThreadNoticeProps) {
  if (isSignedOutError(error)) return <ThreadSentence sentence="Sign in to see this thread." bottomInset={bottomInset} />;
  const action = onStartNew && { label: 'Start a new one', onPress: onStartNew };
  return <ThreadSentence sentence="This thread isn’t here anymore." bottomInset={bottomInset} action={action} />;
}

const useStyles = createThemedStyles((colors) => ({
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.lg },
  sentence: { ...typography.subtitle, textAlign: 'center', color: colors.foregroundSoft },
}));
