/*
 * Lists the steps that show and hands each its number and whether it is the last through
 * `StepPlaceContext`, which `UiStep` reads. Hidden steps drop out before the counting, so they
 * leave no gap and no line leading to nothing.
 */
import { View } from 'react-native';

import type { UiPartProps } from '../frame/runtime';
import { UiElementView } from '../frame/ui-children';
import { useShownElements } from '../frame/use-shown-elements';
import { numbered } from '../ui-node';

import { StepPlaceContext } from './step-place';

export function UiSteps({ node, style }: UiPartProps) {
  const entries = numbered(useShownElements(node), 'step');
  return (
    <View role="list" style={[{ minWidth: 0 }, style]}>
      {entries.map(({ child, place }, index) => (
        <StepPlaceContext key={child.id} value={{ place, isLast: index === entries.length - 1 }}>
          <View role="listitem">
            <UiElementView node={child} />
          </View>
        </StepPlaceContext>
      ))}
    </View>
  );
}
