import { useRef, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

/** Less is a rounding error. */
const SLACK = 0.5;

/** Follows whether words are wider than the room for them. `cutTo` is then that room, and else null. */
export function useReach() {
  const widths = useRef({ room: 0, words: 0 });
  const [cutTo, setCutTo] = useState<number | null>(null);
  const measured = (width: Partial<typeof widths.current>) => {
    const { room, words } = Object.assign(widths.current, width);
    setCutTo(room > 0 && words > room + SLACK ? room : null);
  };
  return {
    cutTo,
    onRoom: ({ nativeEvent }: LayoutChangeEvent) => measured({ room: nativeEvent.layout.width }),
    onWords: ({ nativeEvent }: LayoutChangeEvent) => measured({ words: nativeEvent.layout.width }),
  };
}
