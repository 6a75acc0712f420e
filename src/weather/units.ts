/*
 * The person's choice of units is kept in a local preference, turned into concrete units for the
 * weather and sent to the backend. A choice shows at once; if sending fails, it goes back to the
 * last one that was saved, unless a newer choice has replaced it. "auto" is resolved from the
 * phone's region at the point of use and again when sending.
 */
import { useConvex, type ConvexReactClient } from 'convex/react';

import { mutation } from '@/foundation/backend/reference';
import { createWish } from '@/foundation/backend/wishes';
import { createPref } from '@/foundation/prefs';
import { useStore } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';

import { regionUnits } from './region';

export const UNITS = ['auto', 'metric', 'imperial'] as const;
export type UnitChoice = (typeof UNITS)[number];

export const UNIT_NAMES: Readonly<Record<UnitChoice, string>> = {
  auto: 'Auto',
  metric: 'Metric',
  imperial: 'Imperial',
};

export interface WeatherUnits {
  temp: 'C' | 'F';
  wind: 'km/h' | 'mph';
}

const METRIC: WeatherUnits = { temp: 'C', wind: 'km/h' };
const IMPERIAL: WeatherUnits = { temp: 'F', wind: 'mph' };

/**
 * The last argument accepts a stored text only if it is one of `UNITS`.
 */
const unitsPref = createPref<UnitChoice>('units', 'auto', (text) => (UNITS as readonly string[]).includes(text));
/** The last choice that the backend took. */
let saved = unitsPref.get();

const setUnitsSystem = mutation<{ unitsSystem: UnitChoice }>('userContext:setUnitsSystem');

const NOT_SAVED = "Couldn't save your units";

const wishUnits = createWish<{ choice: UnitChoice }>({
  name: 'units',
  failed: NOT_SAVED,
  // The backend gets the region's system in place of "auto", and "auto" itself only where the
  // region is unknown. `saved` keeps the choice as made, so going back restores "auto" and not
  // "metric".
  async send(client, { choice }) {
    await client.mutation(setUnitsSystem, { unitsSystem: choice === 'auto' ? (regionUnits() ?? 'auto') : choice });
    saved = choice;
  },
  query: null,
});

export const useUnits = () => useStore(unitsPref);

/**
 * The region's units, read when "auto" is first resolved and then kept while the module lives.
 */
let here: ReturnType<typeof regionUnits> | undefined;

/**
 * An unknown region counts as metric. The result is one of two constant objects, so its identity
 * stays the same between renders.
 */
export function resolveWeatherUnits(choice: UnitChoice): WeatherUnits {
  if (choice === 'auto') here ??= regionUnits() ?? 'metric';
  return (choice === 'auto' ? here : choice) === 'imperial' ? IMPERIAL : METRIC;
}

export const weatherUnits = () => resolveWeatherUnits(unitsPref.get());
export const useWeatherUnits = () => resolveWeatherUnits(useUnits());

/** Applies a choice at once and tells the backend, so that replies use the same units. */
export function useChooseUnits(): (choice: UnitChoice) => void {
  const client = useConvex();
  // The promise can be dropped because `chooseUnits` catches a failed send itself.
  return (choice) => void chooseUnits(client, choice);
}

async function chooseUnits(client: ConvexReactClient, choice: UnitChoice) {
  if (choice === unitsPref.get()) return;
  unitsPref.set(choice);
  try {
    await wishUnits(client, { choice });
  } catch (error) {
    // An older failure must not undo a newer choice: after "metric" then "imperial", a failed
    // "metric" leaves "imperial" in place.
    if (unitsPref.get() === choice) unitsPref.set(saved);
    tellFailure(NOT_SAVED, error);
  }
}
