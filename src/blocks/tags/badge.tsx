/*
 * Draws a badge element as a block, its children as inline words in the badge's own font size.
 */
import { flag, toneOf } from '../attributes';
import { UiInline } from '../frame/inline';
import type { UiPartProps } from '../frame/runtime';
import { type } from '../measures';
import { UiBadge } from '../pieces/badge';

/** A badge on a line of its own. */
export function UiBadgeBlock({ node: { attrs, children }, style }: UiPartProps) {
  // One attribute serves twice: the word "solid" fills the badge just as the solid flag does, and
  // any word is also tried as a tone.
  const tone = attrs.get('tone');
  return (
    <UiBadge tone={toneOf(tone)} solid={tone === 'solid' || flag(attrs, 'solid')} style={style}>
      <UiInline nodes={children} size={type.badge.fontSize} />
    </UiBadge>
  );
}
