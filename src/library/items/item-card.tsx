/*
 * Draws one library item as a card of the grid: a tile with the name, the detail line and a menu
 * button below. cardHeight foretells the height of the same card without drawing it, so both work
 * from the same constants. A press on the tile or on the words does the same thing.
 */
import { memo, useState } from 'react';
import { Pressable, Text, View } from 'react-native';

import { ringAround } from '@/controls/ring-around';
import { hasPeek } from '@/files/peeks/peek';
import { knowsPeek, usePeek } from '@/files/peeks/use-peek';
import { tap } from '@/foundation/haptics';
import { createThemedStyles } from '@/foundation/theme/theme';
import { useOnAppear } from '@/kit/on-appear';
import { MiddleText } from '@/platform/middle-text';

import { cardRatioOf } from '../card-shape';
import { useLibraryHost } from '../host';
import type { LibraryItem } from '../item';
import { detailOf } from '../item-rules';
import { END_MARK, ItemMenu } from './item-menu';
import { CARD_RADIUS, ItemTile, tileHeight } from './item-tile';

interface Props {
  item: LibraryItem;
  width: number;
  onPress: (item: LibraryItem) => void;
}

/**
 * Both cardHeight and the styles use these, so a size changed in only one of them would make the
 * foretold height wrong. At scale 1 the words take (20 + 18) * 1 + 1 = 39 points and outgrow the
 * 36 of END_MARK; at scale 0.9 they take 35.2 and END_MARK decides.
 */
const NAME_LINE = 20;
const DETAIL_LINE = 18;
const LINE_GAP = 1;
const FOOT_GAP = 4;

/** How high a card is, in points, with text of this scale. */
export const cardHeight = (item: LibraryItem, width: number, fontScale: number) =>
  tileHeight(width, cardRatioOf(item)) + FOOT_GAP + Math.max(END_MARK, (NAME_LINE + DETAIL_LINE) * fontScale + LINE_GAP);

/** One item of the grid. Its first lines are fetched once it has come into sight. */
export const ItemCard = memo(function ItemCard({ item, width, onPress }: Props) {
  const styles = useStyles();
  const { today } = useLibraryHost();
  const isReadable = hasPeek(item);
  // A card drawn anew starts as seen if its peek is known already, without waiting to appear.
  const [isSeen, setIsSeen] = useState(() => knowsPeek(item));
  // No handler is left once the card was seen, or when there is nothing to read.
  const appearing = useOnAppear(isReadable && !isSeen ? () => setIsSeen(true) : undefined);
  const peek = usePeek(item, isSeen);
  const open = () => {
    tap();
    onPress(item);
  };
  return (
    <View {...appearing} testID="library-card" style={{ width }}>
      <Pressable role="button" aria-label={item.name} onPress={open} style={({ pressed }) => [ringAround(CARD_RADIUS), pressed && styles.held]}>
        <ItemTile item={item} box={{ width, ratio: cardRatioOf(item) }} peek={isReadable ? peek : undefined} />
      </Pressable>
      <View style={styles.foot}>
        {/* The tile says the same to assistive technology. */}
        <Pressable aria-hidden tabIndex={-1} onPress={open} style={({ pressed }) => [styles.words, pressed && styles.held]}>
          <MiddleText style={styles.name}>{item.name}</MiddleText>
          <Text numberOfLines={1} style={styles.detail}>
            {detailOf(item, today)}
          </Text>
        </Pressable>
        <ItemMenu item={item} />
      </View>
    </View>
  );
});

const useStyles = createThemedStyles((colors) => ({
  held: { opacity: 0.6 },
  foot: { flexDirection: 'row', alignItems: 'flex-start', marginTop: FOOT_GAP },
  words: { flex: 1, minWidth: 0, gap: LINE_GAP },
  name: { fontSize: 15, lineHeight: NAME_LINE, fontWeight: '500', color: colors.foreground },
  detail: { fontSize: 13, lineHeight: DETAIL_LINE, color: colors.foregroundMuted },
}));
