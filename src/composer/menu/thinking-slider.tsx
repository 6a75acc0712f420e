/*
 * Turns the chosen model's levels into named steps for the slider and sends a picked level
 * straight to chooseLevel, so the parent passes no callback.
 */
import { useMemo } from 'react';

import { levelName } from '@/models/levels';
import { chooseLevel, type ModelChoice } from '@/models/model-choice';

import { StepSlider } from './step-slider';

/** How hard the chosen model thinks. */
export function ThinkingSlider({ choice: { levels, level } }: { choice: Pick<ModelChoice, 'levels' | 'level'> }) {
  const steps = useMemo(() => levels.map((word) => ({ value: word, label: levelName(word) })), [levels]);
  return <StepSlider steps={steps} value={level} onChange={chooseLevel} label="Thinking" />;
}
