import type { HostInstance } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';

import type { FlightPlan } from './flight-plan';
import type { FlightOrigin } from './flights';

/** The views of a flying row that have a place of their own in the composer. */
export interface FlightParts {
  words: HostInstance | null;
  tiles: Map<number, HostInstance>;
}

export interface FlightRequest {
  /** The send's local id. */
  key: string;
  origin: FlightOrigin;
  row: HostInstance | null;
  parts: FlightParts;
  /** Runs from 0 to 1 with the flight. */
  progress: SharedValue<number>;
  /** Told how the row flies, or null when it doesn't. */
  land(plan: FlightPlan | null): void;
}
