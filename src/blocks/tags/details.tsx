/*
 * Draws a card whose title row opens and closes the children below it. Whether it is open is the
 * node's value from useUiValue, read for truth, so whatever changes that value moves the card just
 * as a press does. The one boolean drives the Collapsible, the aria state and the chevron, and the
 * children are told through UiSurfaceContext that they lie on a surface.
 */
import IconChevronDown from '@tabler/icons-react-native/IconChevronDown';
import { useEffect } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { Collapsible } from '@/controls/collapsible';
import { detent } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { duration, ease } from '@/foundation/motion';
import { useColors } from '@/foundation/theme/theme';

import { UiSurfaceContext, type UiPartProps } from '../frame/runtime';
import { UiChildren } from '../frame/ui-children';
import { useUiText } from '../frame/ui-text';
import { useUiValue } from '../frame/use-ui-value';
import { CONTROL_TEXT_SCALE, STACK_GAP, TAP } from '../measures';
import { useCardLook } from '../pieces/own-card';
import { writtenValue } from '../scope';
import { titleOf } from '../synonyms';
import { isTruthy } from '../ui-values';

export function UiDetails({ node, style }: UiPartProps) {
  const { foreground, hover } = useColors();
  // The padding comes apart from the look because the row and the body each apply it; on the card
  // itself it would keep the row's pressed colour away from the edges.
  const { padding, look } = useCardLook();
  const title = useUiText()(titleOf(node)) ?? 'Details';
  const [value, setValue] = useUiValue(node, writtenValue(node));
  const isOpen = isTruthy(value);
  return (
    <View style={[look, { overflow: 'hidden' }, style]}>
      <Pressable
        role="button"
        aria-expanded={isOpen}
        onPress={() => {
          detent();
          // Writes a plain boolean, whatever kind of value was read for truth before.
          setValue(!isOpen);
        }}
        style={({ pressed }) => [styles.row, { paddingHorizontal: padding }, pressed && { backgroundColor: hover }]}
      >
        <Text maxFontSizeMultiplier={CONTROL_TEXT_SCALE} style={[styles.title, { color: foreground }]}>
          {title}
        </Text>
        <Chevron isOpen={isOpen} />
      </Pressable>
      <Collapsible open={isOpen}>
        <View style={{ gap: STACK_GAP, paddingHorizontal: padding, paddingBottom: padding }}>
          <UiSurfaceContext value={true}>
            <UiChildren nodes={node.children} />
          </UiSurfaceContext>
        </View>
      </Collapsible>
    </View>
  );
}

function Chevron({ isOpen }: { isOpen: boolean }) {
  // Starts from the present state, so a card that is first drawn open has its chevron turned
  // already and doesn't animate into place.
  const turn = useSharedValue(isOpen ? 1 : 0);
  // The timing starts from wherever the shared value is, so a second press midway turns the
  // chevron back without a jump.
  useEffect(() => turn.set(withTiming(isOpen ? 1 : 0, { duration: duration.fast, easing: ease })), [isOpen, turn]);
  // A turn of 0.5 gives 90 degrees, and 1 gives 180, which makes the chevron point up.
  const turned = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.get() * 180}deg` }] }));
  return (
    <Animated.View style={turned}>
      <Icon sf="chevron.down" fallback={IconChevronDown} size={14} weight="semibold" ink="foregroundMuted" />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: TAP + 4, paddingVertical: 10 },
  title: { flex: 1, minWidth: 0, fontSize: 16, lineHeight: 21, fontWeight: '500' },
});
