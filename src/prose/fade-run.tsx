import { Text, type TextStyle } from 'react-native';

import type { FadeFrame } from './fade-clock';

/** By opacity in hundredths. A line under faint words would be seen before the words. */
const STYLES = Array.from(
  { length: 101 },
  (_, percent): TextStyle => ({ opacity: percent / 100, ...(percent < 55 && { textDecorationLine: 'none' }) }),
);

interface Props {
  frame: FadeFrame;
  text: string;
  /** Where the run begins in its text. */
  offset: number;
}

/** A run of text whose words are still coming up. It is drawn after the frame's walk, when their births are known. */
export function FadeRun({ frame, text, offset }: Props) {
  return frame.parts(text, offset).map((part) =>
    part.opacity === 1 ? (
      part.text
    ) : (
      <Text key={part.offset} style={STYLES[Math.round(part.opacity * 100)]}>
        {part.text}
      </Text>
    ),
  );
}
