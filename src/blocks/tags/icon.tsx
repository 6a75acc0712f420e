/*
 * Draws the glyph a node names, at size 20 and in its tone.
 */
import { View } from 'react-native';

import { toneOf } from '../attributes';
import type { UiPartProps } from '../frame/runtime';
import { UiGlyph } from '../pieces/glyph';

/** A glyph on a line of its own. */
export function UiIconBlock({ node: { attrs }, style }: UiPartProps) {
  // The own alignment keeps a stretching column from widening the box.
  return (
    <View style={[{ alignSelf: 'flex-start', flexShrink: 0 }, style]}>
      <UiGlyph name={attrs.get('name')} size={20} tone={toneOf(attrs.get('tone'))} />
    </View>
  );
}
