import { useRef, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

/** Less is a rounding error. */
const SLACK = 0.5;

/** Follows whether words are wider than the room for them. */
export function useReach() {
  const widths = useRef({ room: 0, words: 0 });
  const [isCut, setIsCut] = useState(false);
  const measured = (width: Partial<typeof widths.current>) => {
    const { room, words } = Object.assign(widths.current, width);
    setIsCut(room > 0 && words > room + SLACK);
  };
  return {
    isCut,
    onRoom: ({ nativeEvent }: LayoutChangeEvent) => measured({ room: nativeEvent.layout.width }),
    onWords: ({ nativeEvent }: LayoutChangeEvent) => measured({ words: nativeEvent.layout.width }),
  };
}
