/*
 * Each day becomes one row: name, glyph, chance of rain, low, bar and high. The bars are worked
 * out for all days together and then handed out by index, since each is placed within the range of
 * the whole list. Column sizes come from the shared layout, so the rows line up with each other
 * and with the card's outline.
 */
import { View } from 'react-native';

import { chartInks } from '@/charts/chart-colors';
import { createThemedStyles, useTheme } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import type { WeatherDay } from '@/message/readers/weather';
import { saidAs } from '@/platform/said-as';

import { CardText } from './card-text';
import { dayColumns, type WeatherLayout } from './layout';
import { rangeBars, type RangeBar } from './range-bars';
import { WeatherGlyph } from './weather-glyph';
import { chanceWords, conditionLabel, formatDegrees, formatWeekday } from './weather-words';

/** The days below each other, each with its range of temperatures within that of all. */
export function WeatherDaily({ days, layout }: { days: readonly WeatherDay[]; layout: WeatherLayout }) {
  // One bar for each day in the same order, which is what makes `bars[index]!` hold.
  const bars = rangeBars(days);
  // The first day is called "Today" by its place, without looking at its date; the list has to
  // start with the present day.
  return days.map((day, index) => (
    <Day
      key={index}
      day={day}
      name={index === 0 ? 'Today' : formatWeekday(day.date)}
      bar={bars[index]!}
      layout={layout}
    />
  ));
}

/**
 * The columns have fixed widths, so a longer text such as "100%" may shrink to three quarters
 * instead of being cut off.
 */
const SHRINKS = { adjustsFontSizeToFit: true, minimumFontScale: 0.75 };

interface DayProps {
  day: WeatherDay;
  name: string;
  bar: RangeBar;
  layout: WeatherLayout;
}

function Day({ day: { code, precipProb, min, max }, name, bar, layout }: DayProps) {
  const styles = useStyles();
  const { grid } = chartInks(useTheme().scheme);
  const columns = dayColumns(layout);
  // Formatted once, so that the spoken and the drawn degrees can't differ.
  const [low, high] = [formatDegrees(min), formatDegrees(max)];
  // The row is spoken as one sentence, such as "Mon: Clear sky, low 15°, high 25°". A chance of 0
  // or none draws an empty text, whose column keeps its width so the rest stays aligned.
  return (
    <View
      {...saidAs(`${name}: ${conditionLabel(code)}, low ${low}, high ${high}${chanceWords(precipProb)}`)}
      style={columns.row}
    >
      <CardText style={[styles.name, columns.name]}>{name}</CardText>
      <WeatherGlyph code={code} size={columns.glyph.width} ink="foregroundSoft" />
      <CardText {...SHRINKS} style={[styles.chance, columns.chance]}>
        {precipProb ? `${precipProb}%` : ''}
      </CardText>
      <CardText {...SHRINKS} style={[styles.degrees, styles.low, columns.degrees]}>
        {low}
      </CardText>
      <View style={[columns.track, { backgroundColor: grid }]}>
        <View style={[styles.bar, { left: `${bar.start}%`, width: `${bar.width}%` }]} />
      </View>
      <CardText {...SHRINKS} style={[styles.degrees, styles.high, columns.degrees]}>
        {high}
      </CardText>
    </View>
  );
}

/**
 * The bar fills the track's height; its left edge and width are set in the row, in per cent of the
 * track. Digits of equal width keep the figures in line from day to day.
 */
const useStyles = createThemedStyles((colors) => ({
  // Arabic and Hebrew names as well.
  name: { ...typography.footnote, textAlign: 'left', color: colors.foreground },
  chance: { ...typography.caption, textAlign: 'right', fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
  degrees: { ...typography.footnote, textAlign: 'right', fontVariant: ['tabular-nums'] },
  low: { color: colors.foregroundMuted },
  high: { fontWeight: '500', color: colors.foreground },
  bar: { height: '100%', borderRadius: 2, backgroundColor: colors.primary },
}));
