import MaskedView from '@react-native-masked-view/masked-view';
import { LinearGradient } from 'expo-linear-gradient';
import type { ReactElement } from 'react';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import Animated, { useAnimatedStyle, type DerivedValue } from 'react-native-reanimated';

interface LetterLightProps {
  /** The text, drawn a second time, that the light is seen through. */
  children: ReactElement;
  /** A run of whites from left to right, as wide as the text, and the place of each from 0 to 1. */
  whites: readonly [string, string, ...string[]];
  places: readonly [number, number, ...number[]];
  /** How far to the right of the text's own place the run stands, in points. */
  shift: DerivedValue<number>;
  onLayout: (event: LayoutChangeEvent) => void;
}

/** A light that is seen only through the letters of the text that it lies over. */
export function LetterLight({ children, whites, places, shift, onLayout }: LetterLightProps) {
  const moving = useAnimatedStyle(() => ({ transform: [{ translateX: shift.get() }] }));
  return (
    <View aria-hidden onLayout={onLayout} style={[StyleSheet.absoluteFill, styles.untouchable]}>
      {/* Android would otherwise keep the mask as a picture and miss what changes in it. */}
      <MaskedView androidRenderingMode="software" maskElement={children} style={StyleSheet.absoluteFill}>
        <Animated.View style={[StyleSheet.absoluteFill, moving]}>
          <LinearGradient
            colors={whites}
            locations={places}
            start={{ x: 0, y: 0.5 }}
            end={{ x: 1, y: 0.5 }}
            style={StyleSheet.absoluteFill}
          />
        </Animated.View>
      </MaskedView>
    </View>
  );
}

const styles = StyleSheet.create({ untouchable: { pointerEvents: 'none' } });
