import IconEyeOff from '@tabler/icons-react-native/IconEyeOff';
import IconMenu2 from '@tabler/icons-react-native/IconMenu2';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { TOP_BAR_HEIGHT, useShellFrame } from '@/app-state/shell-geometry';
import { GlassCircleButton } from '@/controls/glass-circle-button';
import { Icon } from '@/foundation/icon';
import { duration, ease } from '@/foundation/motion';
import { useSecondTap } from '@/foundation/second-tap';
import { useColors } from '@/foundation/theme/theme';
import { spacing } from '@/foundation/theme/tokens';
import { holdTouchesHere } from '@/platform/taps';
import { ReachableView } from '@/platform/reachable-view';

import { useSideStrip } from './side-strip';
import { ThreadOptions } from './thread-options';

const BUTTON = 44;
const GLYPH = 20;
const FADE = { duration: duration.fast, easing: ease };

export interface TopBarProps {
  hidden: boolean;
  /** The new chat is not kept. */
  temporary: boolean;
  /** Null in a new chat. */
  threadId: string | null;
  onThreadRemoved: (threadId: string) => void;
  onOpenList: () => void;
  onNewThread: () => void;
  onToggleTemporary: () => void;
}

/** Floats over the chat. On a phone that lies on its side its buttons stand beside the cut-out. */
export function TopBar({ hidden, ...buttons }: TopBarProps) {
  const { top } = useSafeAreaInsets();
  const { docked, left, right } = useShellFrame();
  const strip = useSideStrip();
  const shown = useAnimatedStyle(() => ({ opacity: withTiming(hidden ? 0 : 1, FADE) }));
  const openList = () => {
    // What covers the chat then, and leads back to it, has no use for the second tap of two.
    holdTouchesHere();
    buttons.onOpenList();
  };
  const place = strip
    ? { top: strip.first - BUTTON / 2, right: strip.axis - BUTTON / 2 }
    : { top, left: left + spacing.lg, right: right + spacing.lg };
  return (
    <ReachableView isReachable={!hidden} style={[styles.bar, place]}>
      <Animated.View pointerEvents="box-none" style={[strip ? styles.column : styles.row, docked && styles.atEnd, shown]}>
        {/* Beside the chat the list is always open. */}
        {!docked && (
          <GlassCircleButton label="Open sidebar" size={BUTTON} onPress={openList}>
            <Icon sf="line.3.horizontal" fallback={IconMenu2} size={GLYPH} ink="foreground" />
          </GlassCircleButton>
        )}
        <RightButton {...buttons} />
      </Animated.View>
    </ReachableView>
  );
}

function RightButton({ temporary, threadId, onThreadRemoved, onNewThread, onToggleTemporary }: Omit<TopBarProps, 'hidden'>) {
  const { primary, primaryGlass } = useColors();
  const act = useSecondTap(threadId === null ? 'temporary' : 'new');
  if (threadId !== null) {
    const begin = () => act(onNewThread);
    return <ThreadOptions size={BUTTON} threadId={threadId} onRemoved={onThreadRemoved} onNewThread={begin} />;
  }
  return (
    <GlassCircleButton
      label="Temporary chat"
      size={BUTTON}
      selected={temporary}
      tint={temporary ? primaryGlass : undefined}
      fallback={temporary ? primary : undefined}
      haptic={false}
      onPress={() => act(onToggleTemporary)}
    >
      <Icon sf="eye.slash" fallback={IconEyeOff} size={GLYPH} ink={temporary ? 'primaryForeground' : 'foreground'} />
    </GlassCircleButton>
  );
}

const styles = StyleSheet.create({
  bar: { position: 'absolute' },
  row: {
    height: TOP_BAR_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  atEnd: { justifyContent: 'flex-end' },
  column: { alignItems: 'flex-end', gap: spacing.md },
});
