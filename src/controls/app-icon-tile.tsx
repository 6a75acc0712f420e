import { Image, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { useScheme } from '@/foundation/theme/scheme';
import light from '@assets/icon.png';
import dark from '@assets/icon-dark.png';

const icons = { light, dark };

/** The app's icon as the phone shows it, with rounded corners. */
export function AppIconTile({ size = 76, style }: { size?: number; style?: StyleProp<ViewStyle> }) {
  return (
    <View style={[styles.tile, { width: size, height: size, borderRadius: Math.round(size * 0.22) }, style]}>
      <Image source={icons[useScheme()]} accessibilityIgnoresInvertColors style={styles.icon} />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { borderCurve: 'continuous', overflow: 'hidden' },
  icon: { width: '100%', height: '100%' },
});
