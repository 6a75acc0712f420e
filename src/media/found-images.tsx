/*
 * Shows the results of an image search as a grid of at most two rows, or one row of placeholders
 * while a live reply is still searching. The measured width goes through gridOf, which gives the
 * columns and tile size for both. A picture that fails puts its address into a set; results with
 * that address then drop out and later ones move up. A press gives the viewer all the pictures
 * that are left, including those beyond the grid.
 */
import { useState } from 'react';
import { StyleSheet, Text, View, type LayoutChangeEvent } from 'react-native';

import { useShellFrame } from '@/app-state/shell-geometry';
import { useColors } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';
import type { PhaseOf } from '@/message/phases';

import { foundPictures, gridOf, GRID_GAP, WIDEST_GRID } from './found-pictures';
import { Picture } from './picture';
import { PictureGleam } from './picture-gleam';
import { usePicturePresenter } from './picture-viewer';

interface Props {
  phase: PhaseOf<'imageSearch'>;
  /** The reply is being written. */
  live: boolean;
}

/** The pictures that a search has found: two rows of them, and all in the viewer. */
export function FoundImages({ phase: { pending, query, results = [] }, live }: Props) {
  const colors = useColors();
  const present = usePicturePresenter();
  const { column } = useShellFrame();
  // Nothing is measured in the first render, so the column's width serves as a guess until the
  // layout corrects it.
  const [width, setWidth] = useState(Math.min(WIDEST_GRID, column - 32));
  // Holds addresses and not places, so one failure removes each result with that picture. Every
  // failure makes a new set, because React ignores a state that is still the same object.
  const [failed, setFailed] = useState<ReadonlySet<string>>(new Set());
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const next = Math.round(nativeEvent.layout.width);
    // A width of 0 would give tiles of negative size, so the last usable width stays.
    if (next > 0) setWidth(next);
  };

  const { columns, tile } = gridOf(width);
  // A search still pending in a reply that is no longer being written shows nothing, rather than
  // placeholders without end.
  if (pending) return live ? <Placeholders columns={columns} tile={tile} onLayout={measure} /> : null;

  const found = results.filter(({ url }) => !failed.has(url));
  if (found.length === 0) {
    // Results that all failed get a message; a search without results draws nothing.
    return results.length > 0 ? (
      <Text maxFontSizeMultiplier={1.4} style={[styles.failure, { color: colors.foregroundMuted }]}>
        Couldn’t load these images
      </Text>
    ) : null;
  }

  // This is the beginning of found, so an index in it is also right for the viewer, which gets the
  // whole of found.
  const shown = found.slice(0, columns * 2);
  // With 3 columns and 10 pictures, 6 are shown and the last tile says +4.
  const more = found.length - shown.length;
  return (
    <View aria-label={query ? `Images for ${query}` : 'Images'} role="none" onLayout={measure} style={styles.grid}>
      {shown.map((image, index) => (
        // By its place among all: one picture may have been found on several pages.
        <View key={results.indexOf(image)} style={[styles.tile, tile]}>
          <Picture
            uri={image.url}
            width={image.width}
            height={image.height}
            style={StyleSheet.absoluteFill}
            radius={RADIUS}
            accessibilityLabel={`View image: ${image.title}`}
            onPress={present && ((origin) => present(foundPictures(found), index, origin))}
            onError={() => setFailed((before) => new Set(before).add(image.url))}
          />
          {more > 0 && index === shown.length - 1 && (
            <View style={styles.more}>
              <Text maxFontSizeMultiplier={1.2} style={styles.count}>
                +{more}
              </Text>
            </View>
          )}
        </View>
      ))}
    </View>
  );
}

interface PlaceholderProps {
  columns: number;
  tile: { width: number; height: number };
  onLayout: (event: LayoutChangeEvent) => void;
}

/**
 * Takes the same measure as the grid, so the width is usually known before the pictures arrive.
 */
function Placeholders({ columns, tile, onLayout }: PlaceholderProps) {
  const isNear = useRowNear();
  return (
    <View accessible role="progressbar" aria-label="Searching for images" onLayout={onLayout} style={styles.grid}>
      {Array.from({ length: columns }, (_, index) => (
        <View key={index} style={[styles.tile, tile]}>
          <PictureGleam still={!isNear} />
        </View>
      ))}
    </View>
  );
}

/**
 * Shared by the picture and the tile that clips it, so that their corners agree.
 */
const RADIUS = 10;

/**
 * The count covers the last tile, and its pointerEvents let a press through to the picture below.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: GRID_GAP, width: '100%', maxWidth: WIDEST_GRID },
  tile: { borderRadius: RADIUS, borderCurve: 'continuous', overflow: 'hidden' },
  more: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0, 0, 0, 0.55)',
    pointerEvents: 'none',
  },
  count: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: '#ffffff', fontVariant: ['tabular-nums'] },
  failure: { fontSize: 13, lineHeight: 18 },
});
