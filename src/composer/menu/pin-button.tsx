/*
 * Draws a toggle for a pin whose state belongs to the caller: a press only asks for the change
 * through onToggle. The scale of the icon is driven from two sides, by the finger and by changes
 * of the pinned prop, and both write to one shared value outside React's rendering. The pop
 * therefore follows the prop, not the press.
 */
import IconPin from '@tabler/icons-react-native/IconPin';
import IconPinFilled from '@tabler/icons-react-native/IconPinFilled';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { makeMutable, useAnimatedStyle, withSequence, withSpring, withTiming } from 'react-native-reanimated';

import { detent } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { spring } from '@/foundation/motion';

import { chosenState } from '@/controls/chosen-state';
import { LayerPressable } from './layer-pressable';

interface Props {
  pinned: boolean;
  /** What the pin holds. */
  label: string;
  disabled?: boolean;
  onToggle: () => void;
}

/** The pin at the end of a model's row. */
export function PinButton({ pinned, label, disabled = false, onToggle }: Props) {
  const { handlers, style } = usePinMotion(pinned);
  return (
    <LayerPressable
      {...handlers}
      role="button"
      aria-label={`${pinned ? 'Unpin' : 'Pin'} ${label}`}
      {...chosenState(pinned)}
      aria-disabled={disabled || undefined}
      disabled={disabled}
      hitSlop={8}
      onPress={() => {
        // Felt on the press itself, before the caller has decided whether the pin changes.
        detent();
        onToggle();
      }}
      style={styles.target}
    >
      <Animated.View style={[!pinned && styles.faint, style]}>
        {pinned ? (
          <Icon sf="pin.fill" fallback={IconPinFilled} size={15} weight="medium" ink="foreground" />
        ) : (
          <Icon sf="pin" fallback={IconPin} size={15} weight="medium" ink="foregroundMuted" />
        )}
      </Animated.View>
    </LayerPressable>
  );
}

const PRESSED = 0.82;
const POP_FROM = 0.55;
const POP_MS = 70;

/** The pin gives way to a finger, and pops when it is put in or taken out, by whomever. */
function usePinMotion(pinned: boolean) {
  // The initializer runs once per mounted button, so the scale, the handlers and the remembered
  // state outlive each render.
  const [{ scale, handlers, follow }] = useState(createPinMotion);
  useEffect(() => follow(pinned), [follow, pinned]);
  const style = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return { handlers, style };
}

function createPinMotion() {
  const scale = makeMutable(1);
  // Undefined until the first follow, which tells a first sight from a change.
  let last: boolean | undefined;
  return {
    scale,
    handlers: {
      onPressIn: () => scale.set(withSpring(PRESSED, spring.press)),
      onPressOut: () => scale.set(withSpring(1, spring.press)),
    },
    follow(pinned: boolean) {
      // A pin that mounts already pinned only has its state recorded. From false to true, or back,
      // the icon shrinks to 0.55 within 70 ms and then springs to 1, taking over from any press
      // spring still running.
      if (last !== undefined && last !== pinned) {
        scale.set(withSequence(withTiming(POP_FROM, { duration: POP_MS }), withSpring(1, spring.pop)));
      }
      // Recorded on each call, so a repeated effect with the same state doesn't pop again.
      last = pinned;
    },
  };
}

const styles = StyleSheet.create({
  target: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center', borderRadius: 16 },
  faint: { opacity: 0.55 },
});
