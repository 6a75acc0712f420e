/*
 * Reads a weather report for one place, with its current conditions and its hourly and daily
 * lists, from untyped fields. The report itself is returned even if little could be read, so
 * callers use hasForecast to learn whether there is enough. Hours and days are stricter: one that
 * lacks a core value is dropped, and a list with none left is absent.
 */
import { compact, flag, number, record, text } from '@/foundation/readers';

import { each, marked, oneOf } from './tolerant';

/**
 * The required fields are those toHour insists on; a missing chance of rain doesn't drop the hour.
 */
export interface WeatherHour {
  time: string;
  temp: number;
  code: number;
  precipProb?: number;
}

export interface WeatherDay {
  date: string;
  code: number;
  max: number;
  min: number;
  precipProb?: number;
  sunrise?: string;
  sunset?: string;
}

/**
 * Derived from the reader, so a field added there reaches hasForecast without a second
 * declaration.
 */
type WeatherReport = ReturnType<typeof readWeatherReport>;

/**
 * An unlisted unit becomes undefined; no default is put in its place.
 */
const tempUnit = oneOf('C', 'F');
const windUnit = oneOf('km/h', 'mph');

/** `code` is the weather service's number for the conditions. */
export const readWeatherReport = (raw: Readonly<Record<string, unknown>>) =>
  compact({
    place: text(raw.place),
    timezone: text(raw.timezone),
    approximate: marked(raw.approximate),
    latitude: number(raw.latitude),
    longitude: number(raw.longitude),
    temp: number(raw.temp),
    apparentTemp: number(raw.apparentTemp),
    humidity: number(raw.humidity),
    windSpeed: number(raw.windSpeed),
    code: number(raw.code),
    precipitation: number(raw.precipitation),
    tempUnit: tempUnit(raw.tempUnit),
    windUnit: windUnit(raw.windUnit),
    isDay: flag(raw.isDay),
    hourly: each(raw.hourly, toHour),
    daily: each(raw.daily, toDay),
  });

/**
 * Looks at the current temperature and conditions, not at the hourly or daily lists. The
 * comparison with undefined matters because 0 is a real temperature.
 */
export const hasForecast = ({ temp, code }: WeatherReport) => temp !== undefined && code !== undefined;

function toHour(raw: unknown): WeatherHour | undefined {
  const fields = record(raw) ?? {};
  const time = text(fields.time);
  const temp = number(fields.temp);
  const code = number(fields.code);
  // Testing for undefined keeps an hour at 0 degrees, which a plain truth test would drop.
  if (time === undefined || temp === undefined || code === undefined) return undefined;
  return compact({ time, temp, code, precipProb: number(fields.precipProb) });
}

/**
 * Needs the date, the conditions and both temperatures; the rain chance, sunrise and sunset may be
 * missing.
 */
function toDay(raw: unknown): WeatherDay | undefined {
  const fields = record(raw) ?? {};
  const date = text(fields.date);
  const code = number(fields.code);
  const max = number(fields.max);
  const min = number(fields.min);
  if (date === undefined || code === undefined || max === undefined || min === undefined) return undefined;
  const precipProb = number(fields.precipProb);
  return compact({ date, code, max, min, precipProb, sunrise: text(fields.sunrise), sunset: text(fields.sunset) });
}
