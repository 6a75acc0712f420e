import type { ReactNode } from 'react';
import { Text, type StyleProp, type TextStyle } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

interface Props {
  style: StyleProp<TextStyle>;
  /** How far the phone's text size may enlarge the text. */
  scale: number;
  header?: boolean;
  children: ReactNode;
}

/** The native text that all prose is drawn with. */
export function SelectableText({ style, scale, header = false, children }: Props) {
  const { secondaryPressed } = useColors();
  return (
    <Text
      selectable
      selectionColor={secondaryPressed}
      maxFontSizeMultiplier={scale}
      accessibilityRole={header ? 'header' : undefined}
      style={style}
    >
      {children}
    </Text>
  );
}
