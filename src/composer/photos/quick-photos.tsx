/*
 * Shows a strip of photos that serves both taps and the finger that opened it. The parent passes
 * that finger's moves through track and its end through drop; both look up what lies under the
 * point, and drop then opens all photos or chooses the photo. The hovered target and scroll offset
 * are shared values that the strip row receives too. Each opening round starts with both cleared.
 */
import { lazy, Suspense, useEffect, useImperativeHandle, useRef, type Ref } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { useSharedValue } from 'react-native-reanimated';

import { detent } from '@/foundation/haptics';
import { useColors } from '@/foundation/theme/theme';
import { clipped } from '@/platform/styles';
import type { Rect } from '@/platform/view-rects';

import type { Anchors } from '../menu/anchors';
import { OverKeyboardLayer } from '../menu/over-keyboard-layer';
import { loadStripRow } from './panels';
import { PhotosChip } from './photos-chip';
import { photoAt } from './strip-geometry';
import type { StripRowHandle } from './strip-row';
import type { PictureList, Say } from './use-photo-picks';
import { useStripMotion } from './use-strip-motion';
import { useStripState } from './use-strip-state';

const StripRow = lazy(loadStripRow);

/** What the held finger is over, beside the places of photos. */
const NOTHING = -1;
/**
 * Negative, to stay apart from the indices of photos.
 */
const CHIP = -2;

interface Point {
  x: number;
  y: number;
}

export interface QuickPhotosHandle {
  /** The finger that opened the strip moves on. */
  track(point: Point): void;
  /** It is lifted; without a point the gesture was called off. */
  drop(point: Point | null): void;
}

interface Props extends Anchors {
  ref?: Ref<QuickPhotosHandle>;
  open: boolean;
  onClose: () => void;
  attachments: PictureList;
  onNotice: Say;
  onAllPhotos: () => void;
}

/**
 * Edges count as inside: a chip from x 20 with a width of 90 holds 20 and 110.
 */
const holds = ({ x, y, width, height }: Rect, point: Point) =>
  point.x >= x && point.x <= x + width && point.y >= y && point.y <= y + height;

/** The newest photos, in a strip above the composer. The finger that opens it can choose one before it is lifted. */
export function QuickPhotos({
  ref,
  open,
  onClose,
  plusRef,
  capsuleRef,
  attachments,
  onNotice,
  onAllPhotos,
}: Props) {
  const colors = useColors();
  const { clipStyle, stageStyle, moves } = useStripMotion();
  const { geometry, round, handleLayout, closeThen } = useStripState({ open, onClose, plusRef, capsuleRef, moves });
  const row = useRef<StripRowHandle>(null);
  const chip = useRef<Rect | null>(null);
  const hovered = useSharedValue(NOTHING);
  const scrolled = useSharedValue(0);

  // These values live outside the keyed view below, so a new round wouldn't reset them by itself.
  useEffect(() => {
    hovered.set(NOTHING);
    scrolled.set(0);
  }, [round, hovered, scrolled]);

  const allPhotos = () => closeThen(onAllPhotos);

  // The chip lies over the photos and has to be asked first, or the photo behind it would win.
  // Until the row's code is loaded its ref is null, so the count is 0.
  const under = (point: Point) => {
    if (!geometry) return NOTHING;
    if (chip.current && holds(chip.current, point)) return CHIP;
    return photoAt(geometry, point, scrolled.get(), row.current?.count ?? 0) ?? NOTHING;
  };
  useImperativeHandle(ref, () => ({
    track(point) {
      const target = under(point);
      // Moves within one target end here, so the haptic marks a change of target and not each
      // movement. Leaving for empty space gives none.
      if (target === hovered.get()) return;
      hovered.set(target);
      if (target !== NOTHING) detent();
    },
    drop(point) {
      // Looks up the lifting point afresh, as the finger may have moved since the last track. A
      // gesture that was called off chooses nothing.
      const target = point ? under(point) : NOTHING;
      hovered.set(NOTHING);
      if (target === CHIP) allPhotos();
      else if (target !== NOTHING) row.current?.chooseAt(target);
    },
  }));

  // Until the strip's geometry is known there is nothing to place, and under finds no target.
  if (!geometry) return null;
  const { strip, tile } = geometry;
  return (
    <OverKeyboardLayer isOpen={open} onBack={onClose}>
      <View key={round} onLayout={handleLayout} style={[StyleSheet.absoluteFill, !open && styles.leaving]}>
        <Pressable role="button" aria-label="Close photos" onPress={onClose} style={StyleSheet.absoluteFill} />
        <Animated.View
          accessibilityViewIsModal
          onAccessibilityEscape={onClose}
          style={[styles.clip, { backgroundColor: colors.background }, clipStyle]}
        >
          <Animated.View style={[styles.stage, { width: strip.width, height: strip.height }, stageStyle]}>
            <Suspense fallback={null}>
              <StripRow
                ref={row}
                tile={tile}
                attachments={attachments}
                onNotice={onNotice}
                hovered={hovered}
                scrolled={scrolled}
                onAdded={onClose}
              />
            </Suspense>
            <PhotosChip
              onPress={allPhotos}
              onLayout={({ nativeEvent: { layout } }) => {
                // The layout is relative to the stage, while tracked points share the strip's
                // coordinates. With the strip at x 12 and the chip at 8 in it, the chip is stored
                // at 20.
                const { x, y, width, height } = layout;
                chip.current = { x: strip.x + x, y: strip.y + y, width, height };
              }}
            />
          </Animated.View>
        </Animated.View>
      </View>
    </OverKeyboardLayer>
  );
}

/**
 * While the strip closes it no longer takes touches, so a late tap can't close or choose again.
 */
const styles = StyleSheet.create({
  leaving: { pointerEvents: 'none' },
  clip: { ...clipped, position: 'absolute', borderCurve: 'continuous' },
  stage: { position: 'absolute', top: 0, left: 0 },
});
