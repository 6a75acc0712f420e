import IconArrowsMinimize from '@tabler/icons-react-native/IconArrowsMinimize';
import { Pressable, StyleSheet, View } from 'react-native';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, type SharedValue } from 'react-native-reanimated';

import type { CallPicture } from '@/app-state/voice-call-pictures';
import { clamp } from '@/foundation/clamp';
import { Icon } from '@/foundation/icon';
import { PicturePager } from '@/media/painting/picture-pager';
import type { OpenCallPicture } from '@/media/painting/voice-picture';
import { holdTouchesHere } from '@/platform/taps';

import { CARD } from './window-geometry';

interface Props {
  progress: SharedValue<number>;
  extra: SharedValue<number>;
  pictures: readonly CallPicture[];
  running: boolean;
  onOpen: OpenCallPicture;
  onHide: () => void;
  /** Moves the window. */
  drag: PanGesture;
}

/** The pictures of a call in its small window. */
export function WindowPictureCard({ progress, extra, pictures, running, onOpen, onHide, drag }: Props) {
  const growing = useAnimatedStyle(() => ({
    height: Math.min(CARD.height, Math.max(0, extra.get() - CARD.pad)),
    opacity: clamp(progress.get()),
  }));
  return (
    <Animated.View style={[styles.card, growing]}>
      <GestureDetector gesture={drag}>
        <View style={styles.inside}>
          <PicturePager {...CARD_BOX} card pictures={pictures} running={running} onOpen={onOpen} />
          <Pressable
            role="button"
            aria-label="Hide pictures"
            hitSlop={8}
            onPress={() => {
              // The button that ends the call comes up to this place.
              holdTouchesHere();
              onHide();
            }}
            style={styles.hide}
          >
            <Icon sf="arrow.down.right.and.arrow.up.left" fallback={IconArrowsMinimize} size={13} weight="semibold" color="white" />
          </Pressable>
        </View>
      </GestureDetector>
    </Animated.View>
  );
}

const CARD_BOX = { width: CARD.width, height: CARD.height, radius: CARD.radius };

const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    left: CARD.pad,
    top: CARD.pad,
    width: CARD.width,
    borderRadius: CARD.radius,
    borderCurve: 'continuous',
    overflow: 'hidden',
  },
  inside: { width: CARD.width, height: CARD.height },
  hide: {
    position: 'absolute',
    right: 7,
    top: 7,
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
    backgroundColor: 'rgba(0, 0, 0, 0.38)',
  },
});
