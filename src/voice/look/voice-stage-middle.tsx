import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';

import type { CallPicture } from '@/app-state/voice-call-pictures';
import { clamp } from '@/foundation/clamp';
import { lerp } from '@/foundation/lerp';
import { spring } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { PicturePager } from '@/media/painting/picture-pager';
import type { OpenCallPicture } from '@/media/painting/voice-picture';

import { isOrbDisc } from './call-face';
import { stagePlaces, UNDER_HEIGHT } from './stage-places';

interface Props {
  cards: ReactNode;
  /** Of all cards together. */
  cardHeight: number;
  orb: ReactNode;
  orbSize: number;
  /** The words under the orb. */
  under: ReactNode;
  pictures: readonly CallPicture[];
  running: boolean;
  onOpenPicture: OpenCallPicture;
}

const RISE = 24;
const FROM_SCALE = 0.94;

/** The orb alone with its words, or small under the pictures of the call. */
export function VoiceStageMiddle({ cards, cardHeight, orb, orbSize, under, pictures, running, onOpenPicture }: Props) {
  const { width } = useWindowDimensions();
  const [height, setHeight] = useState(0);
  const [words, setWords] = useState(0);
  const hasPictures = pictures.length > 0;
  const progress = useMorph(hasPictures);

  const isMeasured = height > 0;
  const places = stagePlaces(height, orbSize, cards ? cardHeight : 0, { isDisc: isOrbDisc(), words });
  const { orbCenter, aloneScale, orbScale, underTop, picturesHeight, cardsHeight, cardsTop } = places;
  const orbStyle = useAnimatedStyle(() => ({
    opacity: isMeasured ? 1 : 0,
    transform: [
      { translateY: lerp(orbCenter.alone, orbCenter.pictures, progress.get()) - orbSize / 2 },
      { scale: lerp(aloneScale, orbScale, progress.get()) },
    ],
  }));
  const underStyle = useAnimatedStyle(() => ({
    opacity: isMeasured ? 1 : 0,
    transform: [{ translateY: lerp(underTop.alone, underTop.pictures, progress.get()) }],
  }));
  const picturesStyle = useAnimatedStyle(() => ({
    opacity: clamp(progress.get()),
    transform: [{ translateY: (1 - progress.get()) * RISE }, { scale: lerp(FROM_SCALE, 1, progress.get()) }],
  }));

  return (
    <View style={styles.room} onLayout={({ nativeEvent }) => setHeight(Math.round(nativeEvent.layout.height))}>
      {isMeasured && hasPictures && (
        <Animated.View style={[styles.top, picturesStyle]}>
          <PicturePager
            pictures={pictures}
            width={width}
            height={picturesHeight}
            inset={24}
            radius={18}
            running={running}
            onOpen={onOpenPicture}
          />
        </Animated.View>
      )}
      <Animated.View style={[styles.top, styles.orb, { left: (width - orbSize) / 2, width: orbSize, height: orbSize }, orbStyle]}>
        {orb}
      </Animated.View>
      <Animated.View style={[styles.top, styles.under, underStyle]}>
        <View onLayout={({ nativeEvent }) => setWords(Math.round(nativeEvent.layout.height))}>{under}</View>
      </Animated.View>
      {isMeasured && cards && (
        <View style={[styles.cards, { height: cardsHeight }, hasPictures ? styles.bottom : { top: cardsTop }]}>{cards}</View>
      )}
    </View>
  );
}

/** 1 while there are pictures. */
function useMorph(hasPictures: boolean) {
  const isReduced = useReducedMotion();
  const progress = useSharedValue(hasPictures ? 1 : 0);
  useEffect(() => {
    const goal = hasPictures ? 1 : 0;
    progress.set(isReduced ? goal : withSpring(goal, spring.morph));
    return () => cancelAnimation(progress);
  }, [hasPictures, isReduced, progress]);
  return progress;
}

const styles = StyleSheet.create({
  room: { flex: 1 },
  top: { position: 'absolute', top: 0 },
  orb: { pointerEvents: 'none' },
  under: { left: 0, right: 0, minHeight: UNDER_HEIGHT, alignItems: 'center', pointerEvents: 'none' },
  cards: { position: 'absolute', left: 0, right: 0 },
  bottom: { bottom: 0 },
});
