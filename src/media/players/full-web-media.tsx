/*
 * Fits a web player to the stage and covers it with a spinner until its page reports ready.
 * `stageBox` gives the size, and `usePageReady` takes `presented` and decides when the player is
 * mounted and when the spinner goes. Time reports pass straight on to the caller.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { FRAME_RADIUS, stageBox, type FrameSize } from './frame-sizes';
import type { PlayerArea } from './full-player';
import type { PlayerSource } from './player-page';
import { usePageReady } from './use-page-ready';
import { WebPlayer } from './web-player';

interface Props {
  area: PlayerArea;
  presented: boolean;
  size: FrameSize;
  source: PlayerSource;
  title: string;
  /** In seconds. */
  start: number;
  onTime: (seconds: number) => void;
}

/** A film or another site's player on the stage over the whole screen. */
export function FullWebMedia({ area, presented, size, source, title, start, onTime }: Props) {
  const { made, ready, markReady } = usePageReady(presented);
  // On a stage of 400 by 800, a 16:9 film gets 400 by 225. A strip or a panel has no ratio and
  // gets 368 by 352, with a card's rounded corners.
  const { width, height, isCard } = stageBox(size, area);
  return (
    <View style={[{ width, height }, isCard && styles.card]}>
      {made && <WebPlayer source={source} title={title} start={start} onReady={markReady} onTime={onTime} />}
      {!ready && (
        <View style={styles.wait}>
          <ActivityIndicator accessibilityLabel="Loading" color="rgba(255, 255, 255, 0.6)" />
        </View>
      )}
    </View>
  );
}

/**
 * The waiting layer lies over the whole player but takes no touches, so they reach the page
 * beneath.
 */
const styles = StyleSheet.create({
  card: {
    borderRadius: FRAME_RADIUS,
    borderCurve: 'continuous',
    overflow: 'hidden',
    backgroundColor: 'rgba(255, 255, 255, 0.06)',
  },
  wait: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
