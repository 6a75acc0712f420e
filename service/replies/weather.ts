/*
 * Makes up a forecast for three places from a few fixed numbers each. The clock is the only thing
 * that changes: forecast reads it, shifts it to the place's zone and derives the hours and days
 * from there. All values come from formulas without chance, so the same moment gives the same
 * weather.
 */
import type { Reply, Step } from '../chat/reply';

const HOUR = 3600_000;
const DAY = 24 * HOUR;

/**
 * Temperatures are in °C and the wind in km/h, as forecast labels them.
 */
type Place = {
  place: string;
  approximate?: true;
  /** Hours ahead of UTC. */
  zone: number;
  low: number;
  high: number;
  /** In hours from midnight, past 24 where the sun sets after it. */
  sunrise: number;
  sunset: number;
  /** The numbers of the conditions, hour by hour and day by day. */
  codes: number[];
  /** Of rain or snow, in per cent. */
  chance: number;
  humidity: number;
  windSpeed: number;
};

/**
 * Prints the UTC fields of a time that already has its zone added, so they read as local time. The
 * cut after 16 characters drops the seconds and the Z, which would be wrong for a shifted time.
 */
const localTime = (ms: number) => new Date(ms).toISOString().slice(0, 16);

/** The weather of a place from this hour on: coldest before dawn, warmest in the afternoon, and a little warmer each day. */
function forecast({ place, approximate, zone, low, high, sunrise, sunset, codes, chance, humidity, windSpeed }: Place) {
  // From here on all times are shifted by the zone, so rounding down to a day gives the local
  // midnight. Do not mix them with real timestamps.
  const now = Date.now() + zone * HOUR;
  const today = Math.floor(now / DAY) * DAY;
  const thisHour = Math.floor(now / HOUR) * HOUR;
  // A cosine with its lowest point at 4:00 and its highest at 16:00. For Lisbon, with 15 and 25,
  // that gives 15 at 4:00, 20 at 10:00, 25 at 16:00 and 17.5 at midnight.
  const tempAt = (time: number) => low + ((high - low) * (1 - Math.cos((((time % DAY) / HOUR - 4) / 12) * Math.PI))) / 2;
  // Starts over at the end of the list; an empty list gives 0 through the ??. The days ask for
  // every third code, so that they differ from the first hours.
  const codeAt = (index: number) => codes[index % codes.length] ?? 0;
  // Falls in steps of an eighth to half the chance, then starts again: 90 gives 90, 79, 68, 56, 45
  // and 90.
  const chanceAt = (index: number) => Math.round(chance * (1 - (index % 5) / 8));
  return {
    place,
    approximate,
    tempUnit: 'C',
    windUnit: 'km/h',
    temp: tempAt(now),
    apparentTemp: tempAt(now) - windSpeed / 8,
    humidity,
    windSpeed,
    code: codeAt(0),
    isDay: now >= today + sunrise * HOUR && now < today + sunset * HOUR,
    hourly: Array.from({ length: 24 }, (_, index) => {
      // Counts from the start of the current hour and runs on past midnight.
      const time = thisHour + index * HOUR;
      return { time: localTime(time), temp: tempAt(time), code: codeAt(index), precipProb: chanceAt(index) };
    }),
    daily: Array.from({ length: 7 }, (_, index) => {
      // Sunrise and sunset are added to this midnight: 6.4 becomes 06:24, and a sunset at 24.05
      // becomes 00:03 on the next date.
      const midnight = today + index * DAY;
      return {
        date: localTime(midnight).slice(0, 10),
        code: codeAt(3 * index),
        min: low + ((index * 3) % 5) / 2,
        max: high + ((index * 4) % 7) / 2,
        precipProb: chanceAt(index),
        sunrise: localTime(midnight + sunrise * HOUR),
        sunset: localTime(midnight + sunset * HOUR),
      };
    }),
  };
}

/**
 * done is a function, so the clock is read when it is called and not when the module loads.
 */
const lookUp = (place: Place, takes: number): Step => ({ step: { kind: 'weather' }, takes, done: () => forecast(place) });

const LISBON: Place = { place: 'Lisbon, Portugal', zone: 1, low: 15, high: 25, sunrise: 6.4, sunset: 20.7, codes: [1, 0, 0, 1, 2, 2, 3, 1], chance: 0, humidity: 52, windSpeed: 14 };
const BERGEN: Place = { place: 'Bergen, Norway', approximate: true, zone: 2, low: 5, high: 9, sunrise: 8.3, sunset: 18, codes: [63, 65, 61, 80, 95, 82, 51, 3], chance: 90, humidity: 93, windSpeed: 31 };
const REYKJAVIK: Place = { place: 'Reykjavík, Iceland, in June', zone: 0, low: 8, high: 13, sunrise: 2.9, sunset: 24.05, codes: [2, 1, 0, 0, 1, 2], chance: 10, humidity: 71, windSpeed: 18 };

export const weather: Reply = {
  about: 'The weather of three places',
  title: 'Where the sun is out',
  thought: 'Three places, then. I’ll look each of them up.',
  parts: [
    'Let me look.\n\n',
    lookUp(LISBON, 2000),
    'Lisbon has the kind of day that people move there for. Bergen, on the other hand, is being Bergen:\n\n',
    lookUp(BERGEN, 1500),
    'And in Reykjavík the sun has no wish to go to bed at all:\n\n',
    lookUp(REYKJAVIK, 1500),
    'Take sunglasses to two of them.',
  ],
};
