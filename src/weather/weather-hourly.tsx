/*
 * Shows the forecast hours as columns that scroll sideways, each with its time, picture, chance of
 * rain or snow and temperature. The strip reaches past the card's padding to both edges, where
 * gradients in the surface colour cover it unless the theme is pictured. Sizes come from the
 * layout that is handed down to each column.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { View } from 'react-native';

import { withAlpha } from '@/foundation/theme/palettes';
import { createThemedStyles, useColors, useTheme } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { SideScroll } from '@/controls/side-scroll';
import { saidAs } from '@/platform/said-as';

import { CardText } from './card-text';
import type { ForecastHour } from './forecast';
import { CARD_PADDING, type WeatherLayout } from './layout';
import { WeatherGlyph } from './weather-glyph';
import { chanceWords, conditionLabel, formatDegrees, formatHour } from './weather-words';

/** The last hours can be scrolled out from under the fade. */
const END_FADE = 40;

/** The hours side by side, from edge to edge of the card. */
export function WeatherHourly({ hours, layout }: { hours: readonly ForecastHour[]; layout: WeatherLayout }) {
  // The first hour is called Now whatever its time says, so the list has to begin with the current
  // hour.
  const styles = useStyles();
  const { pictured } = useTheme();
  return (
    <View style={[styles.strip, { height: layout.hourly }]}>
      <SideScroll style={styles.hours}>
        {hours.map((hour, index) => (
          <Hour key={index} hour={hour} name={index === 0 ? 'Now' : formatHour(hour.time)} layout={layout} />
        ))}
      </SideScroll>
      {!pictured && <EdgeFades />}
    </View>
  );
}

/**
 * With both heights at 0.5 the gradient runs level from left to right, and the order of the
 * colours decides which side is covered.
 */
const START = { x: 0, y: 0.5 };
const END = { x: 1, y: 0.5 };

/** Lets the hours fade out towards the card's edges. Over a wallpaper there is no colour that they could fade into. */
function EdgeFades() {
  const styles = useStyles();
  const { surface } = useColors();
  // The surface colour itself without opacity. A plain transparent is a clear black, which can
  // leave a grey tinge halfway.
  const clear = withAlpha(surface, 0);
  return (
    <>
      <LinearGradient colors={[surface, clear]} start={START} end={END} style={[styles.fade, styles.startFade]} />
      <LinearGradient colors={[clear, surface]} start={START} end={END} style={[styles.fade, styles.endFade]} />
    </>
  );
}

function Hour({ hour, name, layout }: { hour: ForecastHour; name: string; layout: WeatherLayout }) {
  const styles = useStyles();
  // A chance of zero or none leaves its line blank and is left out of the spoken words. A rainy
  // hour is described as "1 PM: 21°, Rain, 40% chance of rain or snow".
  const { code, isDay, precipProb, temp } = hour;
  return (
    <View
      {...saidAs(`${name}: ${formatDegrees(temp)}, ${conditionLabel(code)}${chanceWords(precipProb)}`)}
      style={{ width: layout.hourColumn }}
    >
      <CardText style={styles.time}>{name}</CardText>
      <View style={styles.glyph}>
        <WeatherGlyph code={code} isDay={isDay} size={Math.round(20 * layout.scale)} ink="foregroundSoft" />
      </View>
      <CardText style={styles.chance}>{precipProb ? `${precipProb}%` : ''}</CardText>
      <CardText style={styles.temp}>{formatDegrees(temp)}</CardText>
    </View>
  );
}

/**
 * The negative margin of the strip undoes the card's padding, and the left padding of the hours
 * puts the first column back in line with the card's other content. The minimum height of the
 * chance holds its line open when it is blank, so that the temperatures stay level.
 */
const useStyles = createThemedStyles((colors) => ({
  strip: { marginHorizontal: -CARD_PADDING },
  hours: { paddingLeft: CARD_PADDING, paddingRight: END_FADE },
  fade: { position: 'absolute', top: 0, bottom: 0, pointerEvents: 'none' },
  startFade: { left: 0, width: CARD_PADDING },
  endFade: { right: 0, width: END_FADE },
  time: { fontSize: 11.5, lineHeight: 16, color: colors.foregroundMuted },
  glyph: { marginTop: 6, alignItems: 'flex-start' },
  chance: {
    marginTop: 4,
    minHeight: 14,
    fontSize: 11,
    lineHeight: 14,
    fontVariant: ['tabular-nums'],
    color: colors.foregroundMuted,
  },
  temp: {
    ...typography.footnote,
    marginTop: 2,
    fontWeight: '500',
    fontVariant: ['tabular-nums'],
    color: colors.foreground,
  },
}));
