/*
 * Draws grey shapes in place of the current weather, the hours and the days, with a shimmer over
 * them. It lies over the whole card and takes its measures from the same layout as the weather, so
 * that little moves when the one gives way to the other. The leaving flag goes to a hook whose
 * style is laid on the cover.
 */
import { View } from 'react-native';
import Animated from 'react-native-reanimated';

import { chartInks } from '@/charts/chart-colors';
import { useLeavingCover } from '@/charts/leaving-cover';
import { Shimmer } from '@/controls/shine/shimmer';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';

import { CARD_PADDING, dayColumns, type WeatherLayout } from './layout';
import type { RangeBar } from './range-bars';
import { WeatherRule } from './weather-rule';

/**
 * Columns that don't fit the card's width are cut off by the hidden overflow of the row.
 */
const HOURS = 9;
/**
 * Start and width are percentages of the track, and their sum must stay within 100. The furthest
 * bar ends at 36 + 54 = 90. Each entry also makes one row of the outline.
 */
const BARS: readonly RangeBar[] = [
  { start: 14, width: 46 },
  { start: 20, width: 50 },
  { start: 28, width: 52 },
  { start: 36, width: 54 },
  { start: 30, width: 48 },
  { start: 18, width: 50 },
  { start: 10, width: 44 },
];

/** The outline of a card, over the place where the weather will be. */
export function WeatherMaking({ leaving, layout }: { leaving: boolean; layout: WeatherLayout }) {
  // The cover is hidden from screen readers and lets touches through to what lies beneath.
  const styles = useStyles();
  const cover = useLeavingCover(leaving);
  return (
    <Animated.View aria-hidden style={[styles.cover, cover]}>
      <Shimmer ground="surface">
        <CurrentOutline layout={layout} />
        <WeatherRule />
        <HourlyOutline layout={layout} />
        <WeatherRule />
        {BARS.map((bar, index) => (
          <DayOutline key={index} bar={bar} layout={layout} />
        ))}
      </Shimmer>
    </Animated.View>
  );
}

/**
 * Measures are in layout points. Height falls back to 8, and a missing radius to half the height.
 */
interface ShapeProps {
  width: number;
  height?: number;
  radius?: number;
  /** Free room above. */
  top?: number;
}

/** A pill unless told otherwise. */
function Shape({ width, height = 8, radius, top }: ShapeProps) {
  // A square becomes a circle: 40 by 40 gets a radius of 20. A radius of 0 would be kept, since
  // just a missing one is replaced.
  const { grid } = chartInks(useTheme().scheme);
  return <View style={{ width, height, borderRadius: radius ?? height / 2, marginTop: top, backgroundColor: grid }} />;
}

/**
 * The fixed height from the layout, not the shapes, decides where the rule below comes to lie.
 */
function CurrentOutline({ layout }: { layout: WeatherLayout }) {
  const styles = useStyles();
  return (
    <View style={[styles.current, { height: layout.current }]}>
      <View style={styles.now}>
        <Shape width={40} height={40} />
        <View style={styles.words}>
          <Shape width={64} height={20} radius={6} />
          <Shape width={96} />
        </View>
      </View>
      <View style={styles.figures}>
        <Shape width={112} />
        <Shape width={80} />
        <Shape width={112} />
      </View>
    </View>
  );
}

/**
 * At scale 1 the circle starts at 4 + 8 + 10 = 22, level with the picture of a real hour, which
 * has a line of 16 and a margin of 6 above it. The room of 24 below it spans the place of the
 * chance.
 */
function HourlyOutline({ layout }: { layout: WeatherLayout }) {
  const styles = useStyles();
  return (
    <View style={[styles.hours, { height: layout.hourly }]}>
      {Array.from({ length: HOURS }, (_, index) => (
        <View key={index} style={{ width: layout.hourColumn }}>
          <Shape width={28} top={4} />
          <Shape width={20} height={20} top={10} />
          <Shape width={20} top={24} />
        </View>
      ))}
    </View>
  );
}

/**
 * The views without content hold the places of the picture, the chance and the two temperatures,
 * so that the track keeps its position in the row.
 */
function DayOutline({ bar, layout }: { bar: RangeBar; layout: WeatherLayout }) {
  const styles = useStyles();
  const { grid } = chartInks(useTheme().scheme);
  const columns = dayColumns(layout);
  return (
    <View style={columns.row}>
      <View style={columns.name}>
        <Shape width={32} />
      </View>
      <View style={columns.glyph} />
      <View style={columns.chance} />
      <View style={columns.degrees} />
      <View style={[columns.track, { backgroundColor: grid }]}>
        <View style={[styles.bar, { left: `${bar.start}%`, width: `${bar.width}%` }]} />
      </View>
      <View style={columns.degrees} />
    </View>
  );
}

/**
 * The cover repeats the card's padding because it is positioned from the card's edges. The hours
 * undo that padding at the sides and restore it on the left, so that columns are cut at the card's
 * edge and not before it.
 */
const useStyles = createThemedStyles((colors, { pictured }) => ({
  cover: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    bottom: 0,
    padding: CARD_PADDING,
    pointerEvents: 'none',
    // Over a wallpaper it would stand out from the card, which lets the picture through.
    backgroundColor: pictured ? undefined : colors.surface,
  },
  current: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  now: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { gap: 12 },
  figures: { alignItems: 'flex-end', gap: 10 },
  hours: { marginHorizontal: -CARD_PADDING, paddingLeft: CARD_PADDING, flexDirection: 'row', overflow: 'hidden' },
  bar: { height: '100%', borderRadius: 2, backgroundColor: colors.foregroundMuted, opacity: 0.5 },
}));
