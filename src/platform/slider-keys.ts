import type { ViewProps } from 'react-native';

interface SliderSteps {
  /** The first step, 0 unless another is named, the one that it stands on, and the last one. */
  first?: number;
  at: number;
  last: number;
  step: (by: 1 | -1) => void;
}

/** What a slider of steps needs for the keys of a browser. Phones move it by accessibility actions. */
export const sliderKeys = (_: SliderSteps): ViewProps => ({});
