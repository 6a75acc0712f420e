import { ActivityIndicator, Pressable, Text, View } from 'react-native';

import { useLateWords } from '@/foundation/backend/use-late-words';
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
  return (
    <View style={styles.notice}>
      {text ? <Text style={styles.text}>{text}</Text> : <Waiting />}
      {text && retry ? (
        <Pressable role="button" hitSlop={10} onPress={retry}>
          <Text style={styles.retry}>Try again</Text>
        </Pressable>
      ) : null}
    </View>
  );
}

/** What keeps the content takes the spinner's place. */
function Waiting() {
  const styles = useStyles();
  const { foregroundMuted } = useColors();
  const late = useLateWords();
  if (late) return <Text style={styles.text}>{late}</Text>;
  return <ActivityIndicator accessibilityLabel="Loading" color={foregroundMuted} />;
}

const useStyles = createThemedStyles((colors) => ({
  notice: { alignItems: 'center', justifyContent: 'center', padding: 18, gap: 10 },
  text: { ...typography.subtitle, color: colors.foregroundSoft, textAlign: 'center' },
  retry: { ...typography.label, color: colors.foreground },
}));
