/*
 * Draws the tile that stands for an item, either a square or a card. It takes the first thing that
 * fits: a picture's small copy, an empty tile while that copy may still come, a page's preview on
 * a card, the peek, and last the glyph. The order matters, as each step returns at once.
 */
import { Image } from 'expo-image';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import type { Peek } from '@/files/peeks/peek';
import { PeekPage } from '@/files/peeks/peek-page';
import { Icon } from '@/foundation/icon';
import { useTheme } from '@/foundation/theme/theme';

import type { LibraryItem } from '../item';
import { glyphOf, isPictureFile } from '../item-rules';

/** A square, or a card of this width and shape. */
type TileBox = { side: number } | { width: number; ratio: number };

export const CARD_RADIUS = 14;

/**
 * The ratio is width to height: 180 wide at 1.5 gives 120.
 */
export const tileHeight = (width: number, ratio: number) => Math.round(width / ratio);

interface Props {
  item: LibraryItem;
  box: TileBox;
  /** Left out for items that have none. */
  peek?: Peek | null;
}

/** Stands for an item: its picture, its first lines or its glyph. */
export function ItemTile({ item, box, peek }: Props) {
  const { colors, isDark } = useTheme();
  const isCard = 'width' in box;
  // A square's corners grow with it: a side of 50 gives 11.
  const radius = isCard ? CARD_RADIUS : Math.round(0.22 * box.side);
  const size = isCard ? { width: box.width, height: tileHeight(box.width, box.ratio) } : { width: box.side, height: box.side };
  const filled = [styles.tile, size, { borderRadius: radius, backgroundColor: colors.sheetCard }];

  if (isPictureFile(item)) {
    if (item.thumbUrl) return <PictureTile uri={item.thumbUrl} style={filled} />;
    // Its small copy is still being made.
    if (!item.thumbFailed && item.url) return <View style={filled} />;
  }
  // In a square, even a page with a preview falls through to what follows.
  if (isCard && item.kind === 'page' && item.thumbUrl) {
    return <PictureTile uri={item.thumbUrl[isDark ? 'dark' : 'light']} fromTop style={filled} />;
  }
  // Null counts as a peek here and goes to PeekPage; just undefined leads on to the glyph.
  if (peek !== undefined) {
    return (
      <View style={styles.whole}>
        <PeekPage peek={peek} glyph={glyphOf(item)} radius={radius} style={size} />
      </View>
    );
  }
  return (
    <View style={filled}>
      <Icon {...glyphOf(item)} size={isCard ? 30 : Math.round(0.46 * box.side)} ink="foregroundSoft" />
    </View>
  );
}

interface PictureProps {
  uri: string;
  fromTop?: boolean;
  style: StyleProp<ViewStyle>;
}

/**
 * With `fromTop`, a preview that is too high loses its lower end and keeps its beginning.
 */
const PictureTile = ({ uri, fromTop = false, style }: PictureProps) => (
  <View style={style}>
    <Image
      source={{ uri }}
      recyclingKey={uri}
      cachePolicy="memory-disk"
      contentFit="cover"
      contentPosition={fromTop ? 'top' : 'center'}
      transition={null}
      accessible={false}
      accessibilityLabel=""
      style={StyleSheet.absoluteFill}
    />
  </View>
);

const styles = StyleSheet.create({
  tile: {
    alignItems: 'center',
    justifyContent: 'center',
    borderCurve: 'continuous',
    overflow: 'hidden',
    pointerEvents: 'none',
  },
  whole: { pointerEvents: 'none' },
});
