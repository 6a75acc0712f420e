/*
 * Fades a status word in and out over the place of the caption. The text stays mounted at zero
 * opacity, so that it can fade both ways.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, Text } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { duration, ease } from '@/foundation/motion';
import { useColors } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';

import { CAPTION } from './caption-sizes';

/**
 * Applies to coming in, not to leaving. A word that is hidden again within this time never
 * appears, as the new animation replaces the waiting one.
 */
const WAIT_MS = 250;
const FADE = { duration: duration.fast, easing: ease };

/** A word that stands where no caption does. */
export function QuietStatus({ text, shown }: { text: string; shown: boolean }) {
  const { foregroundMuted } = useColors();
  const opacity = useSharedValue(shown ? 1 : 0);
  // Starts equal to shown, so the first effect does nothing and a word shown from the start stands
  // there at once.
  const was = useRef(shown);
  useEffect(() => {
    if (was.current === shown) return;
    was.current = shown;
    opacity.set(shown ? withDelay(WAIT_MS, withTiming(1, FADE)) : withTiming(0, FADE));
  }, [opacity, shown]);
  const fade = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  return (
    <Animated.View aria-hidden style={[StyleSheet.absoluteFill, styles.box, fade]}>
      <Text numberOfLines={1} allowFontScaling={false} style={[styles.text, { color: foregroundMuted }]}>
        {text}
      </Text>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: { pointerEvents: 'none' },
  text: { ...typography.footnote, lineHeight: CAPTION.small.height, textAlign: 'center' },
});
