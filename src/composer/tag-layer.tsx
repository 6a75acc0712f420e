import { Image } from 'expo-image';
import { createContext, useContext, useState } from 'react';
import { Platform, StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import { useColors } from '@/foundation/theme/theme';
import { useInlineSize } from '@/prose/inline-box';

import { FIELD_SCALE, FIELD_TEXT, withLastLine } from './field-text';
import type { ImageTag } from './image-tags';
import { FONT_SIZE } from './metrics';
import { TaggedText } from './tagged-text';

const IS_BROWSER = Platform.OS === 'web';
const THUMBNAIL_SHARE = 0.73;
/** Keeps a line from breaking between a picture and its name. */
const WORD_JOINER = '\u2060';

const Sizes = createContext({ mark: 0, picture: 0 });

interface Props {
  text: string;
  tags: readonly ImageTag[];
  lineHeight: number;
  /** Above and below the text. */
  inset: number;
  maxHeight: number;
  /** How far the field has scrolled. */
  scroll: SharedValue<number>;
}

/**
 * Lies over a field whose text names pictures, and shows them. A browser's field can't set off words either, so there
 * the layer draws all of the text and the field only the caret.
 */
export function TagLayer({ text, tags, lineHeight, inset, maxHeight, scroll }: Props) {
  const { foreground } = useColors();
  const [mark, setMark] = useState(FONT_SIZE + 4);
  const scrolled = useAnimatedStyle(() => ({ transform: [{ translateY: -scroll.get() }] }));
  return (
    <View aria-hidden style={[styles.layer, { marginVertical: inset, maxHeight: maxHeight - 2 * inset }]}>
      <Animated.View style={scrolled}>
        <Sizes value={{ mark, picture: Math.round(lineHeight * THUMBNAIL_SHARE) }}>
          <Text {...FIELD_SCALE} style={[FIELD_TEXT, { color: IS_BROWSER ? foreground : 'transparent' }]}>
            <TaggedText text={withLastLine(text)} tags={tags} Mark={IS_BROWSER ? PictureOnMark : PictureForMark} />
          </Text>
        </Sizes>
      </Animated.View>
      <Text {...FIELD_SCALE} style={styles.sample} onLayout={({ nativeEvent }) => setMark(nativeEvent.layout.width)}>
        <FieldMark />
      </Text>
    </View>
  );
}

/** In the field itself: keeps the room of a picture. */
export const FieldMark = () => <Text style={styles.mark}>@</Text>;

function PictureForMark({ tag }: { tag: ImageTag }) {
  const { mark, picture } = useContext(Sizes);
  return (
    <>
      <View style={useInlineSize(mark, picture)}>
        <Thumbnail tag={tag} />
      </View>
      {WORD_JOINER}
    </>
  );
}

const PictureOnMark = ({ tag }: { tag: ImageTag }) => (
  <Text style={styles.covered}>
    @
    <View style={styles.cover}>
      <Thumbnail tag={tag} />
    </View>
  </Text>
);

function Thumbnail({ tag: { mention } }: { tag: ImageTag }) {
  const { picture } = useContext(Sizes);
  return (
    <Image
      source={{ uri: mention.previewUrl, cacheKey: `composer-tag:${mention.id}` }}
      contentFit="cover"
      accessibilityLabel=""
      style={[styles.thumbnail, { width: picture, height: picture }]}
    />
  );
}

const styles = StyleSheet.create({
  layer: { overflow: 'hidden', pointerEvents: 'none' },
  sample: { ...FIELD_TEXT, paddingHorizontal: 0, position: 'absolute', opacity: 0 },
  mark: { color: 'transparent', letterSpacing: 4 },
  covered: { position: 'relative', color: 'transparent' },
  cover: { position: 'absolute', left: 0, top: 0 },
  thumbnail: { borderRadius: 4, top: 2 },
});
