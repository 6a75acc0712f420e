/*
 * Shows a name as a one-line underlined link that opens its address when pressed and turns fully
 * white while held.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';

import { tap } from '@/foundation/haptics';
import { openLink } from '@/foundation/open-link';

import { CHROME_INK, CHROME_SCALE } from './chrome-text';

/** The page that a picture came from. */
export function SourceLink({ name, url }: { name: string; url: string }) {
  // Only the colour depends on this. `onPressOut` resets it even when the finger slides off and no
  // press follows.
  const [isHeld, setIsHeld] = useState(false);
  return (
    <Pressable
      role="link"
      aria-label={`Open ${name}`}
      hitSlop={8}
      onPressIn={() => setIsHeld(true)}
      onPressOut={() => setIsHeld(false)}
      onPress={() => {
        tap();
        openLink(url);
      }}
      style={styles.link}
    >
      <Text {...CHROME_SCALE} numberOfLines={1} style={[styles.name, isHeld && styles.held]}>
        {name}
      </Text>
    </Pressable>
  );
}

/**
 * `flexShrink` lets a long name be cut short instead of pushing its neighbours out of the row.
 */
const styles = StyleSheet.create({
  link: { flexShrink: 1 },
  name: {
    fontSize: 13,
    lineHeight: 18,
    color: CHROME_INK,
    textDecorationLine: 'underline',
    textDecorationColor: 'rgba(255, 255, 255, 0.35)',
  },
  held: { color: '#ffffff' },
});
