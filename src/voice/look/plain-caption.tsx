/*
 * Polls the track of captions with a timer and shows the current phrase as ordinary text, telling
 * its owner when there is something to read. It draws with the system's fonts, so it also serves
 * scripts that the canvas font lacks.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { useSteadyCallback } from '@/platform/steady-callback';
import { useColors } from '@/foundation/theme/theme';

import { captionClock, captions } from '../signals';
import { plainWords } from './caption-reading';
import { CAPTION, type CaptionProps } from './caption-sizes';

const READ_MS = 200;

/** What is being said, as plain text. */
export function PlainCaption({ width, running, size = 'large', onShowing }: CaptionProps) {
  const { foreground } = useColors();
  const [text, setText] = useState('');
  // An unchanged phrase is an equal string, for which React skips the update.
  useEffect(() => {
    if (!running) return;
    const timer = setInterval(() => setText(plainWords(captions.view(captionClock()))), READ_MS);
    return () => clearInterval(timer);
  }, [running]);

  // The last phrase stays in the state after the timer stops, so running has to count as well.
  const isShowing = running && text !== '';
  const tell = useSteadyCallback((isNow: boolean) => onShowing?.(isNow));
  useEffect(() => tell(isShowing), [isShowing, tell]);

  const { height, font } = CAPTION[size];
  return (
    <View style={[styles.box, { width, height }]}>
      <Text
        numberOfLines={1}
        allowFontScaling={false}
        style={[styles.words, { fontSize: font, lineHeight: height, color: foreground }]}
      >
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  words: { fontWeight: '500' },
});
