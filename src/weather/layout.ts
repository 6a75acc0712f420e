import { useWindowDimensions } from 'react-native';

import { useShellFrame } from '@/app-state/shell-geometry';
import { clamp } from '@/foundation/clamp';

/** The most by which the phone's text size enlarges the card's texts. */
export const TEXT_CAP = 1.15;
/** Above and below the line between two sections. */
export const RULE_SPACE = 12;
export const CARD_PADDING = 12;
/** For as many days a card that is being made keeps room. */
export const DAYS = 7;

const NARROW_BELOW = 360;
const RULES = 2 * (2 * RULE_SPACE + 1);

/** Sizes that follow the text's. Heights are fixed, so that a card far away can keep room for what it does not draw. */
export interface WeatherLayout {
  scale: number;
  /** Heights of the sections, and of one day. */
  current: number;
  hourly: number;
  day: number;
  /** The height of a card that is being made. */
  body: number;
  /** Widths. */
  hourColumn: number;
  dayName: number;
  dayChance: number;
  dayDegrees: number;
  dayGap: number;
}

export function weatherLayout(fontScale: number, isNarrow: boolean): WeatherLayout {
  const scale = clamp(fontScale, 1, TEXT_CAP);
  const scaled = (length: number) => Math.round(length * scale);
  const [current, hourly, day] = [scaled(56), scaled(80), scaled(28)];
  return {
    scale,
    current,
    hourly,
    day,
    body: current + hourly + DAYS * day + RULES,
    hourColumn: scaled(50),
    dayName: scaled(44),
    dayChance: scaled(32),
    dayDegrees: scaled(32),
    dayGap: isNarrow ? 8 : 12,
  };
}

export const useWeatherLayout = () =>
  weatherLayout(useWindowDimensions().fontScale, useShellFrame().column < NARROW_BELOW);

/** The columns that the days share with their outline. */
export const dayColumns = ({ day, dayGap, dayName, dayChance, dayDegrees }: WeatherLayout) => ({
  row: { height: day, flexDirection: 'row', alignItems: 'center', gap: dayGap } as const,
  name: { width: dayName },
  glyph: { width: 18 },
  chance: { width: dayChance },
  degrees: { width: dayDegrees },
  track: { flex: 1, height: 4, borderRadius: 2 },
});
