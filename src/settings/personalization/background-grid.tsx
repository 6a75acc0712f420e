import { Image } from 'expo-image';
import { StyleSheet, Text, View } from 'react-native';

import type { AccountImage } from '@/foundation/look/account-look';
import { BACKGROUND_PRESETS, type PictureSource } from '@/foundation/look/wallpaper';
import { createThemedStyles } from '@/foundation/theme/theme';
import { radius, typography } from '@/foundation/theme/tokens';

import { ChoiceSpot } from './choice-spot';
import { HostedRow } from './hosted-row';
import type { BackgroundChoice } from './look-actions';

const COLUMNS = 4;
const GAP = 8;
/** From a tile's edge to its picture: the ring, and room inside it. */
const TILE_FRAME = 4;

interface Tile {
  key: string;
  label: string;
  source: PictureSource | null;
  choice: BackgroundChoice;
}

const NONE: Tile = { key: 'none', label: 'None', source: null, choice: null };
const PRESETS = BACKGROUND_PRESETS.map(
  ({ id, label, picture }): Tile => ({ key: id, label, source: picture, choice: { kind: 'preset', id } }),
);

const tilesOf = (images: readonly AccountImage[]): Tile[] => [
  NONE,
  ...PRESETS,
  ...images.map(
    ({ storageId, url }, index): Tile => ({
      key: storageId,
      label: `Your photo ${index + 1}`,
      source: url,
      choice: { kind: 'image', storageId, url },
    }),
  ),
];

function tileSize(width: number) {
  const side = Math.floor((width - (COLUMNS - 1) * GAP) / COLUMNS);
  return { width: side, height: Math.round((side * 4) / 3) };
}

interface BackgroundGridProps {
  images: readonly AccountImage[];
  /** The key of the chosen tile: "none", the id of a preset or that of a photo. */
  selected?: string;
  onChoose: (choice: BackgroundChoice) => void;
}

export function BackgroundGrid({ images, selected, onChoose }: BackgroundGridProps) {
  const tiles = tilesOf(images);
  const rows = Math.ceil(tiles.length / COLUMNS);
  return (
    <HostedRow heightFor={(width) => rows * tileSize(width).height + (rows - 1) * GAP + 8}>
      {(width) => (
        <View role="radiogroup" aria-label="Background" style={styles.grid}>
          {tiles.map(({ key, label, source, choice }) => (
            <BackgroundTile
              key={key}
              {...tileSize(width)}
              source={source}
              label={label}
              selected={key === selected}
              onPress={() => onChoose(choice)}
            />
          ))}
        </View>
      )}
    </HostedRow>
  );
}

interface BackgroundTileProps {
  source: PictureSource | null;
  label: string;
  selected: boolean;
  width: number;
  height: number;
  onPress: () => void;
}

function BackgroundTile({ source, label, selected, width, height, onPress }: BackgroundTileProps) {
  const themed = useStyles();
  const picture = { width: width - 2 * TILE_FRAME, height: height - 2 * TILE_FRAME };
  return (
    <ChoiceSpot label={label} selected={selected} onPress={onPress} style={[themed.ring, selected && themed.selected]}>
      {source === null ? (
        <View style={[styles.picture, themed.plain, picture]}>
          <Text numberOfLines={1} maxFontSizeMultiplier={1.4} style={themed.label}>
            {label}
          </Text>
        </View>
      ) : (
        <Image source={source} accessibilityLabel="" contentFit="cover" cachePolicy="memory-disk" style={[styles.picture, picture]} />
      )}
    </ChoiceSpot>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP, paddingVertical: 4 },
  picture: { borderRadius: radius.card - TILE_FRAME, borderCurve: 'continuous', overflow: 'hidden' },
});

const useStyles = createThemedStyles((colors) => ({
  ring: { borderWidth: 2, borderColor: 'transparent', padding: 2, borderRadius: radius.card, borderCurve: 'continuous' },
  selected: { borderColor: colors.foreground },
  plain: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.background,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.border,
  },
  label: { ...typography.footnote, color: colors.foregroundMuted },
}));
