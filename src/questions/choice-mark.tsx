import IconCheck from '@tabler/icons-react-native/IconCheck';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withSpring } from 'react-native-reanimated';

import { Icon } from '@/foundation/icon';
import { spring } from '@/foundation/motion';
import { createThemedStyles } from '@/foundation/theme/theme';

interface Props {
  /** Several may be chosen. */
  many: boolean;
  selected: boolean;
}

/** The mark of an option, and the light that lies behind its whole row. */
export function ChoiceMark({ many, selected }: Props) {
  const styles = useStyles();
  const amount = useDerivedValue(() => withSpring(selected ? 1 : 0, spring.press));
  const lit = useAnimatedStyle(() => ({ opacity: amount.get() }));
  const grown = useAnimatedStyle(() => ({ opacity: amount.get(), transform: [{ scale: 0.55 + 0.45 * amount.get() }] }));
  return (
    <>
      <Animated.View style={[styles.light, lit]} />
      <View style={[styles.ring, many && styles.square]}>
        {many ? (
          <Animated.View style={[styles.filled, grown]}>
            <Icon sf="checkmark" fallback={IconCheck} size={11} weight="bold" ink="primaryForeground" />
          </Animated.View>
        ) : (
          <Animated.View style={[styles.dot, grown]} />
        )}
      </View>
    </>
  );
}

const SIDE = 18;
const SQUARE = 5;

const useStyles = createThemedStyles((colors) => ({
  light: {
    position: 'absolute',
    top: -1,
    left: -1,
    right: -1,
    bottom: -1,
    borderRadius: 15,
    borderCurve: 'continuous',
    borderWidth: 1,
    borderColor: colors.foregroundMuted,
    backgroundColor: colors.hover,
    pointerEvents: 'none',
  },
  ring: {
    width: SIDE,
    height: SIDE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: SIDE / 2,
    borderWidth: 1.5,
    borderColor: colors.foregroundMuted,
  },
  square: { borderRadius: SQUARE },
  filled: {
    width: SIDE,
    height: SIDE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: SQUARE,
    backgroundColor: colors.primary,
  },
  dot: { width: 9, height: 9, borderRadius: 4.5, backgroundColor: colors.primary },
}));
