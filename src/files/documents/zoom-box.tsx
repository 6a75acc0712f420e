import { useEffect, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';

import { useZoom } from '@/media/viewer/zoom';

interface Props {
  width: number;
  height: number;
  /** Of what it holds, width by height. Without it, that fills the box. */
  ratio?: number;
  /** It is the one on view. */
  zooms: boolean;
  /** Hears when one finger moves the content, and when it is left to the page again. */
  onZoom?: (isZoomed: boolean) => void;
  children: ReactNode;
}

/** Holds a picture or a drawing, which two fingers, a trackpad and double taps zoom. */
export function ZoomBox({ width, height, ratio, zooms, onZoom, children }: Props) {
  const { ref, gesture, style, isZoomed } = useZoom({ width, height }, ratio ?? width / height, zooms);
  useEffect(() => {
    if (!isZoomed) return;
    onZoom?.(true);
    return () => onZoom?.(false);
  }, [isZoomed, onZoom]);
  return (
    <GestureDetector gesture={gesture} touchAction={isZoomed ? 'none' : ONLY_SCROLLS}>
      <View ref={ref} collapsable={false} {...(isZoomed && KEEPS_FINGERS)} style={[styles.box, { width, height }]}>
        <Animated.View style={[styles.content, style]}>{children}</Animated.View>
      </View>
    </GestureDetector>
  );
}

/** A browser scrolls the page, but doesn't zoom it. The library knows single words only. */
const ONLY_SCROLLS = 'pan-x pan-y' as 'pan-x';

/** A sheet around it isn't pulled down by them. */
const KEEPS_FINGERS = { dataSet: { pulled: true } } as object;

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  content: { flex: 1 },
});
