/*
 * Renders up to two muted lines, the source as it was given and the integration with a plug icon
 * and "From" before it, or nothing at all when neither has text.
 */
import IconPlug from '@tabler/icons-react-native/IconPlug';
import { Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';

/** Where a chart's data came from. */
export function ChartNotes({ source, integration }: { source?: string; integration?: string }) {
  const styles = useStyles();
  // An empty string counts as missing. Without this return, a view with no lines would still take
  // up its top margin of 12 points.
  if (!source && !integration) return null;
  return (
    <View style={styles.notes}>
      {source && <Text style={styles.words}>{source}</Text>}
      {integration && (
        <View style={styles.integration}>
          <Icon sf="powerplug.fill" fallback={IconPlug} size={14} ink="foregroundMuted" />
          <Text style={[styles.words, styles.name]}>From {integration}</Text>
        </View>
      )}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  notes: { marginTop: 12, gap: 4 },
  words: { fontSize: 12.5, lineHeight: 18, color: colors.foregroundMuted },
  integration: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flex: 1 },
}));
