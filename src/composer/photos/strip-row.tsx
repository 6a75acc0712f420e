/*
 * Shows the library's photos as a sideways list, or placeholders or a message in its place. Taps
 * on a tile and calls of chooseAt from the owner end in the same choose, which toggles the pick
 * and reports an addition. The scroll offset goes out through the shared value scrolled, and
 * hovered comes in the same way, so neither needs a render of the row.
 */
import { useImperativeHandle, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedScrollHandler, type SharedValue } from 'react-native-reanimated';

import { useSteadyCallback } from '@/platform/steady-callback';
import { useColors } from '@/foundation/theme/theme';
import type { LibraryPhoto } from '@/platform/photo-library';

import { PanelMessage } from './panel-message';
import { GAP, TILE_RADIUS } from './strip-geometry';
import { StripTile } from './strip-tile';
import { usePhotoLibrary } from './use-photo-library';
import { usePhotoPicks, type PictureList, type Say } from './use-photo-picks';

/**
 * With room for three and a half tiles, four squares reach past the right edge, as the photos
 * will.
 */
const PLACEHOLDERS = 4;
const FIRST_TILES = 6;
/** In screens. */
const KEPT = 5;
/**
 * In lengths of the visible list: the next photos are asked for two widths before the end.
 */
const MORE_WITHIN = 2;

export interface StripRowHandle {
  /** How many photos there are so far. */
  count: number;
  /**
   * An index past the photos loaded so far does nothing.
   */
  chooseAt(index: number): void;
}

interface Props {
  ref?: Ref<StripRowHandle>;
  tile: number;
  attachments: PictureList;
  onNotice: Say;
  hovered: SharedValue<number>;
  scrolled: SharedValue<number>;
  /** A photo was put into the message, and not taken out. */
  onAdded: () => void;
}

/** The newest photos side by side, or why there are none. */
export function StripRow({ ref, tile, attachments, onNotice, hovered, scrolled, onAdded }: Props) {
  const colors = useColors();
  const { access, photos, loading, more } = usePhotoLibrary();
  const { picked, toggle } = usePhotoPicks(attachments, onNotice);

  // Taking a photo out must not call onAdded, so the pick is looked up as it stood before the
  // toggle.
  const choose = useSteadyCallback((photo: LibraryPhoto) => {
    const wasPicked = picked.has(photo.id);
    toggle(photo);
    if (!wasPicked) onAdded();
  });
  // Without a dependency list the handle is renewed on each render, so count and chooseAt go by
  // the photos now shown.
  useImperativeHandle(ref, () => ({
    count: photos.length,
    chooseAt(index) {
      const photo = photos[index];
      if (photo) choose(photo);
    },
  }));
  const onScroll = useAnimatedScrollHandler(({ contentOffset }) => scrolled.set(contentOffset.x));

  // Loading counts only once access is allowed; otherwise it could hide the messages for refused
  // and failed below.
  if (access === 'asking' || (access === 'allowed' && loading)) {
    const square = [styles.placeholder, { width: tile, height: tile, backgroundColor: colors.hover }];
    return (
      <View aria-busy style={styles.waiting}>
        {Array.from({ length: PLACEHOLDERS }, (_, index) => (
          <View key={index} style={square} />
        ))}
      </View>
    );
  }
  const inks = { ink: colors.foregroundMuted, actionInk: colors.foreground };
  if (access === 'refused') return <PanelMessage {...inks} settings message="Korvu can’t see your photos." />;
  if (access === 'failed') return <PanelMessage {...inks} message="Couldn’t load your photos." />;
  // Must come after the checks for refused and failed, or an empty list would pass for an empty
  // library.
  if (photos.length === 0) return <PanelMessage {...inks} message="No photos yet." />;

  // The layout given to the list must match the gap in the row style: with tiles of 100, index 2
  // starts at 206. The list gets picked as extraData because a pick leaves the photos themselves
  // unchanged, and the tiles would not be drawn anew.
  return (
    <Animated.FlatList<LibraryPhoto>
      horizontal
      scrollsToTop={false}
      data={photos}
      keyExtractor={({ id }) => id}
      extraData={picked}
      renderItem={({ item, index }) => (
        <StripTile
          photo={item}
          index={index}
          size={tile}
          picked={picked.has(item.id)}
          hovered={hovered}
          onChoose={choose}
        />
      )}
      getItemLayout={(_, index) => ({ index, length: tile + GAP, offset: (tile + GAP) * index })}
      initialNumToRender={FIRST_TILES}
      windowSize={KEPT}
      onEndReached={more}
      onEndReachedThreshold={MORE_WITHIN}
      onScroll={onScroll}
      scrollEventThrottle={16}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="always"
      contentContainerStyle={styles.row}
    />
  );
}

const styles = StyleSheet.create({
  waiting: { flexDirection: 'row', gap: GAP },
  placeholder: { borderRadius: TILE_RADIUS, borderCurve: 'continuous' },
  row: { gap: GAP },
});
