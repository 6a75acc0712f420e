/*
 * Draws a round button that shows play or pause, or a spinner while loading. It keeps no playing
 * state: the caller passes that in and changes it in `onPress`. The glyph and the reach beyond the
 * edge both follow from `size`.
 */
import IconPlayerPauseFilled from '@tabler/icons-react-native/IconPlayerPauseFilled';
import IconPlayerPlayFilled from '@tabler/icons-react-native/IconPlayerPlayFilled';
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon } from '@/foundation/icon';
import { usePress } from '@/foundation/press';

interface Props {
  /** Named where other players may stand beside it. */
  medium?: string;
  playing: boolean;
  loading?: boolean;
  size: number;
  /**
   * Colours the disc; `ink` colours the glyph and the spinner on it.
   */
  fill: string;
  ink: string;
  onPress: () => void;
}

export const PLAY = { sf: 'play.fill', fallback: IconPlayerPlayFilled } as const;
const PAUSE = { sf: 'pause.fill', fallback: IconPlayerPauseFilled } as const;
/**
 * The least width and height that take a touch, in points. A disc of 36 gets 4 more on each side,
 * one of 64 none.
 */
const LEAST_REACH = 44;

/**
 * Loading swaps the glyph for a spinner but doesn't disable the button, and its label still goes
 * by `playing`. At a size of 64 the glyph is 27 points, and the play triangle moves 2.56 to the
 * right to look centred.
 */
export function PlayButton({ medium, playing, loading = false, size, fill, ink, onPress }: Props) {
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.92 });
  return (
    <Animated.View style={scaleStyle}>
      <Pressable
        {...handlers}
        role="button"
        aria-label={[playing ? 'Pause' : 'Play', medium].filter(Boolean).join(' ')}
        aria-busy={loading}
        hitSlop={Math.max(0, (LEAST_REACH - size) / 2)}
        onPress={() => {
          tapped();
          onPress();
        }}
        style={[styles.disc, { width: size, height: size, borderRadius: size / 2, backgroundColor: fill }]}
      >
        {loading ? (
          <ActivityIndicator aria-hidden color={ink} />
        ) : (
          <Icon
            {...(playing ? PAUSE : PLAY)}
            size={Math.round(size * 0.42)}
            weight="semibold"
            color={ink}
            style={!playing && { marginLeft: size * 0.04 }}
          />
        )}
      </Pressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ disc: { alignItems: 'center', justifyContent: 'center' } });
