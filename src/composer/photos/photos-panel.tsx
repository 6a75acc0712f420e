/*
 * Shows the phone's library as a grid of three columns, or a placeholder or message in its place.
 * The library hook supplies access, photos and further pages; the picks hook links them to the
 * attachments, so a tapped tile toggles its photo there and the new set of picks flows back into
 * the tiles.
 */
import { FlatList, PixelRatio, StyleSheet, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';
import type { LibraryPhoto } from '@/platform/photo-library';

import { CONTROL, footClearance } from '../menu/measures';
import { PanelMessage } from './panel-message';
import { PhotoTile } from './photo-tile';
import { usePhotoLibrary } from './use-photo-library';
import { usePhotoPicks, type PictureList, type Say } from './use-photo-picks';

const COLUMNS = 3;
const GAP = 2;
const PLACEHOLDERS = 12;
/**
 * Rows, not photos: the list counts in rows when it has several columns, so 15 tiles come first.
 */
const FIRST_ROWS = 5;
/** In screens. */
const KEPT = 7;

interface Props {
  width: number;
  attachments: PictureList;
  onNotice: Say;
}

/** The phone's photos and videos. A tap puts one into the message or takes it out. */
export function PhotosPanel({ width, attachments, onNotice }: Props) {
  const colors = useColors();
  const { access, photos, loading, more } = usePhotoLibrary();
  const { picked, toggle } = usePhotoPicks(attachments, onNotice);
  const density = PixelRatio.get();
  // Rounded down to whole device pixels so that three tiles and two gaps fit. A width of 375 at
  // density 2 gives 123.5, which fills 374.5.
  const side = Math.floor(((width - GAP * (COLUMNS - 1)) / COLUMNS) * density) / density;

  // Loading counts just with access allowed, so a refusal or failure shows its message at once.
  if (access === 'asking' || (access === 'allowed' && loading)) {
    return (
      <View aria-busy style={styles.waiting}>
        {Array.from({ length: PLACEHOLDERS }, (_, index) => (
          <View key={index} style={{ width: side, height: side, backgroundColor: colors.hover }} />
        ))}
      </View>
    );
  }
  const inks = { ink: colors.foregroundMuted, actionInk: colors.foreground };
  if (access === 'refused') {
    return <PanelMessage {...inks} settings message="Korvu can’t see your photos. Allow it in Settings." />;
  }
  if (access === 'failed') return <PanelMessage {...inks} message="Couldn’t load your photos." />;
  if (photos.length === 0) return <PanelMessage {...inks} message="No photos yet." />;

  return (
    <FlatList<LibraryPhoto>
      data={photos}
      keyExtractor={({ id }) => id}
      numColumns={COLUMNS}
      // A new size or pick must reach tiles that are drawn already.
      extraData={[side, picked]}
      renderItem={({ item }) => <PhotoTile photo={item} size={side} picked={picked.has(item.id)} onToggle={toggle} />}
      getItemLayout={(_, index) => ({ index, length: side + GAP, offset: (side + GAP) * index })}
      initialNumToRender={FIRST_ROWS}
      windowSize={KEPT}
      onEndReached={more}
      onEndReachedThreshold={1}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="always"
      columnWrapperStyle={styles.row}
      contentContainerStyle={styles.grid}
    />
  );
}

/**
 * The row's bottom margin must match the gap in getItemLayout, or the computed offsets drift
 * further with each row.
 */
const styles = StyleSheet.create({
  waiting: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP },
  grid: { paddingBottom: footClearance(CONTROL) },
  row: { gap: GAP, marginBottom: GAP },
});
