import { StyleSheet, Text } from 'react-native';

import type { TextMark } from './plot-frame';
import { textWidth } from './text-fit';

interface PlotTextProps extends TextMark {
  size: number;
  color: string;
  isStrong?: boolean;
  /** Reads upwards. */
  turned?: boolean;
}

/**
 * A text at a place in a plot. The system sets it and not the drawing engine, which on Android draws letter by letter:
 * Arabic and Hindi come apart there. It also reads in the direction of its own script.
 */
export function PlotText({ x, y, text, anchor, size, color, isStrong = false, turned = false }: PlotTextProps) {
  const line = Math.ceil(size * 1.5);
  // Widths are estimates. With room to spare nothing is cut off.
  const width = Math.ceil(textWidth(text, size) * 1.5 + size);
  const before = { start: 0, middle: width / 2, end: width }[anchor];
  // Letters stand this far above their baseline with their middle.
  const middle = 0.35 * size;
  const place = turned
    ? { left: x - middle - before, top: y - line / 2, transform: [{ rotate: '-90deg' }] }
    : { left: x - before, top: y - middle - line / 2 };
  return (
    <Text
      numberOfLines={1}
      allowFontScaling={false}
      style={[styles.text, styles[anchor], isStrong && styles.strong, place, { width, color, fontSize: size, lineHeight: line }]}
    >
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  text: { position: 'absolute', pointerEvents: 'none' },
  start: { textAlign: 'left' },
  middle: { textAlign: 'center' },
  end: { textAlign: 'right' },
  strong: { fontWeight: '600' },
});
