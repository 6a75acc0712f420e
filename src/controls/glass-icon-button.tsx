import { Pressable, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { Icon, type IconPair } from '@/foundation/icon';
import { usePress } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';
import { size as sizes } from '@/foundation/theme/tokens';

import { GlassSurface } from './glass-surface';

interface GlassIconButtonProps extends IconPair {
  /** Read out by assistive technology. */
  label: string;
  onPress: () => void;
  /** The diameter. */
  size?: number;
}

/** A round button of glass, for screens without a header. */
export function GlassIconButton({ sf, fallback, label, onPress, size = sizes.barButton }: GlassIconButtonProps) {
  const { glassPress } = useColors();
  const { handlers, scaleStyle, washStyle } = usePress({ scaleTo: 0.9, haptic: false });

  return (
    <Animated.View style={scaleStyle}>
      <Pressable {...handlers} role="button" aria-label={label} hitSlop={6} onPress={onPress}>
        <GlassSurface radius={size / 2} interactive style={[styles.face, { width: size, height: size }]}>
          <Animated.View style={[styles.wash, { backgroundColor: glassPress }, washStyle]} />
          <View>
            <Icon sf={sf} fallback={fallback} size={Math.round(size * 0.45)} weight="semibold" ink="foreground" />
          </View>
        </GlassSurface>
      </Pressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  face: { alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  wash: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
});
