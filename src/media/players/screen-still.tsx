import { Pressable, StyleSheet, Text, View } from 'react-native';

import { tap } from '@/foundation/haptics';

import { GlassDisc } from '../glass-disc';
import { PLAY } from './play-button';
import { StillPicture, useStillPicture } from './still-picture';

interface Props {
  /** What it plays, in words. */
  label: string;
  /** Stands under the button where there is no poster. */
  name: string;
  poster?: string;
  loading?: boolean;
  onPress: () => void;
}

/** Covers the frame of a film until that shows something. */
export function ScreenStill({ label, name, poster, loading = false, onPress }: Props) {
  const { uri, failed } = useStillPicture(poster);
  return (
    <Pressable
      role="button"
      aria-label={`Play ${label}`}
      aria-busy={loading}
      disabled={loading}
      onPress={() => {
        tap();
        onPress();
      }}
      style={[styles.still, uri === undefined && styles.bare]}
    >
      {({ pressed }) => (
        <>
          {uri !== undefined && <StillPicture uri={uri} onError={failed} />}
          <GlassDisc {...PLAY_DISC} tone={uri === undefined ? 'screen' : 'picture'} busy={loading} />
          {uri === undefined && (
            <Text numberOfLines={1} maxFontSizeMultiplier={1.3} style={styles.name}>
              {name}
            </Text>
          )}
          {pressed && <View style={styles.held} />}
        </>
      )}
    </Pressable>
  );
}

export const PLAY_DISC = { icon: PLAY, size: 48, glyph: 20 } as const;

const styles = StyleSheet.create({
  still: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 10 },
  // A black frame can't be told from a black page. It lets nothing through: the player beneath shows its controls early.
  bare: { backgroundColor: '#1a1a1a' },
  name: { maxWidth: '90%', fontSize: 13, lineHeight: 18, fontWeight: '500', color: 'rgba(255, 255, 255, 0.7)' },
  held: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.18)', pointerEvents: 'none' },
});
