import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

import { useShellFrame } from '@/app-state/shell-geometry';

/** What a reply leaves free of the chat's column, at both sides together. */
const SIDES = 32;

/** The width of a part, in whole points: the widest that a reply has room for until it has been laid out. */
export function useBlockWidth() {
  const { column } = useShellFrame();
  const [measured, setMeasured] = useState<number>();
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const width = Math.round(nativeEvent.layout.width);
    if (width > 0) setMeasured(width);
  };
  return { width: measured ?? Math.max(0, column - SIDES), onLayout };
}
