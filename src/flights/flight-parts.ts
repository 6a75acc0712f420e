import { createContext } from 'react';
import type { HostInstance } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import type { FlightPlan } from './flight-plan';
import type { FlightParts } from './flight-request';

interface FlyingParts {
  /** Runs from 0 to 1 with the flight. */
  progress: SharedValue<number>;
  /** The plan for the UI thread, as long as the row stands. */
  shift: SharedValue<FlightPlan | null>;
  /** The plan until the row has landed. */
  plan: FlightPlan | null;
  registerWords: (view: HostInstance | null) => void;
  registerTile: (index: number, view: HostInstance | null) => void;
}

/** Given by a flying row to what flies in it. */
export const FlightPartsContext = createContext<FlyingParts | null>(null);

/** Collects the views that the launcher has to measure. */
export function createFlightParts() {
  const parts: FlightParts = { words: null, tiles: new Map() };
  return {
    parts,
    registerWords(view: HostInstance | null) {
      if (!view) parts.words = null;
      else parts.words ??= view;
    },
    registerTile(index: number, view: HostInstance | null) {
      if (view) parts.tiles.set(index, view);
      else parts.tiles.delete(index);
    },
  };
}
