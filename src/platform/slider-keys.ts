import type { ViewProps } from 'react-native';

interface SliderSteps {
  /** The first step, 0 unless another is named, the one that it stands on, and the last one. */
  first?: number;
  at: number;
  last: number;
  /** Goes no further than to either end, however many steps it is told. */
  step: (by: number) => void;
}

/** What a slider of steps needs for the keys of a browser. Phones move it by accessibility actions. */
export const sliderKeys = (_: SliderSteps): ViewProps => ({});
