import { memo, useMemo } from 'react';
import { Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withDecay, type SharedValue } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { useTextScale } from '@/foundation/theme/text-scale';
import { createThemedStyles } from '@/foundation/theme/theme';
import { typography } from '@/foundation/theme/tokens';
import { MonoText } from '@/prose/mono-text';
import { DENSE_SCALE, shape } from '@/prose/text-shapes';
import type { HunkLine } from '@/readers/contents';

import { useLineInks } from './line-inks';
import type { LineSection } from './line-sections';
import { MARKS, shownText } from './shown-line';

/** The width of a column of code, in points. */
const COLUMN = 8.5;
/** A finger that moved so far sideways moves the lines; so far up or down, the list. */
const DECISION = 8;

interface Props {
  section: LineSection;
  widest: number;
  digits: number;
  offset: SharedValue<number>;
}

/** Lines that aren't wrapped: a finger moves them sideways, past their numbers. */
export const DiffLines = memo(function DiffLines({ section, widest, digits, offset }: Props) {
  const styles = useStyles();
  const inks = useLineInks();
  const scale = useTextScale(DENSE_SCALE);
  const gutter = Math.ceil((Math.max(2, digits) + 2) * COLUMN * scale) + 16;
  const width = Math.ceil(widest * COLUMN * scale) + 24;
  const runs = useMemo(() => runsOf(section.lines), [section]);

  const frame = useSharedValue(0);
  const start = useSharedValue(0);
  /** How far the lines may move to the left. */
  const roomIn = (laidOut: number) => {
    'worklet';
    return laidOut === 0 ? width : Math.max(0, width + gutter - laidOut);
  };
  const pan = Gesture.Pan()
    .activeOffsetX([-DECISION, DECISION])
    .failOffsetY([-DECISION, DECISION])
    .onStart(() => {
      cancelAnimation(offset);
      start.set(Math.min(roomIn(frame.get()), offset.get()));
    })
    .onUpdate(({ translationX }) => {
      offset.set(clamp(start.get() - translationX, 0, roomIn(frame.get())));
    })
    .onEnd(({ velocityX }) => {
      const room = roomIn(frame.get());
      if (room > 0) offset.set(withDecay({ velocity: -velocityX, clamp: [0, room] }));
    });
  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: -Math.min(roomIn(frame.get()), offset.get()) }] }));

  return (
    <GestureDetector gesture={pan} touchAction="pan-y" userSelect="text">
      <View
        style={styles.block}
        onLayout={({ nativeEvent }) => frame.set(nativeEvent.layout.width)}
      >
        {section.heading ? (
          <Text numberOfLines={1} maxFontSizeMultiplier={DENSE_SCALE} style={styles.heading}>
            {section.heading}
          </Text>
        ) : null}
        {runs.map((lines, index) => {
          const { ink, tint } = inks[lines[0]!.kind];
          return (
            <View key={index} style={styles.run}>
              <View style={[styles.gutter, { width: gutter }]}>
                <Text
                  maxFontSizeMultiplier={DENSE_SCALE}
                  style={[shape.code, styles.numbers, { color: ink, backgroundColor: tint }]}
                >
                  {lines.map(({ kind, before, after }) => `${after ?? before} ${MARKS[kind]}`).join('\n')}
                </Text>
              </View>
              <View style={[styles.window, { backgroundColor: tint }]}>
                <Animated.View style={[{ width }, moved]}>
                  <MonoText text={lines.map(({ text }) => shownText(text)).join('\n')} />
                </Animated.View>
              </View>
            </View>
          );
        })}
      </View>
    </GestureDetector>
  );
});

/** Lines of one kind that follow each other are drawn together, as every native text costs time. */
function runsOf(lines: readonly HunkLine[]): HunkLine[][] {
  const runs: HunkLine[][] = [];
  for (const line of lines) {
    const run = runs.at(-1);
    if (run?.[0]?.kind === line.kind) run.push(line);
    else runs.push([line]);
  }
  return runs;
}

const useStyles = createThemedStyles((colors) => ({
  block: { backgroundColor: colors.sheetCard, overflow: 'hidden' },
  heading: { ...typography.caption, color: colors.foregroundMuted, paddingHorizontal: 14, paddingVertical: 6 },
  run: { flexDirection: 'row' },
  gutter: { backgroundColor: colors.sheetCard },
  numbers: { textAlign: 'right', paddingRight: 8, fontVariant: ['tabular-nums'] },
  window: { flex: 1, minWidth: 0, overflow: 'hidden' },
}));
