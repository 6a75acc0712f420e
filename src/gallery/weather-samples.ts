/*
 * Builds full weather phases from short descriptions, for drawing each kind of sky. `sample` takes
 * the present values as they are and works out 24 hours and one entry per day from a few codes and
 * temperature ranges. Nothing is random and the clock isn't read, so a sample comes out the same
 * each time. Local times are handled as if they were UTC throughout, which keeps the device's time
 * zone out of them.
 */
import type { PhaseOf } from '@/message/phases';

type Weather = PhaseOf<'weather'>;

/**
 * Takes the fields of the phase apart from those that `sample` fills in itself.
 */
interface Sample extends Omit<Weather, 'kind' | 'hourly' | 'daily'> {
  /** Of the first hour, as a local time. */
  from: string;
  /** By hours from the first, and by days. */
  codes: readonly number[];
  /** The lowest and highest temperature of each day. */
  ranges: readonly (readonly [min: number, max: number])[];
  sunrise: string;
  /** Past 24 hours for one that is after midnight. */
  sunset: string;
  /**
   * Percent, for the first wet hour of each five; 0 if left out.
   */
  chance?: number;
}

const HOUR = 3_600_000;
/**
 * Cuts the ISO text to minutes and so drops the "Z": "2026-05-14T13:00" is a local time again.
 */
const at = (ms: number) => new Date(ms).toISOString().slice(0, 16);

/** A day that is coldest before dawn and warmest in the afternoon. */
const warmthAt = (hour: number) => (1 - Math.cos(((hour - 4) / 12) * Math.PI)) / 2;

/**
 * The named fields are only material for the lists; whatever remains in `now`, such as place and
 * temperature, goes into the result unchanged.
 */
function sample({ from, codes, ranges, sunrise, sunset, chance = 0, ...now }: Sample): Weather {
  const start = Date.parse(`${from}Z`);
  // A date without a time is parsed as UTC, so this is on the same footing as `start`, which gets
  // its "Z" by hand.
  const midnight = Date.parse(from.slice(0, 10));
  const clock = (text: string, day: number) => {
    const [hours = 0, minutes = 0] = text.split(':').map(Number);
    // Hours past 24 run over into the next date. "24:03" on day 0 of 2026-06-21 gives
    // "2026-06-22T00:03".
    return at(midnight + (day * 24 + hours + minutes / 60) * HOUR);
  };
  // The codes repeat when they run out. Hours take them one by one and days every second one, so
  // with ten codes day 1 gets the third and day 5 the first again.
  const codeAt = (index: number) => codes[index % codes.length] ?? 0;
  // Wet codes, those above 50, climb in steps of 7 and start over after five: a chance of 68 gives
  // 68, 75, 82, 89, 96. Others get 4 at every third index and 0 between.
  const precipProb = (index: number) =>
    codeAt(index) > 50 ? Math.min(100, chance + 7 * (index % 5)) : index % 3 ? 0 : 4;
  return {
    kind: 'weather',
    ...now,
    hourly: Array.from({ length: 24 }, (_, index) => {
      const time = at(start + index * HOUR);
      // 24 hours touch two dates at most, so the first two ranges are enough. From 13:00, the
      // first eleven hours use day 0 and the rest day 1.
      const [low, high] = ranges[time.slice(0, 10) === from.slice(0, 10) ? 0 : 1] ?? [0, 0];
      // The curve is 0 at 4:00, a half at 10:00 and 1 at 16:00. With a range of 15 to 25 that is
      // 15, 20 and 25 degrees. The present temperature is given apart from this and need not match
      // the first hour.
      const temp = low + (high - low) * warmthAt(Number(time.slice(11, 13)));
      return { time, temp, code: codeAt(index), precipProb: precipProb(index) };
    }),
    daily: ranges.map(([min, max], index) => ({
      date: clock('0:00', index).slice(0, 10),
      code: codeAt(index * 2),
      min,
      max,
      precipProb: precipProb(index * 2),
      sunrise: clock(sunrise, index),
      sunset: clock(sunset, index),
    })),
  };
}

/** Weather of many kinds, in Celsius and kilometres an hour. */
export const WEATHERS: Readonly<Record<string, Weather>> = {
  day: sample({
    place: 'Lisbon, Portugal',
    from: '2026-05-14T13:00',
    temp: 24.4,
    apparentTemp: 25.1,
    humidity: 52,
    windSpeed: 14,
    code: 1,
    isDay: true,
    codes: [1, 0, 0, 1, 2, 2, 1, 0, 0, 0, 2, 3],
    ranges: [
      [15, 25],
      [16, 27],
      [17, 29],
      [16, 24],
      [14, 21],
      [13, 22],
      [15, 26],
    ],
    sunrise: '6:25',
    sunset: '20:42',
  }),
  night: sample({
    place: 'Marrakesh, Morocco',
    approximate: true,
    from: '2026-09-03T22:00',
    temp: 26.2,
    apparentTemp: 24.8,
    humidity: 31,
    windSpeed: 6,
    code: 0,
    isDay: false,
    codes: [0, 0, 2, 2, 0, 0, 1],
    ranges: [
      [21, 38],
      [22, 39],
      [23, 41],
      [22, 37],
      [20, 34],
    ],
    sunrise: '7:02',
    sunset: '19:46',
  }),
  rain: sample({
    place: 'Bergen, Norway',
    from: '2026-10-20T09:00',
    temp: 8.6,
    apparentTemp: 5.2,
    humidity: 93,
    windSpeed: 31,
    code: 63,
    isDay: true,
    codes: [63, 65, 65, 61, 80, 95, 96, 82, 51, 3],
    ranges: [
      [6, 9],
      [5, 8],
      [7, 11],
      [6, 10],
      [4, 7],
      [3, 8],
      [5, 9],
    ],
    sunrise: '8:22',
    sunset: '18:04',
    chance: 68,
  }),
  snow: sample({
    place: 'Sapporo, Japan',
    from: '2026-01-18T17:00',
    temp: -6.5,
    apparentTemp: -13,
    humidity: 78,
    windSpeed: 22,
    code: 75,
    isDay: false,
    codes: [75, 73, 71, 85, 66, 56, 77],
    ranges: [
      [-11, -4],
      [-13, -5],
      [-9, -2],
      [-7, 0],
      [-6, 1],
      [-10, -3],
      [-12, -6],
    ],
    sunrise: '7:03',
    sunset: '16:26',
    chance: 60,
  }),
  fog: sample({
    place: 'San Francisco, California, United States of America',
    from: '2026-07-08T06:00',
    temp: 12.3,
    humidity: 97,
    windSpeed: 9,
    code: 45,
    isDay: true,
    codes: [45, 45, 48, 45, 3, 2, 2, 1],
    ranges: [
      [11, 18],
      [11, 17],
      [12, 19],
    ],
    sunrise: '5:54',
    sunset: '20:34',
  }),
  'far north in June': sample({
    place: 'Reykjavík, Iceland',
    from: '2026-06-21T20:00',
    temp: 11.4,
    apparentTemp: 9.9,
    humidity: 71,
    windSpeed: 18,
    code: 2,
    isDay: true,
    codes: [2, 1, 0, 0, 0, 1, 2, 2],
    ranges: [
      [8, 13],
      [8, 14],
      [9, 14],
      [7, 12],
      [7, 11],
      [8, 12],
      [9, 15],
    ],
    sunrise: '2:55',
    sunset: '24:03',
  }),
};

/** A place far out at sea: one day, and no hours. */
export const LITTLE_WEATHER: Weather = {
  kind: 'weather',
  temp: 21,
  code: 4,
  daily: [{ date: '2026-03-01', code: 4, min: 20, max: 22 }],
};
