import IconChevronDown from '@tabler/icons-react-native/IconChevronDown';
import { useState, type ReactNode } from 'react';
import { Pressable, Text } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import { useAppearing } from '../appear';
import type { MenuItem } from './menu-row';
import { MenuSheet } from './menu-sheet';

/** The height of a pill, and the width of a round one. */
const MENU_PILL = 32;
const MENU_PILL_LARGE = 40;
const MENU_PILL_SLOP = 6;

interface MenuPillProps {
  /** Without it the pill is round. */
  label?: string;
  icon?: IconPair;
  /** Drawn in place of the icon. */
  leading?: ReactNode;
  accessibilityLabel?: string;
  items: readonly MenuItem[];
  /** Of the menu. */
  title?: string;
  /** A wider label is cut. */
  maxLabelWidth?: number;
  large?: boolean;
  shown?: boolean;
  /** The place in a row of pills that are shown together. */
  order?: number;
}

/** A capsule that opens a menu. */
export function MenuPill({
  label,
  icon,
  leading,
  accessibilityLabel,
  items,
  title = '',
  maxLabelWidth,
  large = false,
  shown = true,
  order = 0,
}: MenuPillProps) {
  const styles = useStyles();
  const [isOpen, setIsOpen] = useState(false);
  const appearing = useAppearing(shown, order);
  const fadeStyle = useAnimatedStyle(() => ({ opacity: appearing.get() }));
  const { handlers, scaleStyle } = usePress({ scaleTo: 0.94, haptic: false });
  const isLargeGlyph = large && !label;

  return (
    <>
      <Animated.View aria-hidden={!shown} style={[!shown && styles.untouchable, fadeStyle, scaleStyle]}>
        <Pressable
          {...handlers}
          role="button"
          aria-label={accessibilityLabel}
          disabled={!shown}
          hitSlop={MENU_PILL_SLOP}
          onPress={() => setIsOpen(true)}
          style={[styles.pill, large && styles.large, label ? styles.padded : undefined]}
        >
          {leading ??
            (icon && (
              <Icon {...icon} size={isLargeGlyph ? 18 : 14} ink={isLargeGlyph ? 'foreground' : 'foregroundSoft'} />
            ))}
          {label ? (
            <>
              <Text numberOfLines={1} style={[styles.label, large && styles.largeLabel, { maxWidth: maxLabelWidth }]}>
                {label}
              </Text>
              <Icon sf="chevron.down" fallback={IconChevronDown} size={12} ink="foregroundMuted" />
            </>
          ) : null}
        </Pressable>
      </Animated.View>
      {isOpen && <MenuSheet title={title} items={items} onClose={() => setIsOpen(false)} />}
    </>
  );
}

const useStyles = createThemedStyles((colors) => ({
  untouchable: { pointerEvents: 'none' },
  pill: {
    height: MENU_PILL,
    minWidth: MENU_PILL,
    borderRadius: MENU_PILL / 2,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 5,
    backgroundColor: colors.glassFill,
  },
  large: { height: MENU_PILL_LARGE, minWidth: MENU_PILL_LARGE, borderRadius: MENU_PILL_LARGE / 2 },
  padded: { paddingHorizontal: 12 },
  label: { fontSize: 13, fontWeight: '600', color: colors.foreground },
  largeLabel: { ...typography.callout, fontWeight: '500' },
}));
