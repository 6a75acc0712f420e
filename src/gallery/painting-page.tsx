/*
 * Plays through the life of pictures painted during a call. One list of pictures feeds a large and
 * a small pager; the choices add to it or settle what is still being painted, and opening a
 * picture hands the ready ones to the viewer.
 */
import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import type { CallPicture } from '@/app-state/voice-call-pictures';
import { PicturePager } from '@/media/painting/picture-pager';
import { usePicturePresenter } from '@/media/picture-viewer';

import { Choice } from './choice';
import { Section, Stage } from './stage';

const SHAPES = [
  [640, 360],
  [384, 576],
  [512, 512],
] as const;

/**
 * Index 4 gives shape 4 % 3 = 1, so 384 by 576, and hue 280. The key matches that of paintingOf,
 * so the finished picture takes the place of the painted one.
 */
const pictureOf = (index: number): CallPicture => {
  const [width, height] = SHAPES[index % SHAPES.length]!;
  const hue = (index * 70) % 360;
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="hsl(${hue} 60% 60%)"/><circle cx="50%" cy="40%" r="60" fill="hsl(${hue} 80% 85%)"/></svg>`;
  // The drawing holds percent signs, spaces and quotes, which must be escaped to stand in a data
  // URL.
  const url = `data:image/svg+xml,${encodeURIComponent(drawing)}`;
  return { key: `${index}`, messageId: 'm', prompt: `Picture ${index + 1}`, state: 'ready', url, width, height };
};

const paintingOf = (index: number, state: 'painting' | 'failed' = 'painting'): CallPicture => ({
  key: `${index}`,
  messageId: 'm',
  prompt: `Picture ${index + 1}`,
  state,
});

/** The pictures that the assistant paints during a call. */
export default function PaintingPage() {
  const present = usePicturePresenter();
  const { width: window } = useWindowDimensions();
  // A window of 390 gives 358; from 520 up it stays at 488.
  const width = Math.min(window, 520) - 32;
  const [pictures, setPictures] = useState<readonly CallPicture[]>([paintingOf(0)]);
  // Leaves settled pictures alone. Pictures are only added at the end, so the position still
  // equals the index each was made with.
  const finish = (state: 'ready' | 'failed') =>
    setPictures((now) => now.map((each, at) => (each.state !== 'painting' ? each : state === 'ready' ? pictureOf(at) : paintingOf(at, state))));
  const onOpen = (key: string, origin: Parameters<NonNullable<typeof present>>[2]) => {
    // The viewer counts among ready pictures: if the first of three failed, key "2" opens at 1.
    const ready = pictures.filter((each) => each.state === 'ready');
    present?.(ready.map(({ url, prompt }) => ({ url, caption: prompt })), ready.findIndex((each) => each.key === key), origin);
  };
  return (
    <Stage>
      <View style={styles.row}>
        <Choice label="Paint another" onPress={() => setPictures((now) => [...now, paintingOf(now.length)])} />
        <Choice label="Ready" onPress={() => finish('ready')} />
        <Choice label="Failed" onPress={() => finish('failed')} />
      </View>
      <Section title="On the stage of a call" stacked>
        <PicturePager pictures={pictures} width={width} height={340} inset={24} radius={18} running onOpen={onOpen} />
      </Section>
      <Section title="In its small window">
        <PicturePager pictures={pictures} width={180} height={180} card radius={14} running onOpen={onOpen} />
      </Section>
    </Stage>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
