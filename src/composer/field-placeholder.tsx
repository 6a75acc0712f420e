import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { useSwap } from '@/controls/use-swap';
import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useColors } from '@/foundation/theme/theme';

import { FIELD_SCALE, FIELD_TEXT } from './field-text';

/** In milliseconds. */
const GO_MS = 140;
const COME_MS = 240;
const RISE = 7;

const COME = { duration: COME_MS, easing: ease };
const GO = { duration: GO_MS, easing: ease };

interface Props {
  words: string;
  shown: boolean;
  /** From the field's top to its text. */
  inset: number;
}

/** Takes the place of the field's own placeholder while nobody types, as that can't change its words in a motion. */
export function FieldPlaceholder({ words, shown, inset }: Props) {
  const { shown: current, leaving, count } = useSwap(words, null, useReducedMotion());
  return (
    <View aria-hidden style={[styles.layer, !shown && styles.unseen]}>
      <Line key={count} way={count > 0 ? 'comes' : 'stays'} inset={inset} words={current} />
      {leaving && <Line key={`old ${count}`} way="goes" inset={inset} words={leaving.shown} />}
    </View>
  );
}

/** The words rise as they come, and on as they go. */
function Line({ words, way, inset }: Pick<Props, 'words' | 'inset'> & { way: 'comes' | 'goes' | 'stays' }) {
  const { foregroundMuted } = useColors();
  const done = useSharedValue(way === 'stays' ? 1 : 0);
  useEffect(() => {
    if (way === 'comes') done.set(withDelay(GO_MS / 2, withTiming(1, COME)));
    if (way === 'goes') done.set(withTiming(1, GO));
  }, [done, way]);
  const moving = useAnimatedStyle(() => {
    const part = done.get();
    return way === 'goes'
      ? { opacity: 1 - part, transform: [{ translateY: -RISE * part }] }
      : { opacity: part, transform: [{ translateY: RISE * (1 - part) }] };
  });
  return (
    <Animated.View style={[styles.line, { top: inset }, moving]}>
      <Text numberOfLines={1} {...FIELD_SCALE} style={[FIELD_TEXT, { color: foregroundMuted }]}>
        {words}
      </Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  unseen: { opacity: 0 },
  line: { position: 'absolute', left: 0, right: 0 },
});
