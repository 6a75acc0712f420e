/*
 * Turns path data on a 24 by 24 grid into weather pictures, each a component that takes a size and
 * one colour. Outlines shared by several pictures are plain strings, joined end to end into a
 * single filled path, while rays, drops and flakes form a second, stroked path.
 */
import Svg, { Path } from 'react-native-svg';

/**
 * Stands without anything below it, so its base lies at 19.2, against 14.6 for HIGH_CLOUD and 21.5
 * for LOW_CLOUD.
 */
const CLOUD = 'M6.4 19.2A4.75 4.75 0 0 1 6.3 9.7A5.95 5.95 0 0 1 17.8 10.4A4.4 4.4 0 1 1 18.1 19.2Z';
/** With room below. */
const HIGH_CLOUD = 'M6.8 14.6A4.3 4.3 0 0 1 6.8 6A5.4 5.4 0 0 1 17.2 6.6A4 4 0 1 1 17.5 14.6Z';
/** With room for what shines behind it, cut so that a gap remains. */
const LOW_CLOUD = 'M4.9 21.5A3.95 3.95 0 0 1 4.9 13.6A4.95 4.95 0 0 1 14.5 14.1A3.7 3.7 0 1 1 14.7 21.5Z';
/**
 * The arcs of 6.2 and 4.94 follow those of 4.95 and 3.7 in LOW_CLOUD, about 1.25 further out. That
 * difference is the gap, so a change to the cloud needs one here and in MOON_BEHIND.
 */
const SUN_BEHIND = 'M12.4 9.57A3.7 3.7 0 1 1 16.66 13.26A4.94 4.94 0 0 0 15.41 12.92A6.2 6.2 0 0 0 12.4 9.57Z';
const MOON_BEHIND =
  'M15.25 3.61A5.3 5.3 0 0 0 10.3 8.95A6.2 6.2 0 0 1 15.41 12.92A4.94 4.94 0 0 1 17.62 13.8A5.3 5.3 0 0 0 20.85 9.61A4.2 4.2 0 0 1 15.25 3.61Z';
/**
 * Begins at 16.3, which leaves 1.7 free under HIGH_CLOUD.
 */
const BOLT = 'M13.1 16.3L9 20.3H11.7L10.5 23.7L15 19.2H12.2Z';

/** A glyph for phones without the system's symbols: filled shapes, and lines with round ends. Dots are short lines. */
const drawing = (shapes: string, lines?: string, width?: number) =>
  function WeatherDrawing({ size = 24, color }: { size?: number; color?: string }) {
    // Stroke widths count in units of the grid and grow with the size: 1.9 becomes 3.8 at size 48.
    return (
      <Svg width={size} height={size} viewBox="0 0 24 24">
        <Path d={shapes} fill={color} />
        {lines && <Path d={lines} fill="none" stroke={color} strokeWidth={width} strokeLinecap="round" />}
      </Svg>
    );
  };

export const DRAWINGS = {
  sun: drawing(
    'M12 7.2a4.8 4.8 0 1 1 0 9.6a4.8 4.8 0 1 1 0-9.6Z',
    'M12 4.6v-2M17.2 6.8l1.4-1.4M19.4 12h2M17.2 17.2l1.4 1.4M12 19.4v2M6.8 17.2l-1.4 1.4M4.6 12h-2M6.8 6.8l-1.4-1.4',
    1.9,
  ),
  moon: drawing('M11.1 4A8.4 8.4 0 1 0 19.9 13.7A6.7 6.7 0 0 1 11.1 4Z'),
  cloud: drawing(CLOUD),
  cloudSun: drawing(
    LOW_CLOUD + SUN_BEHIND,
    'M16.1 3.8v-1.2M20.2 5.5l.85-.85M21.9 9.6h1.2M20.2 13.7l.85 .85M12 5.5l-.85-.85',
    1.6,
  ),
  cloudMoon: drawing(LOW_CLOUD + MOON_BEHIND),
  fog: drawing(HIGH_CLOUD, 'M4.6 18h14.8M7.6 21.6h8.8', 1.7),
  drizzle: drawing(
    HIGH_CLOUD,
    'M7.9 17.7l-.35 1.2M12.5 17.7l-.35 1.2M17.1 17.7l-.35 1.2M9.4 21.1l-.35 1.2M14 21.1l-.35 1.2',
    1.7,
  ),
  rain: drawing(HIGH_CLOUD, 'M8.3 17.8l-1.1 3.8M12.9 17.8l-1.1 3.8M17.5 17.8l-1.1 3.8', 1.8),
  heavyRain: drawing(HIGH_CLOUD, 'M7 17.6l-1.4 4.6M10.9 17.6l-1.4 4.6M14.8 17.6l-1.4 4.6M18.7 17.6l-1.4 4.6', 1.7),
  sleet: drawing(HIGH_CLOUD, 'M8.3 17.8l-1.1 3.8M17.5 17.8l-1.1 3.8M12.7 18.2h.01M11.9 22h.01', 1.9),
  snow: drawing(HIGH_CLOUD, 'M7.4 18.2h.01M12.2 18.2h.01M17 18.2h.01M9.8 21.9h.01M14.6 21.9h.01', 2.2),
  thunder: drawing(HIGH_CLOUD + BOLT),
  thunderstorm: drawing(HIGH_CLOUD + BOLT, 'M6.8 17.8l-1.1 3.8M18.9 17.8l-1.1 3.8', 1.7),
};
