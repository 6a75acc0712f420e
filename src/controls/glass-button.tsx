import { Pressable } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { createThemedStyles } from '@/foundation/theme/theme';
import { menuRequest } from '@/platform/menu-request';
import type { SymbolWeight } from '@/platform/symbol';

import { useAppearing } from './appear';
import { ringAround } from './ring-around';

/** The side of the disc. */
export const GLASS_BUTTON = 40;
const GLASS_BUTTON_SLOP = 6;
const GLYPH = 17;

interface GlassButtonProps {
  icon: IconPair;
  /** Read out by assistive technology. */
  label: string;
  onPress: () => void;
  onMenu?: () => void;
  haptic?: boolean;
  shown?: boolean;
  weight?: SymbolWeight;
  /** In the colour of main buttons. */
  prominent?: boolean;
}

/** A round button with a glyph. */
export function GlassButton({
  icon,
  label,
  onPress,
  onMenu,
  haptic = true,
  shown = true,
  weight = 'semibold',
  prominent = false,
}: GlassButtonProps) {
  const styles = useStyles();
  const appearing = useAppearing(shown);
  const fadeStyle = useAnimatedStyle(() => ({ opacity: appearing.get() }));
  const { handlers, scaleStyle, tapped } = usePress({ scaleTo: 0.9, haptic });

  return (
    <Animated.View aria-hidden={!shown} style={[!shown && styles.hidden, fadeStyle]}>
      <Pressable
        {...handlers}
        role="button"
        aria-label={label}
        disabled={!shown}
        hitSlop={GLASS_BUTTON_SLOP}
        style={ringAround(GLASS_BUTTON / 2)}
        onPress={() => {
          tapped();
          onPress();
        }}
        {...(onMenu &&
          menuRequest(() => {
            handlers.onPressOut();
            onMenu();
          }))}
      >
        <Animated.View style={[styles.disc, prominent && styles.prominent, scaleStyle]}>
          <Icon {...icon} size={GLYPH} weight={weight} ink={prominent ? 'primaryForeground' : 'foreground'} />
        </Animated.View>
      </Pressable>
    </Animated.View>
  );
}

const useStyles = createThemedStyles((colors) => ({
  hidden: { pointerEvents: 'none' },
  disc: {
    width: GLASS_BUTTON,
    height: GLASS_BUTTON,
    borderRadius: GLASS_BUTTON / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.secondary,
  },
  prominent: { backgroundColor: colors.primary },
}));
