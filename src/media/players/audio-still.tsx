/*
 * Draws the cover, words and play disc of a song as one large button over the whole frame. While
 * the player loads, the button is disabled and marked busy, so further presses do nothing. A tall
 * card stacks cover and words, a low one sets them side by side. Where there is no picture to
 * show, a plain square keeps the cover's place and still carries the disc.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { tap } from '@/foundation/haptics';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';

import { GlassDisc } from '../glass-disc';
import { PLAY_DISC } from './screen-still';
import { StillPicture, useStillPicture } from './still-picture';

interface Props {
  /** What it plays, in words. */
  label: string;
  title: string;
  detail?: string;
  cover?: string;
  /** A high card, with the words below the cover. */
  tall: boolean;
  loading?: boolean;
  onPress: () => void;
}

const TEXT_SCALE = { maxFontSizeMultiplier: 1.4 };

/** Covers the frame of a song until its player shows something. */
export function AudioStill({ label, title, detail, cover, tall, loading = false, onPress }: Props) {
  const themed = useStyles();
  const { hover } = useColors();
  const { uri, failed } = useStillPicture(cover);
  // With its padding of 12 above and below, the strip needs a height of 152. The tall card with
  // one line each of title and detail needs 16 + 208 + 14 + 42 + 16 = 296, before the text is
  // scaled up.
  const side = tall ? 208 : 128;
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
      style={({ pressed }) => [styles.still, tall ? styles.tall : styles.strip, pressed && { backgroundColor: hover }]}
    >
      <View style={[styles.cover, { width: side, height: side }, uri === undefined && { backgroundColor: hover }]}>
        {uri !== undefined && <StillPicture uri={uri} onError={failed} />}
        <GlassDisc {...PLAY_DISC} busy={loading} />
      </View>
      <View style={[styles.words, !tall && styles.rest]}>
        <Text {...TEXT_SCALE} numberOfLines={tall ? 1 : 2} style={[themed.title, tall && styles.centred]}>
          {title}
        </Text>
        {Boolean(detail) && (
          <Text {...TEXT_SCALE} numberOfLines={1} style={[themed.detail, tall && styles.centred]}>
            {detail}
          </Text>
        )}
      </View>
    </Pressable>
  );
}

const useStyles = createThemedStyles((colors) => ({
  title: { fontSize: 15, lineHeight: 20, fontWeight: '500', color: colors.foreground },
  detail: { fontSize: 12.5, lineHeight: 18, color: colors.foregroundMuted },
}));

/**
 * The button is positioned absolutely and adds no height, so the frame around it must have a size
 * of its own. In the strip, the words take the width that the cover leaves, and minWidth 0 lets
 * long ones be cut.
 */
const styles = StyleSheet.create({
  still: { ...StyleSheet.absoluteFill, alignItems: 'center' },
  strip: { flexDirection: 'row', gap: 16, padding: 12 },
  tall: { justifyContent: 'center', gap: 14, padding: 16 },
  cover: {
    borderRadius: 8,
    borderCurve: 'continuous',
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { alignSelf: 'stretch', justifyContent: 'center', gap: 4 },
  rest: { flex: 1, minWidth: 0 },
  centred: { textAlign: 'center' },
});
