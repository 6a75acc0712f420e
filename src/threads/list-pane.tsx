import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { DOCK_BAR_HEIGHT, DOCK_KEYBOARD_GAP, useDockBottom, useListTopInset } from '@/app-state/shell-geometry';
import { clamp } from '@/foundation/clamp';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { useTheme } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { FadedEnds } from '@/platform/faded-ends';

/** On its way out the list goes so far to the left, and has faded by the time the chat is so far in. */
const SHIFT = 36;
const FADED_AT = 0.7;
/** Between the last result and the search bar. */
const ABOVE_BAR = 8;

interface Props {
  /** From 0, with the list in view, to 1, with the chat in view. */
  progress: SharedValue<number>;
  /** The list stays beside the chat. */
  docked: boolean;
  isSearching: boolean;
  children: ReactNode;
}

/** Above the actions along the foot. */
const FADE_ABOVE = spacing.xl;

/** The room of the thread list on its page. While someone searches it ends above the search bar. */
export function ListPane({ progress, docked, isSearching, children }: Props) {
  const { top: safeTop } = useSafeAreaInsets();
  const listTop = useListTopInset();
  const dockBottom = useDockBottom();
  const keyboard = useKeyboardLift();
  const { pictured } = useTheme();

  const leaving = useAnimatedStyle(() => {
    const away = docked ? 0 : progress.get();
    return {
      opacity: clamp(1 - away / FADED_AT),
      transform: [{ translateX: -SHIFT * away }],
    };
  });
  const foot = useAnimatedStyle(() => {
    const lift = keyboard.height.get() + keyboard.progress.get() * (dockBottom - DOCK_KEYBOARD_GAP);
    return { marginBottom: isSearching ? dockBottom + DOCK_BAR_HEIGHT + ABOVE_BAR - lift : 0 };
  });

  const sides = { marginLeft: spacing.md, marginRight: isSearching ? spacing.md : spacing.xl };
  return (
    <Animated.View
      style={[styles.pane, { marginTop: docked ? listTop : safeTop + spacing.xl }, !docked && sides, leaving, foot]}
    >
      {pictured && !docked && !isSearching ? (
        // A picture has no colour that its rows could fade into.
        <FadedEnds top={0} bottom={dockBottom + DOCK_BAR_HEIGHT + FADE_ABOVE}>
          {children}
        </FadedEnds>
      ) : (
        children
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ pane: { flex: 1, overflow: 'hidden' } });
