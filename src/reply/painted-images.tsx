import { StyleSheet, View } from 'react-native';

import { PaintedImage } from '@/media/painting/painted-image';
import { usePicturePresenter } from '@/media/picture-viewer';
import type { PhaseOf } from '@/message/phases';
import { useReplyActions } from '@/thread-data/use-reply-actions';

interface Props {
  phase: PhaseOf<'image'>;
  /** Null in a chat that has no thread yet. */
  threadId: string | null;
}

/** The pictures that a reply paints. */
export function PaintedImages({ phase: { pending, prompt, images = [], address }, threadId }: Props) {
  const { stopPaint } = useReplyActions(threadId);
  const present = usePicturePresenter();
  const entries = images.map((url) => ({ url, caption: prompt }));
  const stop = pending && address && threadId !== null ? () => stopPaint(address) : undefined;
  // One stands for them all while nobody knows how many there will be.
  const sources = images.length > 0 ? images : pending ? [undefined] : [];
  return (
    <View style={styles.row}>
      {sources.map((src, index) => (
        <PaintedImage
          // By its place: the picture takes over from what stood for it.
          key={index}
          src={src}
          label={prompt || 'Generated image'}
          onStop={stop}
          onOpen={present && ((origin) => present(entries, index, origin))}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: 8 } });
