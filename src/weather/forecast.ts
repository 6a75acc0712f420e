import type { PhaseOf } from '@/message/phases';
import type { WeatherDay, WeatherHour } from '@/message/readers/weather';

import type { WeatherUnits } from './units';

export interface ForecastHour extends WeatherHour {
  isDay: boolean;
}

/** The weather of a place in the person's units. */
export interface Forecast {
  /** The weather service's number for the conditions now. */
  code: number;
  isDay: boolean;
  temp: number;
  apparentTemp?: number;
  humidity?: number;
  windSpeed?: number;
  /** Of the first day. */
  high?: number;
  low?: number;
  hourly: readonly ForecastHour[];
  daily: readonly WeatherDay[];
}

const MPH_PER_KMH = 0.621371;

export function convertTemp(value: number, from: WeatherUnits['temp'], to: WeatherUnits['temp']): number {
  if (from === to) return value;
  return from === 'C' ? (value * 9) / 5 + 32 : ((value - 32) * 5) / 9;
}

export function convertWind(value: number, from: WeatherUnits['wind'], to: WeatherUnits['wind']): number {
  if (from === to) return value;
  return from === 'km/h' ? value * MPH_PER_KMH : value / MPH_PER_KMH;
}

/** Null until the weather is known. */
export function toForecast(phase: PhaseOf<'weather'>, units: WeatherUnits): Forecast | null {
  const { temp, code, apparentTemp, humidity, windSpeed, tempUnit = 'C', windUnit = 'km/h', isDay = true } = phase;
  if (temp === undefined || code === undefined) return null;

  const toTemp = (value: number) => convertTemp(value, tempUnit, units.temp);
  const daily = phase.daily?.map((day) => ({ ...day, max: toTemp(day.max), min: toTemp(day.min) })) ?? [];
  return {
    code,
    isDay,
    temp: toTemp(temp),
    apparentTemp: apparentTemp === undefined ? undefined : toTemp(apparentTemp),
    humidity,
    windSpeed: windSpeed === undefined ? undefined : convertWind(windSpeed, windUnit, units.wind),
    high: daily[0]?.max,
    low: daily[0]?.min,
    hourly:
      phase.hourly?.map((hour) => ({ ...hour, temp: toTemp(hour.temp), isDay: isDaylight(hour.time, daily, isDay) })) ??
      [],
    daily,
  };
}

const HALF_AN_HOUR = 30;

/** Whether the sun is up in the middle of an hour; `otherwise` where the forecast does not tell. */
export function isDaylight(time: string, days: readonly WeatherDay[], otherwise: boolean): boolean {
  const middle = minutesOf(time) + HALF_AN_HOUR;
  const day = days.find(({ date }) => date === time.slice(0, 10));
  if (!day?.sunrise || !day.sunset || Number.isNaN(middle)) return otherwise;
  // In the far north the sun sets after midnight, so the day before counts as well.
  return days.some(
    ({ sunrise, sunset }) => sunrise && sunset && middle >= minutesOf(sunrise) && middle < minutesOf(sunset),
  );
}

/** The minutes from a fixed midnight to a local time such as "2026-06-21T23:30". */
const minutesOf = (time: string) =>
  Date.parse(time.slice(0, 10)) / 60_000 + Number(time.slice(11, 13)) * 60 + Number(time.slice(14, 16));
