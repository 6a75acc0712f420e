/*
 * Shows the pictures of one request on a backdrop, with controls over them, and ties gestures,
 * wheel, accessibility actions and the back action to one motion object. Moving values live in
 * that object as shared values, while React state holds the current page and what the controls
 * show; `onPage` carries a page change back into React. Close and turn commands go the other way,
 * scheduled onto the UI thread. Only the current page and its direct neighbours are mounted, which
 * keeps long sets light.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { scheduleOnUI } from 'react-native-worklets';

import { PictureLayer } from '@/platform/picture-layer';
import { usePinchWheel } from '@/platform/pinch-wheel';
import { useWheelSwipe } from '@/platform/wheel-swipe';

import type { ViewerRequest } from '../picture-viewer';
import { rememberedRatio } from '../remembered-pictures';
import { ViewerChrome } from './viewer-chrome';
import { createGestures } from './viewer-gestures';
import { useViewerMotion, type ViewerMotion } from './viewer-motion';
import { ViewerPage } from './viewer-page';
import { stageOpacity } from './viewer-values';

interface Props {
  request: ViewerRequest;
  onClosing?: () => void;
  /** The viewer is out of sight and wants to be taken down. */
  onClosed: () => void;
}

/** Width by height of each picture, where anybody knows it. */
const ratiosOf = ({ images, index, origin }: ViewerRequest) =>
  images.map(({ url, width, height }, at) => {
    // The picture that was opened may have been loaded by its thumbnail under another address, so
    // that ratio is tried first. Next come the ratio known for its own address and the sizes in
    // the request, where 300 by 200 gives 1.5. A missing or zero size leaves the ratio undefined.
    const seen = at === index && origin?.thumbnail ? rememberedRatio(origin.thumbnail.uri) : undefined;
    return seen ?? rememberedRatio(url) ?? (width && height ? width / height : undefined);
  });

/** Shows the pictures of one request over everything. Another request wants another viewer. */
export function ImageViewer({ request, onClosing, onClosed }: Props) {
  const { images, index: first, origin } = request;
  const [page, setPage] = useState(first);
  const [isChromeShown, setIsChromeShown] = useState(true);
  const [hasDetails, setHasDetails] = useState(false);
  // Read once, so a size learnt while the viewer is open changes neither the ratios given to the
  // motion nor the `loading` flag of a page.
  const [ratios] = useState(() => ratiosOf(request));

  const showPage = (next: number) => {
    setPage(next);
    // A new page brings the controls back even if they had been hidden on the page before.
    setIsChromeShown(true);
  };
  const motion = useViewerMotion({ index: first, origin, ratios, onPage: showPage, onClosing, onClosed });
  const { presented } = motion;
  // Built once in a state initialiser, so the gestures keep their identity across renders. The
  // callback is therefore the one from the first render, and it toggles through an updater because
  // a captured value would go stale.
  const [{ close, turn, gesture, pinch, swipe }] = useState(() => controls(motion, () => setIsChromeShown((was) => !was)));

  const stage = useRef<View>(null);
  usePinchWheel(stage, pinch);
  useWheelSwipe(stage, swipe);

  // The request has to hold at least one picture and `page` has to be a valid index, as the
  // caption is read below without a check.
  const image = images[page]!;
  return (
    <PictureLayer onShow={() => presented.set(true)} onBack={close} onTurn={turn}>
      <Backdrop motion={motion} />
      <GestureDetector gesture={gesture} touchAction="none">
        <View
          ref={stage}
          collapsable={false}
          accessible
          role="img"
          aria-label={image.caption || 'Image'}
          accessibilityActions={[ESCAPE, page > 0 && PREVIOUS, page < images.length - 1 && NEXT].filter((action) => action !== false)}
          onAccessibilityAction={({ nativeEvent: { actionName } }) => {
            // Previous and next are offered only where such a page exists, so whatever is neither
            // escape nor next means one page back.
            if (actionName === ESCAPE.name) close();
            else turn(actionName === NEXT.name ? 1 : -1);
          }}
          onAccessibilityEscape={close}
          style={styles.pages}
        >
          {images.map(
            (each, at) =>
              Math.abs(at - page) <= 1 && (
                <ViewerPage
                  key={`${at} ${each.url}`}
                  image={each}
                  index={at}
                  initial={at === first}
                  preview={at === first ? origin?.thumbnail : undefined}
                  loading={ratios[at] === undefined}
                  motion={motion}
                />
              ),
          )}
        </View>
      </GestureDetector>
      <ViewerChrome
        image={image}
        index={page}
        count={images.length}
        visible={isChromeShown}
        details={hasDetails}
        onToggleDetails={() => setHasDetails((was) => !was)}
        onClose={close}
        onTurn={turn}
        motion={motion}
      />
    </PictureLayer>
  );
}

/**
 * Wraps the worklets of the motion in functions that React handlers can call. A wheel swipe turns
 * the page as soon as it starts and ignores the rest of its movement, so one swipe turns one page;
 * its direction is the reverse of the page step, hence the minus sign.
 */
function controls(motion: ViewerMotion, onToggleChrome: () => void) {
  const { ready, active, settlePage } = motion;
  // Reads `active` on the UI thread when it runs, so the step counts from the motion's own page
  // and not from the last render. Turns asked for before the viewer is ready are dropped.
  const turnBy = (by: number) => {
    'worklet';
    if (ready.get()) settlePage(active.get() + by, 0);
  };
  const { gesture, pinch } = createGestures(motion, onToggleChrome);
  const turn = (by: number) => scheduleOnUI(turnBy, by);
  return {
    close: () => scheduleOnUI(motion.close),
    turn,
    swipe: { onStart: (_x: number, way: 1 | -1) => turn(-way), onMove() {}, onEnd() {} },
    gesture: gesture({ drags: true }),
    pinch,
  };
}

/**
 * The opacity is worked out from shared values in an animated style, so the backdrop follows a
 * drag or a flight without a React render.
 */
function Backdrop({ motion: { closing, shown, closeDim, dragY, screen } }: { motion: ViewerMotion }) {
  const dim = useAnimatedStyle(() => ({ opacity: stageOpacity({ closing, shown, closeDim, dragY, screen }) }));
  return <Animated.View style={[styles.backdrop, dim]} />;
}

/**
 * A standard action name in React Native, so it needs no label. The two below are custom and carry
 * the words to be read out.
 */
const ESCAPE = { name: 'escape' };
/** For those who can't swipe. */
const PREVIOUS = { name: 'previous', label: 'Previous' };
const NEXT = { name: 'next', label: 'Next' };

/**
 * The backdrop takes no touches, and the page area clips whatever a zoomed or neighbouring picture
 * extends beyond it.
 */
const styles = StyleSheet.create({
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: '#000000', pointerEvents: 'none' },
  pages: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
});
