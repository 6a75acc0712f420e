import type { ReactNode } from 'react';
import { Text, type StyleProp, type TextStyle } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

interface Props {
  style: StyleProp<TextStyle>;
  /** How far the phone's text size may enlarge the text. */
  scale: number;
  /** Of a heading. */
  level?: number;
  children: ReactNode;
}

/** The native text that all prose is drawn with. */
export function SelectableText({ style, scale, level, children }: Props) {
  const { secondaryPressed } = useColors();
  return (
    <Text
      selectable
      selectionColor={secondaryPressed}
      maxFontSizeMultiplier={scale}
      role={level ? 'heading' : undefined}
      aria-level={level}
      style={style}
    >
      {children}
    </Text>
  );
}
