import { ActivityIndicator, Pressable, Text, View } from 'react-native';

import { createThemedStyles, useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

interface NoticeProps {
  /** Without it, something is still loading. */
  text?: string;
  retry?: () => void;
}

/** What stands in place of content that is loading or could not be loaded. */
export function Notice({ text, retry }: NoticeProps) {
  const styles = useStyles();
  const colors = useColors();
  return (
    <View style={styles.notice}>
      {text ? <Text style={styles.text}>{text}</Text> : <ActivityIndicator accessibilityLabel="Loading" color={colors.foregroundMuted} />}
      {text && retry ? (
        <Pressable role="button" hitSlop={10} onPress={retry}>
          <Text style={styles.retry}>Try again</Text>
        </Pressable>
      ) : null}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  notice: { alignItems: 'center', justifyContent: 'center', padding: 18, gap: 10 },
  text: { ...typography.subtitle, color: colors.foregroundSoft, textAlign: 'center' },
  retry: { ...typography.label, color: colors.foreground },
}));
