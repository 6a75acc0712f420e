/*
 * Supplies the parts around a medium: a block that limits the width, a frame that gives the shape
 * and background, and a caption with a link. Block and frame both work from the same `FrameSize`,
 * so a caller should give them the same one. The caption's expand button appears only when there
 * is a handler for it.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { IconButton } from '@/controls/icon-button';
import { tap } from '@/foundation/haptics';
import { openLink } from '@/foundation/open-link';
import { createThemedStyles, useColors } from '@/foundation/theme/theme';

import { EXPAND } from './audio-card';
import { FRAME_RADIUS, frameMaxWidth, frameStyle, type FrameSize } from './frame-sizes';

/** A medium with what belongs to it, as wide as its frame may be. */
export const MediaBlock = ({ size, children }: { size: FrameSize; children: ReactNode }) => (
  <View style={[styles.block, { maxWidth: frameMaxWidth(size) }]}>{children}</View>
);

interface FrameProps {
  size: FrameSize;
  /**
   * Without one, the frame is a 'screen'.
   */
  tone?: 'screen' | 'card';
  children: ReactNode;
}

export function MediaFrame({ size, tone = 'screen', children }: FrameProps) {
  const { surface } = useColors();
  // A card follows the theme, while a screen stays black in light and dark alike, so whatever a
  // film leaves uncovered is black.
  const backgroundColor = tone === 'card' ? surface : '#000000';
  return <View style={[styles.frame, frameStyle(size), { backgroundColor }]}>{children}</View>;
}

interface CaptionProps {
  /**
   * Leaving it out drops the dot before the link as well. An empty string would still draw the
   * dot.
   */
  title?: string;
  link: { label: string; url: string };
  /** Opens the player over the whole screen. */
  onExpand?: () => void;
}

export function MediaCaption({ title, link: { label, url }, onExpand }: CaptionProps) {
  // The colours come from the theme and the layout from the fixed `styles` below, so a change of
  // theme touches only the former.
  const themed = useStyles();
  return (
    <View style={styles.caption}>
      {title !== undefined && (
        <Text {...TEXT_SCALE} numberOfLines={1} style={[themed.words, styles.title]}>
          {`${title} ·\u00a0`}
        </Text>
      )}
      <Pressable
        role="link"
        aria-label={label}
        hitSlop={8}
        onPress={() => {
          tap();
          openLink(url);
        }}
        style={styles.link}
      >
        {({ pressed }) => (
          <Text {...TEXT_SCALE} numberOfLines={1} style={[themed.words, themed.link, pressed && themed.held]}>
            {label}
          </Text>
        )}
      </Pressable>
      {onExpand && (
        <View style={styles.expand}>
          <IconButton icon={EXPAND} label="Open the player" size={15} onPress={onExpand} />
        </View>
      )}
    </View>
  );
}

const TEXT_SCALE = { maxFontSizeMultiplier: 1.4 };

const useStyles = createThemedStyles((colors) => ({
  words: { fontSize: 12.5, lineHeight: 20, color: colors.foregroundMuted },
  link: { textDecorationLine: 'underline' },
  held: { color: colors.foreground },
}));

/**
 * `block` fills its column up to the `maxWidth` that `MediaBlock` adds: 560 for a 16:9 film, and
 * 420 × 9/16, rounded to 236, for a tall one. `frame` clips its content, without which a web page
 * would show square corners. In the caption the title shrinks first; the link keeps its width, up
 * to 60% of the row.
 */
const styles = StyleSheet.create({
  block: { width: '100%' },
  frame: { width: '100%', borderRadius: FRAME_RADIUS, borderCurve: 'continuous', overflow: 'hidden' },
  caption: { flexDirection: 'row', alignItems: 'center', marginTop: 6 },
  title: { flexShrink: 1, minWidth: 0 },
  link: { flexShrink: 0, maxWidth: '60%' },
  // The row stays as high as its words.
  expand: { marginLeft: 'auto', marginVertical: -6 },
});
