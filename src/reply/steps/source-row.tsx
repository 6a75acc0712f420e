import IconArrowUpRight from '@tabler/icons-react-native/IconArrowUpRight';
import { Text, View } from 'react-native';

import { PressableScale } from '@/controls/pressable-scale';
import { tap } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { openLink } from '@/foundation/open-link';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { Favicon } from '@/prose/favicon';
import { hostOf } from '@/prose/sources';

import type { Source } from './sources-of';

interface SourceRowProps {
  source: Source;
  /** Without insets of its own, in a list that has them. */
  flush?: boolean;
}

/** A web page that a step used. It opens with a press. */
export function SourceRow({ source: { url, title, author }, flush = false }: SourceRowProps) {
  const styles = useStyles();
  const site = hostOf(url);
  const name = title || site;
  const open = () => {
    tap();
    void openLink(url);
  };
  return (
    <PressableScale
      scaleTo={0.98}
      haptic={false}
      accessibilityRole="link"
      accessibilityLabel={name}
      onPress={open}
      style={[styles.row, !flush && styles.inset]}
    >
      <Favicon url={site} size={20} />
      <View style={styles.words}>
        <Text numberOfLines={1} style={styles.title}>
          {name}
        </Text>
        <Text numberOfLines={1} style={styles.site}>
          {author ? `${site} · ${author}` : site}
        </Text>
      </View>
      <Icon sf="arrow.up.right" fallback={IconArrowUpRight} size={14} ink="foregroundMuted" />
    </PressableScale>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: 10 },
  inset: { paddingHorizontal: spacing.lg },
  words: { flex: 1, minWidth: 0 },
  // Stays beside the icon, whichever way it is written.
  title: { ...typography.subtitle, textAlign: 'left', color: colors.foreground },
  site: { ...typography.footnote, color: colors.foregroundMuted },
}));
