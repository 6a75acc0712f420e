import { useLayoutEffect, useRef, useState, type ReactNode } from 'react';
import { PixelRatio, StyleSheet, View, type LayoutChangeEvent, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import { spring } from '@/foundation/motion';
import { useSteadyCallback } from '@/platform/steady-callback';

const SPRINGS = { glide: spring.glide, morph: { ...spring.morph, overshootClamping: true } };

interface Props {
  children?: ReactNode;
  open?: boolean;
  motion?: keyof typeof SPRINGS;
  /** The edge at which the content stays while the box is shorter than it. */
  hold?: 'top' | 'bottom';
  /** Told each height that the box sets out for. */
  onTarget?: (height: number) => void;
  style?: StyleProp<ViewStyle>;
}

/** A box whose height follows that of its content, or goes to nothing. It takes its first height at once. */
export function FitHeight({ children, open = true, motion = 'glide', hold = 'bottom', onTarget, style }: Props) {
  const [content, setContent] = useState<number>();
  const target = open ? content : 0;
  const height = useSharedValue(open ? null : 0);
  const last = useRef(open ? undefined : 0);
  const report = useSteadyCallback((next: number) => onTarget?.(next));

  useLayoutEffect(() => {
    if (target === undefined || target === last.current) return;
    height.set(last.current === undefined ? target : withSpring(target, SPRINGS[motion]));
    last.current = target;
    report(target);
  }, [height, target, motion, report]);

  const heightStyle = useAnimatedStyle(() => {
    const now = height.get();
    return now === null ? {} : { height: now };
  });
  const measure = ({ nativeEvent }: LayoutChangeEvent) =>
    setContent(PixelRatio.roundToNearestPixel(nativeEvent.layout.height));

  return (
    <Animated.View style={[styles.box, style, heightStyle]}>
      <View onLayout={measure} style={content !== undefined && [styles.held, hold === 'top' ? styles.top : styles.bottom]}>
        {children}
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  held: { position: 'absolute', left: 0, right: 0 },
  top: { top: 0 },
  bottom: { bottom: 0 },
});
