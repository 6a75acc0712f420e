/*
 * Stacks children with a gap between them and hands its text alignment down through
 * UiAlignContext.
 */
import { useContext } from 'react';
import { View } from 'react-native';

import { alignmentOf } from '../frame/alignments';
import { UiAlignContext, type UiPartProps } from '../frame/runtime';
import { UiChildren } from '../frame/ui-children';
import { GAPS, STACK_GAP } from '../measures';

export function UiCol({ node: { attrs, children }, style }: UiPartProps) {
  const inherited = useContext(UiAlignContext);
  // Without a usable `align` the items keep the default placement, and the children get the text
  // alignment this column inherited.
  const align = alignmentOf(attrs.get('align'));
  // An absent or unknown gap name falls back to STACK_GAP.
  const gap = GAPS.get(attrs.get('gap') ?? '') ?? STACK_GAP;
  return (
    <View style={[{ minWidth: 0, gap, alignItems: align?.items }, style]}>
      <UiAlignContext value={align?.text ?? inherited}>
        <UiChildren nodes={children} />
      </UiAlignContext>
    </View>
  );
}
