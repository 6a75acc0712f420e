/*
 * Draws one row of a checklist: a box with an animated mark beside its words. Whether it is ticked
 * is worked out from the node and the stored values on each render, and a press writes the
 * opposite back through the runtime. The only state held here is whether the row has been pressed,
 * which decides if the mark animates in.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import { useEffect, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { detent } from '@/foundation/haptics';
import { Icon } from '@/foundation/icon';
import { useColors } from '@/foundation/theme/theme';
import { choiceKeys } from '@/platform/choice-keys';

import { isChecked, localKey } from '../controls';
import { UiInline } from '../frame/inline';
import { useUiRuntime, type UiPartProps } from '../frame/runtime';
import { useBlockInks } from '../frame/use-block-inks';
import { TAP } from '../measures';

import { ROW_INSET } from './checklist';

/**
 * Shared by the Text style and UiInline, which must agree on the size of the words.
 */
const FONT_SIZE = 16;
const MARK_IN = { duration: 160, easing: Easing.out(Easing.cubic) };

export function UiCheck({ node, style }: UiPartProps) {
  const { stored, set } = useUiRuntime();
  const { foreground, foregroundMuted, hover, primary } = useColors();
  const { hoverStrong } = useBlockInks();
  // Lets a check that is already ticked when it first appears show its mark at once; after a
  // press, the mark grows in.
  const [isTouched, setTouched] = useState(false);
  const isTicked = isChecked(node, stored);
  // Serves both touch and the handlers from choiceKeys, so both ways do the same. The value is
  // stored under a key made from the node's id, and the new tick shows once the stored values
  // change.
  const press = () => {
    detent();
    setTouched(true);
    set(new Map([[localKey(node.id), !isTicked]]));
  };
  return (
    <Pressable
      role="checkbox"
      aria-checked={isTicked}
      {...choiceKeys(press)}
      onPress={press}
      style={({ pressed }) => [styles.row, pressed && { backgroundColor: hover }, style]}
    >
      <View style={[styles.box, { backgroundColor: isTicked ? primary : hoverStrong }]}>
        {isTicked && <Mark enters={isTouched} />}
      </View>
      <Text style={[styles.words, isTicked ? { color: foregroundMuted, textDecorationLine: 'line-through' } : { color: foreground }]}>
        <UiInline nodes={node.children} size={FONT_SIZE} />
      </Text>
    </Pressable>
  );
}

/**
 * Mounted only while the box is ticked, so each new tick starts afresh. The starting value is
 * taken at mount, and a later change of enters has no effect.
 */
function Mark({ enters }: { enters: boolean }) {
  const shown = useSharedValue(enters ? 0 : 1);
  // If the value already starts at 1, this runs from 1 to 1 and nothing is seen to move.
  useEffect(() => shown.set(withTiming(1, MARK_IN)), [shown]);
  // At 0 the mark is invisible and half its size; at 0.5 its scale is 0.75, and at 1 it is fully
  // shown at full size.
  const entering = useAnimatedStyle(() => ({ opacity: shown.get(), transform: [{ scale: 0.5 + shown.get() / 2 }] }));
  return (
    <Animated.View style={entering}>
      <Icon sf="checkmark" fallback={IconCheck} size={12} weight="bold" ink="primaryForeground" />
    </Animated.View>
  );
}

/**
 * The box is as tall as one line of words, 21, so with both aligned to the top it sits level with
 * the first line when the words wrap.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 11,
    minHeight: TAP,
    paddingHorizontal: ROW_INSET,
    paddingVertical: 11,
    borderRadius: 10,
    borderCurve: 'continuous',
  },
  box: {
    width: 21,
    height: 21,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 7,
    borderCurve: 'continuous',
  },
  words: { flex: 1, minWidth: 0, fontSize: FONT_SIZE, lineHeight: 21 },
});
