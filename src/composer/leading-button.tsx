/*
 * Draws a plus that opens a menu, or a cross that cancels, and lets the plus be held for a second
 * action. The hold gesture wraps the Pressable, so one touch can reach both. They share a ref: a
 * new touch clears it, a hold sets it, and the press at the end reads it to decide whether to act.
 */
import IconPlus from '@tabler/icons-react-native/IconPlus';
import { useRef, type Ref } from 'react';
import { Pressable, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useDerivedValue, withSpring } from 'react-native-reanimated';

import { tap } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { spring } from '@/foundation/motion';
import { usePress } from '@/foundation/press';

import { TAP } from './metrics';
import { usePlusHold, type HoldHandlers } from './use-plus-hold';

interface Props {
  /** The button's box, from which menus grow. */
  ref?: Ref<View>;
  /** There is something to cancel: the plus turns into a cross. */
  cancelling: boolean;
  onCancel: () => void;
  onOpenMenu?: () => void;
  /** What holding the plus does. */
  hold?: HoldHandlers;
}

/** The composer's first button. */
export function LeadingButton({ ref, cancelling, onCancel, onOpenMenu, hold }: Props) {
  const { handlers, progress } = usePress({ haptic: false });
  const turn = useDerivedValue(() => withSpring(cancelling ? 1 : 0, spring.settle));
  // An eighth of a turn makes the plus a cross. At a press progress of 1 the icon is scaled to
  // 0.86.
  const style = useAnimatedStyle(() => ({
    transform: [{ rotate: `${45 * turn.get()}deg` }, { scale: 1 - 0.14 * progress.get() }],
  }));

  // One touch acts once: the press that ends a hold does nothing more.
  const wasHeld = useRef(false);
  // While cancelling there is no hold, neither by touch nor as an accessibility action.
  const offered = cancelling ? undefined : hold;
  const gesture = usePlusHold(
    offered && {
      ...offered,
      onHold() {
        // Set before the caller's handler runs, so that the release of this same touch is already
        // known to belong to a hold.
        wasHeld.current = true;
        offered.onHold();
      },
    },
  );

  const pressed = () => {
    if (wasHeld.current) return;
    if (!cancelling) return onOpenMenu?.();
    tap();
    onCancel();
  };

  return (
    <GestureDetector gesture={gesture}>
      <View ref={ref} style={box}>
        <Pressable
          role="button"
          aria-label={cancelling ? 'Cancel' : 'Add photos, files and more'}
          accessibilityActions={offered && [{ name: 'longpress', label: 'Recent photos' }]}
          onAccessibilityAction={({ nativeEvent }) => {
            // This calls the caller's handler directly and leaves wasHeld alone, as no touch is
            // under way whose release would have to be ignored.
            if (nativeEvent.actionName === 'longpress') offered?.onHold();
          }}
          onPressIn={() => {
            // Each touch starts afresh. Without this, one hold would make the button ignore every
            // later press.
            wasHeld.current = false;
            handlers.onPressIn();
          }}
          onPressOut={handlers.onPressOut}
          onPress={pressed}
          style={box}
        >
          <Animated.View style={style}>
            <Icon sf="plus" fallback={IconPlus} size={21} ink="foreground" />
          </Animated.View>
        </Pressable>
      </View>
    </GestureDetector>
  );
}

/**
 * Shared by the outer View and the Pressable, so the box that menus measure through the ref is the
 * one that takes the press.
 */
const box = { width: TAP, height: TAP, alignItems: 'center', justifyContent: 'center' } as const;
