import type { ReactNode } from 'react';
import { Text, type StyleProp, type TextStyle } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { type } from '../measures';

interface Props {
  /** The most lines that it may take. */
  lines?: number;
  style?: StyleProp<TextStyle>;
  children: ReactNode;
}

/** Small words beside or below what they are about. */
export function UiLabel({ lines, style, children }: Props) {
  const { foregroundMuted } = useColors();
  return (
    <Text numberOfLines={lines} style={[type.label, { color: foregroundMuted }, style]}>
      {children}
    </Text>
  );
}
