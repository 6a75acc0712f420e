import { StyleSheet, Text, View } from 'react-native';
import Animated, { Keyframe, LayoutAnimationConfig } from 'react-native-reanimated';

import { ease } from '@/foundation/motion';
import { useColors } from '@/foundation/theme/theme';

import { FIELD_SCALE, FIELD_TEXT } from './field-text';

/** In milliseconds. */
const GO_MS = 140;
const COME_MS = 240;
const RISE = 7;

const COME = new Keyframe({
  0: { opacity: 0, transform: [{ translateY: RISE }] },
  100: { opacity: 1, transform: [{ translateY: 0 }], easing: ease },
})
  .duration(COME_MS)
  .delay(GO_MS / 2);

const GO = new Keyframe({
  0: { opacity: 1, transform: [{ translateY: 0 }] },
  100: { opacity: 0, transform: [{ translateY: -RISE }], easing: ease },
}).duration(GO_MS);

interface Props {
  words: string;
  shown: boolean;
  /** From the field's top to its text. */
  inset: number;
}

/** Takes the place of the field's own placeholder while nobody types, as that can't change its words in a motion. */
export function FieldPlaceholder({ words, shown, inset }: Props) {
  const { foregroundMuted } = useColors();
  return (
    <View aria-hidden style={[styles.layer, !shown && styles.unseen]}>
      <LayoutAnimationConfig skipEntering>
        <Animated.View key={words} entering={COME} exiting={GO} style={[styles.line, { top: inset }]}>
          <Text numberOfLines={1} {...FIELD_SCALE} style={[FIELD_TEXT, { color: foregroundMuted }]}>
            {words}
          </Text>
        </Animated.View>
      </LayoutAnimationConfig>
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  unseen: { opacity: 0 },
  line: { position: 'absolute', left: 0, right: 0 },
});
