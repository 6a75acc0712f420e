import type { ReactNode } from 'react';
import { View } from 'react-native';

import { useTextScale } from '@/foundation/theme/text-scale';

import { inlineBox, inlineMark, useInlineSize } from './inline-box';
import { roleScale, roleShape, type TextRole } from './text-shapes';

/** A square icon in a line of text, drawn at the size given. */
export function InlineIcon({ role, children }: { role: TextRole; children: (size: number) => ReactNode }) {
  const textSize = roleShape(role).fontSize * useTextScale(roleScale(role));
  const side = Math.round(textSize * 0.82);
  // Brings the middle of the icon down to the middle of the letters.
  const transform = [{ translateY: (side - textSize * 0.72) / 2 }];
  return (
    <View {...inlineMark} style={[inlineBox, useInlineSize(side), { pointerEvents: 'none', transform }]}>
      {children(side)}
    </View>
  );
}
