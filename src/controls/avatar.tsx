import { Image, type ImageProps } from 'expo-image';
import { StyleSheet, Text, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

interface Actor {
  /** The account name. */
  login: string;
  avatar?: ImageProps['source'];
}

interface AvatarProps {
  actor?: Actor | null;
  size?: number;
}

/** A person's picture, or the first letter of their name. */
export function Avatar({ actor, size = 36 }: AvatarProps) {
  const colors = useColors();
  const square = { width: size, height: size, borderRadius: 0.24 * size };

  if (actor?.avatar) return <Image source={actor.avatar} accessibilityLabel="" contentFit="cover" style={square} />;
  return (
    <View style={[styles.blank, square, { backgroundColor: colors.secondary }]}>
      <Text style={[styles.initial, { fontSize: 0.48 * size, color: colors.foregroundSoft }]}>
        {[...(actor?.login ?? '')][0]?.toUpperCase() ?? '?'}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  blank: { alignItems: 'center', justifyContent: 'center' },
  initial: { fontWeight: '600' },
});
