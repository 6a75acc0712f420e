import type { ReactNode } from 'react';
import { Pressable, StyleSheet, type GestureResponderEvent, type StyleProp, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import { tap } from '@/foundation/haptics';
import { usePress } from '@/foundation/press';
import { isPressWithin } from '@/platform/small-differences';

import { holdsControls } from '../controls';
import type { UiAction } from '../frame/ui-action';
import { useBlockInks } from '../frame/use-block-inks';
import type { UiElement } from '../ui-node';

interface Props {
  action: UiAction;
  /** What it draws. */
  node: UiElement;
  /** Places the box where it stands. */
  place?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
  children: ReactNode;
}

/**
 * Runs an action when what it holds is pressed. A box with controls in it is no button itself: screen readers could not
 * reach what stands in a button. They find one that lies under its content.
 */
export function PressBox({ action, node, place, style, accessibilityLabel, children }: Props) {
  const { hoverStrong } = useBlockInks();
  const { handlers, scaleStyle, washStyle } = usePress({ scaleTo: 0.985, haptic: false });
  const isMixed = holdsControls(node);
  const press = (event: GestureResponderEvent) => {
    if (isMixed && isPressWithin(event)) return;
    tap();
    action.press();
  };
  const button = {
    accessibilityRole: action.leads === 'link' ? 'link' : 'button',
    'aria-label': accessibilityLabel,
    'aria-disabled': action.disabled,
  } as const;
  return (
    <Animated.View style={[place, scaleStyle]}>
      <Pressable
        {...handlers}
        {...(isMixed ? { accessible: false, tabIndex: -1 } : button)}
        disabled={action.disabled}
        onPress={press}
        style={[styles.box, style]}
      >
        <Animated.View style={[styles.wash, { backgroundColor: hoverStrong }, washStyle]} />
        {isMixed && <Pressable {...button} disabled={action.disabled} onPress={press} style={styles.wash} />}
        {children}
      </Pressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: { flexGrow: 1, overflow: 'hidden' },
  wash: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
