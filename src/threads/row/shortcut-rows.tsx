import IconBooks from '@tabler/icons-react-native/IconBooks';
import IconPlug from '@tabler/icons-react-native/IconPlug';
import { Pressable, Text } from 'react-native';

import { openScreen, type ScreenName } from '@/app-state/screens';
import { ROW } from '@/controls/list-metrics';
import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';

import { FOCUS_RING, ROW_TOUCH, RowHighlight, usePressWash } from './press-wash';

/** The ways from the thread list to other lists. */
export const ShortcutRows = () => (
  <>
    <ShortcutRow label="Integrations" sf="powerplug" fallback={IconPlug} screen="store" />
    <ShortcutRow label="Library" sf="books.vertical" fallback={IconBooks} screen="library" last />
  </>
);

interface Props extends IconPair {
  label: string;
  screen: ScreenName;
  last?: boolean;
}

function ShortcutRow({ label, screen, last = false, ...icon }: Props) {
  const styles = useStyles();
  const halo = useTextHalo();
  const { shown, handlers } = usePressWash(() => openScreen(screen));
  return (
    <Pressable {...handlers} {...ROW_TOUCH} role="button" aria-label={label} style={[styles.row, last && styles.last]}>
      <RowHighlight shown={shown} />
      <Icon {...icon} size={21} weight="medium" ink="foreground" />
      <Text numberOfLines={1} style={[styles.label, halo]}>
        {label}
      </Text>
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: {
    ...FOCUS_RING,
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: ROW.gutter,
    paddingVertical: spacing.md,
  },
  last: { marginBottom: spacing.xl },
  label: { flex: 1, fontSize: 18, letterSpacing: -0.2, fontWeight: '500', color: colors.foreground },
}));
