/*
 * Shows a row of chips and the content of one pane. The choice is held as a title, not an index,
 * and is looked up among the titles on each render; `titles` and `panes` must therefore run in the
 * same order.
 */
import { View } from 'react-native';

import { glyphFor } from '@/foundation/glyphs/glyph-for';

import { attr } from '../attributes';
import { tabTitles } from '../controls';
import type { UiPartProps } from '../frame/runtime';
import { ArrivalScope, UiChildren } from '../frame/ui-children';
import { useUiValue } from '../frame/use-ui-value';
import { STACK_GAP } from '../measures';
import { Chips } from '../pieces/chips';
import { elementsOf } from '../ui-node';

export function UiTabs({ node, style }: UiPartProps) {
  const panes = elementsOf(node.children, 'tab');
  const titles = tabTitles(node);
  const [value, setValue] = useUiValue(node, titles[0] ?? null);
  // A value that matches no title gives -1, which becomes 0, the first pane.
  const chosen = Math.max(0, titles.indexOf(String(value)));
  const pane = panes[chosen];
  // True only when there are no panes.
  if (!pane) return null;
  return (
    <View style={[{ minWidth: 0, gap: STACK_GAP }, style]}>
      <Chips
        small
        kind="one"
        label={attr(node.attrs, 'label', 'title') ?? 'Views'}
        options={panes.map(({ id, attrs }, index) => ({
          key: id,
          label: titles[index]!,
          glyph: glyphFor(attrs.get('icon')),
        }))}
        isChosen={(index) => index === chosen}
        onPress={(index) => setValue(titles[index])}
      />
      <View style={{ gap: STACK_GAP }}>
        <ArrivalScope key={pane.id}>
          <UiChildren nodes={pane.children} />
        </ArrivalScope>
      </View>
    </View>
  );
}
