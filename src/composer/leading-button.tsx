import IconPlus from '@tabler/icons-react-native/IconPlus';
import { Pressable } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withSpring } from 'react-native-reanimated';

import { press } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { spring } from '@/foundation/motion';
import { usePress } from '@/foundation/press';

import { TAP } from './metrics';

interface Props {
  /** There is something to cancel: the plus turns into a cross. */
  cancelling: boolean;
  onCancel: () => void;
  onOpenMenu?: () => void;
}

/** The composer's first button. */
export function LeadingButton({ cancelling, onCancel, onOpenMenu }: Props) {
  const { handlers, progress } = usePress({ haptic: false });
  const turn = useDerivedValue(() => withSpring(cancelling ? 1 : 0, spring.settle));
  const style = useAnimatedStyle(() => ({
    transform: [{ rotate: `${45 * turn.get()}deg` }, { scale: 1 - 0.14 * progress.get() }],
  }));

  const pressed = () => {
    if (!cancelling) return onOpenMenu?.();
    press();
    onCancel();
  };

  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={cancelling ? 'Cancel' : 'Add photos, files and more'}
      onPress={pressed}
      style={box}
    >
      <Animated.View style={style}>
        <Icon sf="plus" fallback={IconPlus} size={21} ink="foreground" />
      </Animated.View>
    </Pressable>
  );
}

const box = { width: TAP, height: TAP, alignItems: 'center', justifyContent: 'center' } as const;
