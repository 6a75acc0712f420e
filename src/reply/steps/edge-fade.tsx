import { LinearGradient } from 'expo-linear-gradient';
import { useContext } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';

import { groundColor, ShimmerGroundContext, type Ground } from '@/controls/shine/ground';
import { usePictured } from '@/foundation/look/wallpaper';
import { withAlpha } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

interface EdgeFadeProps extends ViewProps {
  /** There is more than the box shows. */
  cut: boolean;
  side?: 'start' | 'end';
  /** What the box stands on. */
  ground?: Ground;
}

/** Lets a text that is cut off fade into its ground. Over a picture there is nothing to fade into. */
export function EdgeFade({ cut, side = 'end', ground, children, ...box }: EdgeFadeProps) {
  const nearest = useContext(ShimmerGroundContext);
  const color = groundColor(useColors(), ground ?? nearest);
  const isPictured = usePictured();
  const [near, far] = side === 'end' ? [0, 1] : [1, 0];
  return (
    <View {...box}>
      {children}
      {cut && !isPictured && (
        <LinearGradient
          colors={[withAlpha(color, near), withAlpha(color, far)]}
          start={{ x: 0, y: 0.5 }}
          end={{ x: 1, y: 0.5 }}
          style={[styles.fade, side === 'end' ? styles.end : styles.start]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fade: { position: 'absolute', top: 0, bottom: 0, width: 24, pointerEvents: 'none' },
  start: { left: 0 },
  end: { right: 0 },
});
