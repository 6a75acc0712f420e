/*
 * Shows a diagram over the whole screen, in a page of its own beside the card's. One progress
 * value runs from 0 to 1 on opening and back on closing; the sheet and the title follow it, and
 * the glass buttons get a flag made from it. The stage measures its box, then shows the poster
 * until its page has shown the drawing. What is drawn here goes back to the owner through onDrawn.
 */
import IconShare from '@tabler/icons-react-native/IconShare2';
import IconX from '@tabler/icons-react-native/IconX';
import { useEffect, useId, useRef, useState } from 'react';
import { StyleSheet, Text, View, type LayoutChangeEvent } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import { noteMove } from '@/app-state/place';
import { GLASS_BUTTON, GlassButton } from '@/controls/glass-button';
import { duration, ease } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';
import { Layer } from '@/platform/layer';
import { useSteadyCallback } from '@/platform/steady-callback';

import { askPage, DiagramFrame, type DiagramHandle, type PageCommand } from './diagram-frame';
import { diagramKeys, RINGED } from './diagram-keys';
import { DiagramPoster } from './diagram-poster';
import { diagramWords } from './diagram-words';
import { FAILURE_WORDS, type Drawing, type Failure } from './drawing';
import type { DiagramLook } from './look';
import { shareSource, useCopySource } from './source-sharing';
import { useGlassShown } from './use-glass-shown';
import { useWebSlot } from './use-web-slot';
import type { Size } from './views';

const OPEN_MS = 220;
/** The sheet comes up by so much. */
const RISE = 12;
const GLASS_FROM = 0.3;
const TEXT_SCALE = 1.4;

interface DiagramViewerProps {
  source: string;
  look: DiagramLook;
  /** In any look, for the poster's size. */
  drawing: Drawing;
  /** In the present look. */
  current: Drawing | null;
  poster: string | null;
  attempt: number;
  onDrawn: (drawing: Drawing) => void;
  /** It has gone from the screen. */
  onClosed: () => void;
}

/** A diagram over the whole screen. */
export function DiagramViewer(props: DiagramViewerProps) {
  const { source, onClosed } = props;
  // The empty list makes this run once per opening and not on later renders.
  useEffect(noteMove, []);
  const styles = useStyles();
  const { top, bottom, left, right } = useSafeAreaInsets();
  const { progress, isClosing, close } = useOpening(onClosed);
  // At a progress of 0.5 the sheet is half opaque and 6 points below its place; at 1 it is at
  // rest.
  const sheet = useAnimatedStyle(() => ({
    opacity: progress.get(),
    transform: [{ translateY: (1 - progress.get()) * RISE }],
  }));
  // The glass buttons don't take the sheet's opacity. They are told through this flag when to be
  // there.
  const shown = useGlassShown(progress, GLASS_FROM, isClosing);
  const copying = useCopySource(source);

  const paddingTop = top + spacing.xs;
  // The bar lies over the sheet, so the sheet takes the bar's height as top padding and the
  // drawing starts below it.
  const barHeight = paddingTop + GLASS_BUTTON + spacing.xs;

  // The back action, the accessibility escape and the button all go through the same close, so
  // each gets the animation and a single onClosed.
  return (
    <Layer onBack={close}>
      <View accessibilityViewIsModal onAccessibilityEscape={close} style={styles.root}>
        <Animated.View style={[styles.sheet, { paddingTop: barHeight, paddingBottom: bottom }, sheet]}>
          <ViewerStage {...props} />
        </Animated.View>
        <View style={[styles.bar, { paddingTop, paddingLeft: left + spacing.md, paddingRight: right + spacing.md }]}>
          <View style={styles.side}>
            <GlassButton icon={{ sf: 'xmark', fallback: IconX }} label="Close" shown={shown} onPress={close} />
          </View>
          <Animated.View style={[styles.middle, sheet]}>
            <Text role="heading" numberOfLines={1} maxFontSizeMultiplier={TEXT_SCALE} style={styles.title}>
              Diagram
            </Text>
          </Animated.View>
          <View style={[styles.side, styles.end]}>
            <GlassButton {...copying} shown={shown} />
            <GlassButton
              icon={{ sf: 'square.and.arrow.up', fallback: IconShare }}
              label="Share diagram"
              shown={shown}
              onPress={() => void shareSource(source)}
            />
          </View>
        </View>
      </View>
    </Layer>
  );
}

/**
 * Opens on mount and closes on request. The owner has to keep the viewer mounted until onClosed is
 * called, or the closing animation would be cut off.
 */
function useOpening(onClosed: () => void) {
  const isReduced = useReducedMotion();
  const [isClosing, setIsClosing] = useState(false);
  // A ref changes at once, whereas state waits for the next render. A second press in between
  // would still see isClosing as false and start the closing again.
  const closing = useRef(false);
  const progress = useSharedValue(0);
  // Steady, so that the effect below runs once. A later change of the reduced motion setting must
  // not open a viewer that is closing.
  const open = useSteadyCallback(() => progress.set(withTiming(1, { duration: isReduced ? 0 : OPEN_MS, easing: ease })));
  useEffect(() => open(), [open]);

  const close = () => {
    if (closing.current) return;
    closing.current = true;
    setIsClosing(true);
    // With reduced motion the duration is 0, but the end is still reported through the same
    // callback.
    progress.set(
      withTiming(0, { duration: isReduced ? 0 : duration.fast, easing: ease }, (isFinished) => {
        // An animation that is cancelled or replaced ends with false, and the viewer then stays.
        // The callback runs on the UI thread, so onClosed has to be scheduled on the React Native
        // thread.
        if (isFinished) scheduleOnRN(onClosed);
      }),
    );
  };
  return { progress, isClosing, close };
}

function ViewerStage({ source, look, drawing, current, poster, attempt, onDrawn }: DiagramViewerProps) {
  const styles = useStyles();
  // Null until the first layout. Neither the poster nor the page is mounted before that.
  const [box, setBox] = useState<Size | null>(null);
  // Follows the page's reports: a failure or a lost page sets it back to false, and the poster, if
  // there is one, returns.
  const [isShown, setIsShown] = useState(false);
  // Not cleared here, so after a failure the page isn't mounted again until the viewer is opened
  // anew.
  const [failure, setFailure] = useState<Failure | null>(null);
  // The page waits for this grant. Until then the poster, if there is one, is what can be seen.
  const isGranted = useWebSlot(useId(), true, { urgent: true });
  const handle: DiagramHandle = useRef(null);
  // Looks at the handle on each call, so keys reach whichever page is mounted at that time.
  const ask = useSteadyCallback((command: PageCommand) => askPage(handle, command));

  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const { width, height } = nativeEvent.layout;
    // Handing back the same object for an unchanged size lets React skip the update.
    setBox((before) => (before?.width === width && before.height === height ? before : { width, height }));
  };

  // No test for zoom is passed with the keys, so the arrows go to the page even at rest: here
  // there is nothing around the drawing to scroll.
  return (
    <View
      accessible
      role="img"
      aria-label={diagramWords(source, drawing)}
      {...diagramKeys(ask)}
      onLayout={measure}
      style={[styles.stage, RINGED]}
    >
      {box && poster && !isShown && <DiagramPoster uri={poster} drawing={drawing} box={box} />}
      {box && isGranted && !failure && (
        <DiagramFrame
          source={source}
          look={look}
          drawing={current}
          mode="viewer"
          attempt={attempt}
          wantsPoster={false}
          handle={handle}
          onDrawn={onDrawn}
          onFailed={(reason) => {
            // This removes the page. The words for the failure appear only without a poster; with
            // one, the picture simply stays.
            setFailure(reason);
            setIsShown(false);
          }}
          onShown={() => setIsShown(true)}
          onLost={() => setIsShown(false)}
        />
      )}
      {failure && !poster && (
        <View style={styles.notice}>
          <Text maxFontSizeMultiplier={TEXT_SCALE} style={styles.words}>
            {FAILURE_WORDS[failure]}
          </Text>
        </View>
      )}
    </View>
  );
}

/**
 * The bar and its sides let touches through between the buttons to the drawing below. Both sides
 * have the same flex, which keeps the title in the middle although one holds a single button and
 * the other two.
 */
const useStyles = createThemedStyles((colors) => ({
  root: { ...StyleSheet.absoluteFill },
  sheet: { ...StyleSheet.absoluteFill, backgroundColor: colors.sheet },
  stage: { flex: 1, overflow: 'hidden' },
  bar: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingBottom: spacing.xs,
    pointerEvents: 'box-none',
  },
  side: { flex: 1, flexDirection: 'row', gap: 10, pointerEvents: 'box-none' },
  end: { justifyContent: 'flex-end' },
  middle: { flexShrink: 1 },
  title: { ...typography.headline, textAlign: 'center', color: colors.foreground },
  notice: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', padding: spacing.xl },
  words: { ...typography.footnote, textAlign: 'center', color: colors.foregroundMuted },
}));
