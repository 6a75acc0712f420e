/*
 * The card turns a weather phase into a forecast on each render and shows either its sections or
 * an outline of fixed height. When the forecast arrives, the body is put in place while the
 * outline lingers on top to fade away. Units, text size and nearness are read once in the card and
 * handed down, so the sections agree on them. The hourly and daily lists wait until the row has
 * first come near, with empty views of the same height in their place.
 */
import { useState } from 'react';
import { View } from 'react-native';

import { CardHeader, COVER_FADE_MS, COVER_LEAVE_MS } from '@/controls/card-header';
import { Fading } from '@/controls/fading';
import { Surface } from '@/controls/surface';
import { useLingering } from '@/controls/use-lingering';
import { usePictured } from '@/foundation/look/wallpaper';
import { ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { useRowNear } from '@/foundation/visibility';
import type { PhaseOf } from '@/message/phases';

import { CardText } from './card-text';
import { toForecast, type Forecast } from './forecast';
import { CARD_PADDING, useWeatherLayout, type WeatherLayout } from './layout';
import { useWeatherUnits, type WeatherUnits } from './units';
import { WeatherCurrent } from './weather-current';
import { WeatherDaily } from './weather-daily';
import { CLOUD_SUN } from './weather-glyph';
import { WeatherHourly } from './weather-hourly';
import { WeatherMaking } from './weather-making';
import { WeatherRule } from './weather-rule';

const COMING_IN = { duration: COVER_FADE_MS, easing: ease };

/** The weather of a place, and its outline while a reply still looks it up. */
export function WeatherCard({ phase }: { phase: PhaseOf<'weather'> }) {
  const styles = useStyles();
  const units = useWeatherUnits();
  const layout = useWeatherLayout();
  const isNear = useHasBeenNear();
  const isPictured = usePictured();
  const isReduced = useReducedMotion();
  const forecast = toForecast(phase, units);
  // Remains true for a while after the forecast has come, so that the cover can play its way out
  // before it is removed.
  const isCovered = useLingering(!forecast, COVER_LEAVE_MS);
  // Holds the value from the first render only. A card that starts with its forecast, as in an old
  // reply, shows it without fading in.
  const [wasThere] = useState(forecast !== null);
  const isStill = wasThere || isReduced;

  // While there is no forecast, an empty view of `layout.body` gives the body its height. The
  // cover is told to leave as soon as there is one.
  return (
    <Surface style={styles.card}>
      <CardHeader
        icon={CLOUD_SUN}
        title={forecast ? (phase.place ?? 'Weather') : 'Checking the weather…'}
        busy={!forecast}
      >
        {forecast && phase.approximate && (
          <Fading to={1} timing={COMING_IN} still={isStill}>
            <CardText style={styles.note}>Approximate</CardText>
          </Fading>
        )}
      </CardHeader>
      <View style={styles.body}>
        {forecast ? (
          // Without a wallpaper the cover hides it at first.
          <Fading to={1} timing={COMING_IN} still={isStill || !isPictured}>
            <WeatherBody forecast={forecast} units={units} layout={layout} near={isNear} />
          </Fading>
        ) : (
          <View style={{ height: layout.body }} />
        )}
        {isCovered && <WeatherMaking leaving={forecast !== null} layout={layout} />}
      </View>
    </Surface>
  );
}

/** Whether the card's row has ever been near the visible part of the transcript. */
function useHasBeenNear(): boolean {
  const isNear = useRowNear();
  // Starts from the current value, so a card that is near when it mounts draws its lists in the
  // first render.
  const [hasBeen, setHasBeen] = useState(isNear);
  // Setting state during render makes React render again at once, without an effect. The check of
  // `hasBeen` stops that from looping, and nothing sets it back to false, so lists once drawn are
  // not torn down on scrolling away.
  if (isNear && !hasBeen) setHasBeen(true);
  return hasBeen;
}

interface BodyProps {
  forecast: Forecast;
  units: WeatherUnits;
  layout: WeatherLayout;
  /** Far away, the long lists only keep their room. */
  near: boolean;
}

/**
 * The empty views must match the lists' heights, or the transcript would jump when they are drawn:
 * seven days at 28 keep 196. A single day is left out, as its high and low already stand in the
 * current weather.
 */
function WeatherBody({ forecast, units, layout, near }: BodyProps) {
  const { hourly, daily } = forecast;
  return (
    <>
      <WeatherCurrent forecast={forecast} units={units} layout={layout} />
      {hourly.length > 0 && (
        <>
          <WeatherRule />
          {near ? <WeatherHourly hours={hourly} layout={layout} /> : <View style={{ height: layout.hourly }} />}
        </>
      )}
      {daily.length > 1 && (
        <>
          <WeatherRule />
          {near ? (
            <WeatherDaily days={daily} layout={layout} />
          ) : (
            <View style={{ height: daily.length * layout.day }} />
          )}
        </>
      )}
    </>
  );
}

const useStyles = createThemedStyles((colors) => ({
  card: { width: '100%', maxWidth: 448 },
  body: { padding: CARD_PADDING },
  note: { marginRight: 8, fontSize: 12.5, lineHeight: 18, color: colors.foregroundMuted },
}));
