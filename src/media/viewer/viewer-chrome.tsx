/*
 * Lays the controls over the picture: a bar of discs at the top, and a foot with caption, source
 * link, count and paging buttons. React props decide what is drawn and whether it is wanted, while
 * the viewer's shared values decide whether the stage is far enough up. The discs of the bar learn
 * that through a boolean sent from the UI thread to React. The foot instead multiplies its own
 * fade by the stage's opacity on every frame, so it dims together with a drag.
 */
import IconCheck from '@tabler/icons-react-native/IconCheck';
import IconChevronLeft from '@tabler/icons-react-native/IconChevronLeft';
import IconChevronRight from '@tabler/icons-react-native/IconChevronRight';
import IconDownload from '@tabler/icons-react-native/IconDownload';
import IconInfoCircle from '@tabler/icons-react-native/IconInfoCircle';
import IconShare2 from '@tabler/icons-react-native/IconShare2';
import IconX from '@tabler/icons-react-native/IconX';
import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedReaction, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import type { ViewerImage } from '../picture-viewer';
import { CAN_SAVE_IMAGES } from '../saving/save-image';
import { shareImage } from '../saving/share-image';
import { useSaveImage } from '../saving/use-save-image';
import { CHROME_INK, CHROME_SCALE } from './chrome-text';
import { Mode } from './geometry';
import { SourceLink } from './source-link';
import { CHROME_FADE, ViewerDisc } from './viewer-disc';
import type { ViewerMotion } from './viewer-motion';
import { stageOpacity } from './viewer-values';

/** The course of the opening from which on the discs are there. */
const DISCS_FROM = 0.3;

interface Props {
  image: ViewerImage;
  /**
   * Counted from zero. The foot adds one, so index 0 of 5 reads "1 of 5".
   */
  index: number;
  count: number;
  visible: boolean;
  details: boolean;
  onToggleDetails: () => void;
  onClose: () => void;
  /**
   * Gets a step, not a page number. The buttons are disabled on the first and last picture, so no
   * step past either end is asked for here.
   */
  onTurn: (by: 1 | -1) => void;
  motion: ViewerMotion;
}

/** The buttons and words around the picture in front. */
export function ViewerChrome({ image, index, count, visible, details, onToggleDetails, onClose, onTurn, motion }: Props) {
  const { url, caption, source } = image;
  const { top, left, right } = useSafeAreaInsets();
  const isUp = useStageUp(motion);
  const { phase, save } = useSaveImage(url);
  // Both must hold for the bar: the caller wants the controls, and the stage is up. This boolean
  // is not the `shown` in `motion`, which runs from 0 to 1.
  const shown = visible && isUp;
  // An empty caption counts as none. Without caption and source there is no info button, and a
  // lone picture gets no foot even while `details` is true.
  const hasDetails = Boolean(caption || source);
  const isSaved = phase === 'saved';
  return (
    <>
      {(count > 1 || (details && hasDetails)) && (
        <Foot image={image} index={index} count={count} visible={visible} details={details} onTurn={onTurn} motion={motion} />
      )}
      <View style={[styles.bar, { top: top + 8, left: left + 12, right: right + 12 }]}>
        <ViewerDisc icon={CLOSE} label="Close" onPress={onClose} shown={shown} />
        <View style={styles.group}>
          {hasDetails && (
            <ViewerDisc
              icon={INFO}
              label={details ? 'Hide details' : 'Show details'}
              on={details}
              onPress={onToggleDetails}
              shown={shown}
            />
          )}
          {CAN_SAVE_IMAGES && (
            <ViewerDisc icon={isSaved ? SAVED : SAVE} label={isSaved ? 'Saved' : 'Save image'} onPress={save} shown={shown} />
          )}
          <ViewerDisc icon={SHARE} label="Share" onPress={() => void shareImage(url)} shown={shown} />
        </View>
      </View>
    </>
  );
}

/** Whether the stage is up far enough for buttons, and nothing is taking it away. */
function useStageUp({ shown, closing, mode }: ViewerMotion) {
  // Starts false, so the discs mount hidden and fade in once the opening has passed the threshold.
  const [isUp, setIsUp] = useState(false);
  useAnimatedReaction(
    () => shown.get() > DISCS_FROM && !closing.get() && mode.get() !== Mode.Dismissing,
    (now, before) => {
      // The reaction runs again as `shown` moves, on every frame of the opening. Comparing with
      // the last answer keeps React to one update per change. A state setter can't be called from
      // the UI thread, so it is scheduled.
      if (now !== before) scheduleOnRN(setIsUp, now);
    },
  );
  return isUp;
}

function Foot({ image: { caption, source }, index, count, visible, details, onTurn, motion }: Omit<Props, 'onToggleDetails' | 'onClose'>) {
  const { bottom, left, right } = useSafeAreaInsets();
  const { closing, shown, closeDim, dragY, screen } = motion;
  // Starts at its goal, so a foot that mounts while visible, such as when details are turned on
  // for a lone picture, does not run this fade.
  const there = useSharedValue(visible ? 1 : 0);
  useEffect(() => there.set(withTiming(visible ? 1 : 0, CHROME_FADE)), [there, visible]);
  // Two separate causes are multiplied, so either can hide the foot alone. When a closing began
  // with `closeDim` at 0.6 and `shown` has fallen to 0.5, a wanted foot stands at 1 * 0.5 * 0.6 =
  // 0.3.
  const fade = useAnimatedStyle(() => ({
    opacity: there.get() * stageOpacity({ closing, shown, closeDim, dragY, screen }),
  }));
  // The source appears only with the details. The count stays without them, so the row is drawn
  // for either.
  const link = details ? source : undefined;
  return (
    <Animated.View aria-hidden={!visible} pointerEvents={visible ? 'box-none' : 'none'} style={[styles.foot, fade]}>
      <LinearGradient colors={SHADE} style={styles.shade} />
      <View style={[styles.words, { paddingBottom: bottom + 16, paddingLeft: left + 24, paddingRight: right + 24 }]}>
        {details && caption && (
          <Text {...CHROME_SCALE} selectable numberOfLines={4} style={styles.caption}>
            {caption}
          </Text>
        )}
        {(link || count > 1) && (
          <View style={styles.line}>
            {count > 1 && (
              <ViewerDisc icon={PREVIOUS} label="Previous" shown={visible} disabled={index === 0} onPress={() => onTurn(-1)} />
            )}
            <View style={styles.about}>
              {link && <SourceLink {...link} />}
              {count > 1 && (
                <Text {...CHROME_SCALE} style={styles.count}>
                  {link && ' · '}
                  {index + 1} of {count}
                </Text>
              )}
            </View>
            {count > 1 && (
              <ViewerDisc icon={NEXT} label="Next" shown={visible} disabled={index === count - 1} onPress={() => onTurn(1)} />
            )}
          </View>
        )}
      </View>
    </Animated.View>
  );
}

/**
 * Each pair holds an SF Symbol name and a Tabler component for the same sign. They are constants
 * outside the components, so their identity stays the same between renders.
 */
const CLOSE = { sf: 'xmark', fallback: IconX } as const;
const PREVIOUS = { sf: 'chevron.left', fallback: IconChevronLeft } as const;
const NEXT = { sf: 'chevron.right', fallback: IconChevronRight } as const;
const INFO = { sf: 'info', fallback: IconInfoCircle } as const;
const SAVE = { sf: 'square.and.arrow.down', fallback: IconDownload } as const;
const SAVED = { sf: 'checkmark', fallback: IconCheck } as const;
const SHARE = { sf: 'square.and.arrow.up', fallback: IconShare2 } as const;

/**
 * Runs from clear at the top to dark at the bottom, so white words stay readable on a bright
 * picture without a hard edge above them.
 */
const SHADE = ['rgba(0, 0, 0, 0)', 'rgba(0, 0, 0, 0.55)'] as const;

/**
 * The containers use `box-none`: they take no touches themselves but their buttons do, so a touch
 * between two buttons still reaches the picture. Tabular figures keep the count from shifting as
 * its digits change.
 */
const styles = StyleSheet.create({
  bar: { position: 'absolute', flexDirection: 'row', justifyContent: 'space-between', pointerEvents: 'box-none' },
  group: { flexDirection: 'row', gap: 12, pointerEvents: 'box-none' },
  foot: { position: 'absolute', left: 0, right: 0, bottom: 0 },
  shade: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  words: { alignItems: 'center', gap: 6, paddingTop: 40, pointerEvents: 'box-none' },
  caption: { fontSize: 14, lineHeight: 19, color: CHROME_INK, textAlign: 'center' },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, maxWidth: '100%', pointerEvents: 'box-none' },
  about: { flexDirection: 'row', flexShrink: 1, pointerEvents: 'box-none' },
  count: { fontSize: 13, lineHeight: 18, color: CHROME_INK, fontVariant: ['tabular-nums'] },
});
