import type { ReactNode } from 'react';
import { Pressable, Text, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { Extrapolation, interpolate, useAnimatedStyle } from 'react-native-reanimated';

import { Shimmer } from '@/controls/shine/shimmer';
import { tap } from '@/foundation/haptics';
import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { PROSE_SCALE } from '@/foundation/theme/text-scale';
import { createThemedStyles, useTextHalo } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { PENDING_GLYPH, suggestionGlyph } from './suggestion-glyphs';
import type { Suggestion } from './suggestions';
import { useDismissSwipe } from './use-dismiss-swipe';
import { WipeOut, WriteIn } from './write-in';

export const ROW_HEIGHT = 48;
/** How long a pending row takes to leave, in milliseconds. Its suggestion waits as long. */
export const PENDING_OUT_MS = 320;

export const WRITE_MS = 700;
const GLYPH_SIZE = 17;

/** How much of a row's ink and size is left while a finger holds it. */
const PRESSED_INK = 0.55;
const PRESSED_SCALE = 0.97;
/** A swiped row has faded out once it is this share of its width away. */
const FADED_OUT = 0.7;

interface RowProps extends Suggestion {
  /** How long it waits before it is written, in milliseconds. */
  delay: number;
  onPick: (prompt: string) => void;
  onDismiss: (prompt: string) => void;
  interactive: boolean;
}

/** A prompt that a tap puts into the message box and a swipe to the left dismisses. */
export function SuggestionRow({ prompt, icon, delay, onPick, onDismiss, interactive }: RowProps) {
  const styles = useStyles();
  const halo = useTextHalo();
  const { handlers, progress: held } = usePress({ haptic: false });
  const dismiss = () => onDismiss(prompt);
  const { gesture, x, width } = useDismissSwipe(interactive, dismiss);

  const look = useAnimatedStyle(() => {
    const away = -FADED_OUT * Math.max(width.get(), 1);
    return {
      opacity: interpolate(x.get(), [away, 0], [0, 1], Extrapolation.CLAMP) * (1 - (1 - PRESSED_INK) * held.get()),
      transform: [{ translateX: x.get() }, { scale: 1 - (1 - PRESSED_SCALE) * held.get() }],
    };
  });

  const picked = () => {
    // A mouse that has swiped the row lets go of it with a click.
    if (x.get() < -1) return;
    tap();
    onPick(prompt);
  };

  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <Animated.View onLayout={({ nativeEvent }) => width.set(nativeEvent.layout.width)} style={look}>
        <Pressable
          {...handlers}
          onPress={picked}
          disabled={!interactive}
          accessibilityRole="button"
          accessibilityLabel={prompt}
          accessibilityHint="Puts this in the message box"
          accessibilityActions={[{ name: 'dismiss', label: 'Dismiss' }]}
          onAccessibilityAction={({ nativeEvent }) => nativeEvent.actionName === 'dismiss' && dismiss()}
          style={styles.row}
        >
          <WriteIn delay={delay} duration={WRITE_MS} style={styles.writing}>
            <Face glyph={suggestionGlyph(icon)}>
              <Text numberOfLines={1} maxFontSizeMultiplier={PROSE_SCALE} style={[styles.prompt, halo]}>
                {prompt}
              </Text>
            </Face>
          </WriteIn>
        </Pressable>
      </Animated.View>
    </GestureDetector>
  );
}

/** Stands where a suggestion is still to come. */
export function PendingRow({ delay, leaving = false }: { delay?: number; leaving?: boolean }) {
  const styles = useStyles();
  const face = (
    <Shimmer ground="background" active={!leaving}>
      <Face glyph={PENDING_GLYPH}>
        <Text maxFontSizeMultiplier={PROSE_SCALE} style={styles.pending}>
          One sec…
        </Text>
      </Face>
    </Shimmer>
  );
  return (
    <View style={[styles.row, styles.still]}>
      {leaving ? (
        <WipeOut duration={PENDING_OUT_MS}>{face}</WipeOut>
      ) : (
        <WriteIn delay={delay} duration={WRITE_MS}>
          {face}
        </WriteIn>
      )}
    </View>
  );
}

function Face({ glyph, children }: { glyph: IconPair; children: ReactNode }) {
  const styles = useStyles();
  return (
    <View style={styles.face}>
      <Icon {...glyph} size={GLYPH_SIZE} ink="foregroundMuted" />
      {children}
    </View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  row: {
    height: ROW_HEIGHT,
    justifyContent: 'center',
    alignItems: 'flex-start',
    paddingHorizontal: spacing.lg,
  },
  still: { pointerEvents: 'none' },
  writing: { maxWidth: '100%' },
  face: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm + 2 },
  prompt: { ...typography.subtitle, color: colors.foregroundSoft, flexShrink: 1 },
  pending: { ...typography.subtitle, color: colors.foregroundMuted },
}));
