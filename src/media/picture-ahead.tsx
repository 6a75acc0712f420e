import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';

interface Props {
  uri: string;
  onLoad: () => void;
}

/** Brings a picture into the image cache without showing it. */
export const PictureAhead = ({ uri, onLoad }: Props) => (
  <Image source={uri} cachePolicy="memory-disk" accessible={false} accessibilityLabel="" onLoad={onLoad} style={styles.unseen} />
);

const styles = StyleSheet.create({
  // Without any size it would not be loaded.
  unseen: { position: 'absolute', width: 1, height: 1, opacity: 0, pointerEvents: 'none' },
});
