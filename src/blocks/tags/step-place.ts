import { createContext } from 'react';

interface StepPlace {
  place: number;
  /** Nothing follows that a line could lead to. */
  isLast: boolean;
}

export const StepPlaceContext = createContext<StepPlace>({ place: 1, isLast: true });
