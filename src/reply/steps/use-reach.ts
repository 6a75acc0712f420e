import { useRef, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

/** Less is a rounding error. */
const SLACK = 0.5;

/** Follows whether words are wider than the room for them. */
export function useReach() {
  const widths = useRef({ room: 0, words: 0 });
  const [isCut, setIsCut] = useState(false);
  const measure =
    (part: 'room' | 'words') =>
    ({ nativeEvent }: LayoutChangeEvent) => {
      widths.current[part] = nativeEvent.layout.width;
      const { room, words } = widths.current;
      setIsCut(room > 0 && words > room + SLACK);
    };
  return { isCut, onRoom: measure('room'), onWords: measure('words') };
}
