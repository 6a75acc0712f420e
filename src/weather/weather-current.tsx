/*
 * This draws the top section of the card: glyph, temperature and condition on one side, the lesser
 * figures on the other. The values come already converted in the forecast, and `units` supplies
 * just the letters beside them, so both must stem from the same choice. Figures that the forecast
 * lacks are left out one by one, while the section keeps its fixed height.
 */
import IconDropletFilled from '@tabler/icons-react-native/IconDropletFilled';
import IconWind from '@tabler/icons-react-native/IconWind';
import { View } from 'react-native';

import { Icon, type IconPair } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { saidAs } from '@/platform/said-as';

import { CardText } from './card-text';
import type { Forecast } from './forecast';
import type { WeatherLayout } from './layout';
import type { WeatherUnits } from './units';
import { WeatherGlyph } from './weather-glyph';
import { conditionLabel, formatDegrees, whole } from './weather-words';

/**
 * A symbol name together with a Tabler icon to fall back on.
 */
const HUMIDITY = { sf: 'humidity.fill', fallback: IconDropletFilled } as const;
const WIND = { sf: 'wind', fallback: IconWind } as const;

interface Props {
  forecast: Forecast;
  units: WeatherUnits;
  layout: WeatherLayout;
}

/** The weather at this moment. */
export function WeatherCurrent({ forecast, units, layout }: Props) {
  const styles = useStyles();
  // The optional figures are compared with undefined below, not tested for truth, so that 0° or a
  // wind of 0 still shows.
  const { code, isDay, temp, apparentTemp, humidity, windSpeed, high, low } = forecast;
  // The height comes from the layout and not from the content, because the card's outline counts
  // on it. A long temperature shrinks to no less than 0.6 of its size, from 32 to 19.2, before it
  // is cut off.
  return (
    <View style={[styles.row, { height: layout.current }]}>
      <View style={styles.now}>
        <WeatherGlyph code={code} isDay={isDay} size={40} ink="foreground" />
        <View style={styles.words}>
          <View style={styles.reading}>
            <CardText adjustsFontSizeToFit minimumFontScale={0.6} style={styles.temp}>
              {whole(temp)}
            </CardText>
            <CardText style={styles.unit}>°{units.temp}</CardText>
          </View>
          <CardText style={styles.condition}>{conditionLabel(code)}</CardText>
        </View>
      </View>
      <View style={styles.figures}>
        {(high !== undefined || low !== undefined) && (
          <View style={styles.line}>
            {high !== undefined && <Figure label="High" value={formatDegrees(high)} />}
            {low !== undefined && <Figure label="Low" value={formatDegrees(low)} />}
          </View>
        )}
        {apparentTemp !== undefined && <Figure label="Feels like" value={formatDegrees(apparentTemp)} />}
        <View style={styles.line}>
          {humidity !== undefined && (
            <Reading name="Humidity" icon={HUMIDITY} value={`${whole(humidity)}%`} scale={layout.scale} />
          )}
          {windSpeed !== undefined && (
            <Reading name="Wind" icon={WIND} value={`${whole(windSpeed)} ${units.wind}`} scale={layout.scale} />
          )}
        </View>
      </View>
    </View>
  );
}

/**
 * The value is nested in the label's text, so the two form one line and are cut off together. It
 * inherits the small size and changes just weight and colour.
 */
function Figure({ label, value }: { label: string; value: string }) {
  const styles = useStyles();
  return (
    <CardText style={styles.small}>
      {label} <CardText style={styles.value}>{value}</CardText>
    </CardText>
  );
}

/**
 * On screen the icon stands for the name, so the name is put into the spoken label: "61%" is read
 * as "Humidity 61%". The icon follows the text's scale: 14 becomes 16 at 1.15.
 */
function Reading({ name, icon, value, scale }: { name: string; icon: IconPair; value: string; scale: number }) {
  const styles = useStyles();
  return (
    <View {...saidAs(`${name} ${value}`)} style={styles.measure}>
      <Icon {...icon} size={Math.round(14 * scale)} ink="foregroundMuted" />
      <CardText style={styles.small}>{value}</CardText>
    </View>
  );
}

/**
 * React Native does not shrink views by default, so `flexShrink` on the left side makes that side
 * give way while the figures keep their width. Three lines of figures at 18 take 54, which fits
 * the row's 56; at the largest scale, 62.1 fits 64. Changing a line height here means checking
 * that sum again.
 */
const useStyles = createThemedStyles((colors) => ({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  now: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flexShrink: 1 },
  reading: { flexDirection: 'row' },
  temp: {
    flexShrink: 1,
    fontSize: 32,
    lineHeight: 36,
    fontWeight: '600',
    letterSpacing: -0.8,
    fontVariant: ['tabular-nums'],
    color: colors.foreground,
  },
  unit: { marginTop: 4, marginLeft: 2, fontSize: 15, lineHeight: 20, fontWeight: '500', color: colors.foregroundMuted },
  condition: { ...typography.footnote, color: colors.foregroundSoft },
  figures: { alignItems: 'flex-end' },
  line: { flexDirection: 'row', gap: 10 },
  small: { fontSize: 12.5, lineHeight: 18, fontVariant: ['tabular-nums'], color: colors.foregroundMuted },
  value: { fontWeight: '500', color: colors.foreground },
  measure: { flexDirection: 'row', alignItems: 'center', gap: 4 },
}));
