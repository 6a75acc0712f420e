/*
 * Fills its parent with a frosted pane over the theme's background colour, and lets touches
 * through. While usePictured answers false it renders nothing at all, so nothing is frosted
 * needlessly.
 */
import { StyleSheet, View } from 'react-native';

import { FrostPane } from '@/controls/frost';
import { usePictured } from '@/foundation/look/wallpaper';
import { useColors } from '@/foundation/theme/theme';

/** The frosted wallpaper on which the chat stands. */
export function ChatGround() {
  const colors = useColors();
  if (!usePictured()) return null;
  return (
    <View style={[styles.ground, { backgroundColor: colors.background }]}>
      <FrostPane />
    </View>
  );
}

const styles = StyleSheet.create({ ground: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
