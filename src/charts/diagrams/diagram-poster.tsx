/*
 * Shows a picture of a drawing at the place and scale that fitView gives for the box.
 */
import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';

import { fitView, type Size } from './views';

interface DiagramPosterProps {
  uri: string;
  drawing: Size;
  box: Size;
}

/** Lies exactly where the page shows the drawing at rest. */
export function DiagramPoster({ uri, drawing, box }: DiagramPosterProps) {
  // Both sides are multiplied by the same k, so filling the frame doesn't distort the picture: at
  // 0.5, a drawing of 400 by 200 covers 200 by 100.
  const { k, x, y } = fitView(drawing, box);
  return (
    <View
      aria-hidden
      style={[styles.place, { left: x, top: y, width: drawing.width * k, height: drawing.height * k }]}
    >
      <Image source={uri} accessibilityLabel="" cachePolicy="memory" contentFit="fill" transition={null} style={styles.picture} />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', pointerEvents: 'none' },
  picture: { flex: 1 },
});
