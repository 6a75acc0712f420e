import IconArrowLeft from '@tabler/icons-react-native/IconArrowLeft';
import { Fragment } from 'react';
import { Pressable, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { usePageChromeState, type PageChrome } from './page-chrome';
import { SlotProvider } from './place';
import { isHeld, ripple } from './press-look';

const PAGE_BAR_HEIGHT = 56;
const BACK_BUTTON = 48;
/** A page's title stays in its bar at the largest text. */
const MAX_FONT_SCALE = 1.6;

interface PageBarProps {
  chrome: PageChrome;
  onBack?: () => void;
}

export function PageBar({ chrome, onBack }: PageBarProps) {
  const styles = useStyles();
  const { top } = useSafeAreaInsets();
  const { title = '', items } = usePageChromeState(chrome);
  const itemsAt = (place: 'leading' | 'trailing') =>
    items.filter(({ placement }) => placement === place).map(({ id, node }) => <Fragment key={id}>{node}</Fragment>);
  const leading = itemsAt('leading');
  const isBare = !onBack && leading.length === 0;

  return (
    <View style={[styles.bar, { height: PAGE_BAR_HEIGHT + top, paddingTop: top }]}>
      {onBack && (
        <Pressable
          {...ripple(styles.held.backgroundColor, BACK_BUTTON / 2)}
          role="button"
          aria-label="Back"
          onPress={onBack}
          style={(state) => [styles.back, isHeld(state) && styles.held]}
        >
          <Icon sf="arrow.left" fallback={IconArrowLeft} size={24} ink="foreground" />
        </Pressable>
      )}
      <SlotProvider slot="toolbar">{leading}</SlotProvider>
      <Text
        role={title ? 'heading' : undefined}
        numberOfLines={1}
        maxFontSizeMultiplier={MAX_FONT_SCALE}
        style={[styles.title, isBare && styles.bareTitle]}
      >
        {title}
      </Text>
      <View style={styles.items}>
        <SlotProvider slot="toolbar">{itemsAt('trailing')}</SlotProvider>
      </View>
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  bar: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, paddingHorizontal: spacing.xs },
  back: {
    width: BACK_BUTTON,
    height: BACK_BUTTON,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BACK_BUTTON / 2,
  },
  held: { backgroundColor: colors.hover },
  // A mirrored phone has "left" at its right; without it English words keep to the left there.
  title: {
    ...typography.headline,
    fontSize: 20,
    flex: 1,
    paddingHorizontal: spacing.xs,
    textAlign: 'left',
    color: colors.foreground,
  },
  bareTitle: { paddingHorizontal: spacing.md },
  items: { flexDirection: 'row', alignItems: 'center' },
}));
