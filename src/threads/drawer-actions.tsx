import IconEdit from '@tabler/icons-react-native/IconEdit';
import IconSearch from '@tabler/icons-react-native/IconSearch';
import IconSettings from '@tabler/icons-react-native/IconSettings';
import { LinearGradient } from 'expo-linear-gradient';
import type { Ref } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { DOCK_BAR_HEIGHT, useDockBottom } from '@/app-state/shell-geometry';
import { GlassSurface } from '@/controls/glass-surface';
import { tap } from '@/foundation/haptics';
import { Icon, type IconPair } from '@/foundation/icon';
import { useNarrowWindow } from '@/foundation/low-window';
import { withAlpha } from '@/foundation/theme/palettes';
import { createThemedStyles, useColors, useTheme } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { HAS_GLASS } from '@/platform/glass';
import { holdTouchesHere } from '@/platform/taps';
import { takeKeys } from '@/platform/key-place';

/** The bar has gone by the time the chat is so far in. */
const GONE_AT = 0.7;
const BELOW = 16;
const LIFT = 8;

interface Props {
  /** From 0, with the list in view, to 1, with the chat in view. */
  progress: SharedValue<number>;
  /** The list stays beside the chat. */
  docked: boolean;
  /** The bar takes the place of a search. */
  afterSearch: boolean;
  onOpenAccount: () => void;
  onSearch: () => void;
  onNewThread: () => void;
}

/** What can be done from the thread list, along its foot. */
export function DrawerActions({ progress, docked, afterSearch, onOpenAccount, onSearch, onNewThread }: Props) {
  const styles = useStyles();
  const foot = useDockBottom() + LIFT;
  const isNarrow = useNarrowWindow();
  const leaving = useAnimatedStyle(() => {
    const gone = docked ? 0 : Math.min(progress.get() / GONE_AT, 1);
    return { transform: [{ translateY: gone * (foot + DOCK_BAR_HEIGHT + BELOW) }] };
  });

  return (
    <Animated.View pointerEvents="box-none" style={[styles.bar, isNarrow && styles.narrowBar, { paddingBottom: foot }, leaving]}>
      <Ground docked={docked} />
      <GlassSurface interactive radius={DOCK_BAR_HEIGHT / 2} style={styles.pair}>
        <GlyphButton label="Settings" sf="gearshape" fallback={IconSettings} size={22} onPress={onOpenAccount} />
        <GlyphButton
          ref={afterSearch ? takeKeys : undefined}
          label="Search threads"
          sf="magnifyingglass"
          fallback={IconSearch}
          size={21}
          onPress={onSearch}
        />
      </GlassSurface>
      <NewButton onPress={onNewThread} />
    </Animated.View>
  );
}

/** The rows fade into it. Real glass, which a docked list stands on, has no colour to fade into, nor has a picture. */
function Ground({ docked }: { docked: boolean }) {
  const { colors: { background, glassFill }, pictured } = useTheme();
  if (docked ? HAS_GLASS : pictured) return null;
  const color = docked ? glassFill : background;
  return (
    <LinearGradient
      colors={[withAlpha(color, 0), withAlpha(color, 0.66), color]}
      locations={[0, 0.62, 1]}
      style={ground}
    />
  );
}

function GlyphButton({
  ref,
  label,
  size,
  onPress,
  ...icon
}: IconPair & { ref?: Ref<View>; label: string; size: number; onPress: () => void }) {
  return (
    <Pressable
      ref={ref}
      role="button"
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [glyphButton, pressed && { opacity: 0.45 }]}
    >
      <Icon {...icon} size={size} ink="foreground" />
    </Pressable>
  );
}

function NewButton({ onPress }: { onPress: () => void }) {
  const styles = useStyles();
  const { foreground } = useColors();
  const isNarrow = useNarrowWindow();
  return (
    <Pressable
      role="button"
      aria-label="New thread"
      onPress={() => {
        tap();
        // The bar slides away from over a thread, which the second tap of two would open.
        holdTouchesHere();
        onPress();
      }}
    >
      <GlassSurface
        interactive
        radius={DOCK_BAR_HEIGHT / 2}
        tint={foreground}
        fallback={foreground}
        rim={false}
        style={[styles.newThread, isNarrow && styles.narrowButton]}
      >
        <View>
          <Icon sf="square.and.pencil" fallback={IconEdit} size={20} weight="medium" ink="background" />
        </View>
        {!isNarrow && <Text style={styles.word}>New</Text>}
      </GlassSurface>
    </Pressable>
  );
}

const ground = { ...StyleSheet.absoluteFill, pointerEvents: 'none' } as const;
const glyphButton = {
  width: DOCK_BAR_HEIGHT,
  height: DOCK_BAR_HEIGHT,
  alignItems: 'center',
  justifyContent: 'center',
} as const;

const useStyles = createThemedStyles((colors) => ({
  bar: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingTop: spacing.xl,
    paddingHorizontal: spacing.xxl,
  },
  narrowBar: { paddingHorizontal: spacing.md },
  narrowButton: { paddingHorizontal: (DOCK_BAR_HEIGHT - 20) / 2 },
  pair: { flexDirection: 'row', gap: spacing.xs, paddingHorizontal: spacing.xs },
  newThread: {
    height: DOCK_BAR_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: 21,
  },
  word: { fontSize: 17, fontWeight: '600', color: colors.background },
}));
