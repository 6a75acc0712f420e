/*
 * Draws the shown elements of a node as rows with hairlines between them, and gives each row its
 * number through ListPlaceContext.
 */
import { StyleSheet, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { flag } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { UiElementView } from '../frame/ui-children';
import { useShownElements } from '../frame/use-shown-elements';
import { useOwnCard } from '../pieces/own-card';
import { numbered } from '../ui-node';

import { ListPlaceContext } from './list-place';

export function UiList({ node, style }: UiPartProps) {
  const { hairline } = useColors();
  const card = useOwnCard({ paddingHorizontal: 14, paddingVertical: 2 });
  const isOrdered = flag(node.attrs, 'ordered');
  // The line belongs to the row below it, so the first row has none. An unordered list provides 0
  // outright, which keeps its items from picking up the number of an ordered list around it.
  // useShownElements is a hook, so it has to stay outside any condition here.
  return (
    <View role="list" style={[{ minWidth: 0 }, card, style]}>
      {numbered(useShownElements(node), 'item').map(({ child, place }, index) => (
        <View key={child.id} role="listitem">
          {index > 0 && <View style={{ height: StyleSheet.hairlineWidth, backgroundColor: hairline }} />}
          <ListPlaceContext value={isOrdered ? place : 0}>
            <UiElementView node={child} />
          </ListPlaceContext>
        </View>
      ))}
    </View>
  );
}
