import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import type { AudioClock, AudioProgress } from './audio-progress';
import { Scrubber, type TimeInks } from './scrubber';
import { clock as clockText, remaining } from './time-texts';

interface Props {
  clock: AudioClock;
  bar: AudioProgress;
  /** The times beside the bar, or under it. */
  layout: 'row' | 'stacked';
  inks: TimeInks;
  onSeek: (fraction: number) => void;
}

/** A time that stands in for the player's: under a finger, and until the player has got to where it was sent. */
interface Ahead {
  seconds: number;
  lifted: boolean;
}

const ARRIVED = 1.5;
const WAITS_MS = 2000;
const DIGIT = 7.4;

export function AudioTimeline({ clock, bar, layout, inks, onSeek }: Props) {
  const { currentTime, duration } = clock;
  const [ahead, setAhead] = useState<Ahead | null>(null);
  if (ahead?.lifted && Math.abs(currentTime - ahead.seconds) <= ARRIVED) setAhead(null);
  useEffect(() => {
    if (!ahead?.lifted) return;
    const timer = setTimeout(() => setAhead(null), WAITS_MS);
    return () => clearTimeout(timer);
  }, [ahead]);

  const at = ahead?.seconds ?? currentTime;
  const isRow = layout === 'row';
  // Holds the width of both times steady, so the bar between them doesn't shift as they change. A
  // duration text of seven characters reserves 8 × 7.4 = 59.2 points; four or fewer reserve 37.
  const minWidth = isRow ? Math.max(clockText(duration).length + 1, 5) * DIGIT : undefined;
  const time = (words: string, isLast: boolean) => (
    <Text
      aria-hidden
      maxFontSizeMultiplier={1.2}
      style={[styles.time, { color: inks.words, minWidth }, isLast && styles.last]}
    >
      {words}
    </Text>
  );
  const elapsed = time(clockText(at), false);
  const left = time(remaining(at, duration), true);
  const scrubber = (
    <View style={isRow && styles.rest}>
      <Scrubber
        progress={bar.progress}
        held={bar.held}
        at={currentTime}
        duration={duration}
        inks={inks}
        onScrub={(seconds) => setAhead({ seconds, lifted: false })}
        onSeek={(fraction) => {
          setAhead({ seconds: fraction * duration, lifted: true });
          onSeek(fraction);
        }}
      />
    </View>
  );

  if (isRow) {
    return (
      <View style={styles.row}>
        {elapsed}
        {scrubber}
        {left}
      </View>
    );
  }
  return (
    <View style={styles.stack}>
      {scrubber}
      <View style={styles.times}>
        {elapsed}
        {left}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
  rest: { flex: 1 },
  stack: { alignSelf: 'stretch', gap: 2 },
  times: { flexDirection: 'row', justifyContent: 'space-between' },
  time: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'] },
  last: { textAlign: 'right' },
});
