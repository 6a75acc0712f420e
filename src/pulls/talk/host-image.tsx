/*
 * Shows a picture as a link, in a box that has its shape before anything has loaded. Nothing is
 * drawn from the address until useFetches allows it; up to then a placeholder offers the fetch.
 * boxOf then takes the size from the tag, the loaded picture or a guess, in that order, and
 * loading can correct the guess. A picture that fails gives way to underlined words, without the
 * box.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';

import { openLink } from '@/foundation/open-link';
import { typography } from '@/foundation/theme/tokens';
import { useFetches } from '@/media/fetches';
import { rememberPicture } from '@/media/remembered-pictures';
import { WaitingPicture } from '@/media/waiting-picture';

import type { HostPicture } from './pull-markdown';

/**
 * Caps the height by way of the width: a picture of 1000 by 2000 has a ratio of 0.5, so it gets
 * 500 * 0.5 = 250 wide and 500 high.
 */
const TALLEST = 500;
/** Until a picture has loaded, linked ones are taken for badges. */
const BADGE = { ratio: 4.6, width: 130 };
const PICTURE = { ratio: 1.6, width: 320 };

/** A picture in pull-request text. All of it is one link. */
export function HostImage({ image, linkColor }: { image: HostPicture; linkColor: string }) {
  const { src, alt, link } = image;
  const [loaded, setLoaded] = useState<{ width: number; height: number }>();
  const [hasFailed, setHasFailed] = useState(false);
  const [mayFetch, fetch] = useFetches(src);
  // Has to stay below the hooks, as React needs the same ones on every render, also once the fetch
  // is allowed.
  if (!mayFetch) return <WaitingPicture uri={src} alt={alt} onPress={fetch} />;
  const { ratio, width } = boxOf(image, loaded);
  return (
    <Pressable
      role="link"
      aria-label={alt || (link ? 'Open link' : 'Open image')}
      onPress={() => openLink(link ?? src)}
      style={[styles.picture, !hasFailed && { width: Math.min(width, TALLEST * ratio), aspectRatio: ratio }]}
    >
      {hasFailed ? (
        <Text style={[styles.words, { color: linkColor }]}>{alt || 'Open image'}</Text>
      ) : (
        <Image
          source={src}
          contentFit="contain"
          accessibilityLabel=""
          contentPosition="left"
          onLoad={({ source }) => {
            rememberPicture(src, source.width, source.height);
            // A side of zero would give boxOf a ratio of 0, Infinity or NaN, so the guess stays
            // instead.
            if (source.width > 0 && source.height > 0) setLoaded({ width: source.width, height: source.height });
          }}
          onError={() => setHasFailed(true)}
          style={styles.fill}
        />
      )}
    </Pressable>
  );
}

/** The shape of a picture, and how wide it wants to be. */
function boxOf({ width, height, link }: HostPicture, loaded?: { width: number; height: number }) {
  const guess = link ? BADGE : PICTURE;
  const ratio = width && height ? width / height : loaded ? loaded.width / loaded.height : guess.ratio;
  // With only a height of 20 in the tag, a linked picture starts 20 * 4.6 = 92 wide; once it has
  // loaded as 300 by 100 the ratio is 3 and the width 60.
  return { ratio, width: width ?? (height ? height * ratio : (loaded?.width ?? guess.width)) };
}

const styles = StyleSheet.create({
  picture: { alignSelf: 'flex-start', maxWidth: '100%' },
  fill: { flex: 1 },
  words: { ...typography.subtitle, textDecorationLine: 'underline' },
});
