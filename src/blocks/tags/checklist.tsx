/*
 * Stacks a node's element children in one column, drawing each through UiElementView. Children
 * that elementsOf doesn't return are not shown.
 */
import { View } from 'react-native';

import { useOnSurface, type UiPartProps } from '../frame/runtime';
import { UiElementView } from '../frame/ui-children';
import { useOwnCard } from '../pieces/own-card';
import { elementsOf } from '../ui-node';

/** At the sides of a row, which light up when they are pressed. */
export const ROW_INSET = 8;

export function UiChecklist({ node: { children }, style }: UiPartProps) {
  const onSurface = useOnSurface();
  const card = useOwnCard({ paddingHorizontal: 6, paddingVertical: 4 });
  // On a surface the column reaches 8 points further out at each side, so rows padded by ROW_INSET
  // keep their words in line with the surroundings.
  return (
    <View style={[{ minWidth: 0 }, card, onSurface && { marginHorizontal: -ROW_INSET }, style]}>
      {elementsOf(children).map((child) => (
        <UiElementView key={child.id} node={child} />
      ))}
    </View>
  );
}
