/*
 * Shows pictures side by side in a scroller that rests on one page at a time, with dots for the
 * position. Scrolling feeds a shared offset for the dots on the UI thread, while React learns of a
 * new page only when the scroller comes to rest. New pictures scroll into view by themselves if
 * the newest was in front. Only the front page and its neighbours hold a picture; the others are
 * empty boxes of the same width, so that page times width remains the right offset.
 */
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ScrollView } from 'react-native';
import Animated, {
  useAnimatedScrollHandler,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
  type AnimatedRef,
} from 'react-native-reanimated';

import type { CallPicture } from '@/app-state/voice-call-pictures';
import { clamp } from '@/foundation/clamp';
import { detent } from '@/foundation/haptics';
import { useSteadyCallback } from '@/platform/steady-callback';
import { PageShownContext, RowNearContext } from '@/foundation/visibility';
import { useMouseScroll } from '@/platform/mouse-scroll';
import { useScrollRest } from '@/platform/scroll-rest';
import { snapping } from '@/platform/snapping';

import { fittedHeight, MORPH } from './frame-shape';
import { PAGE_DOTS_HEIGHT, PageDots } from './page-dots';
import { pictureShape, VoicePicture, type OpenCallPicture } from './voice-picture';

interface Props {
  /** The oldest first. */
  pictures: readonly CallPicture[];
  /**
   * Also the length of one page, from which offsets and page numbers are worked out.
   */
  width: number;
  height: number;
  /** At both sides of each page. */
  inset?: number;
  /** As a small card that the pictures fill, with the dots over them. */
  card?: boolean;
  radius: number;
  /** The picture in front may move. */
  running: boolean;
  onOpen: OpenCallPicture;
}

const DOTS_GAP = 12;
const CARD_DOTS = 8;

/** The pictures of a call, one at a time. It follows new ones as long as the newest is in front. */
export function PicturePager({ pictures, width, height, inset = 0, card = false, radius, running, onOpen }: Props) {
  const count = pictures.length;
  const last = count - 1;
  const scroller = useRef<ScrollView>(null);
  const [page, setPage] = useState(last);
  // The highest page that has been in front so far. The dots after it are marked as new.
  const [seen, setSeen] = useState(last);
  // True from a scroll that the pager starts until it rests or a finger takes over. It tells the
  // pager's own moves from swipes.
  const movesItself = useRef(false);
  const offset = useSharedValue(last * width);

  const show = (next: number) => {
    setPage(next);
    setSeen((before) => Math.max(before, next));
  };
  const rested = useSteadyCallback((x: number) => {
    const wasOwn = movesItself.current;
    // Cleared before the early return, because after a follow the page is already set and that
    // return is the usual way out. A flag left standing would swallow the tick of the next swipe.
    movesItself.current = false;
    // With a width of 300, resting at 590 gives 1.97 and so page 2. The clamp catches an offset
    // beyond either end.
    const next = clamp(Math.round(x / width), 0, last);
    if (next === page) return;
    if (!wasOwn) detent();
    show(next);
  });
  const restProps = useScrollRest(scroller, rested);
  useMouseScroll(scroller);

  const scrolls = useAnimatedScrollHandler(({ contentOffset }) => {
    'worklet';
    offset.set(contentOffset.x);
  });

  // The phone was turned: the page in front stays in front.
  const place = useSteadyCallback(() => scroller.current?.scrollTo({ x: page * width, animated: false }));
  // Runs before the new width is painted, so no wrong page flashes up. The page is left out of the
  // dependencies on purpose: a swipe must not trigger a jump.
  useLayoutEffect(() => place(), [place, width]);

  const known = useRef(count);
  const follow = useSteadyCallback(() => {
    const before = known.current;
    known.current = count;
    // Going from 3 to 4 pictures, the pager follows only from page 2, the newest until then.
    // Someone looking back at page 1 is left there.
    if (count <= before || before === 0 || page < before - 1) return;
    movesItself.current = true;
    // The page changes before the scroll starts, so the new picture is already mounted while it
    // glides in.
    show(last);
    scroller.current?.scrollTo({ x: last * width, animated: true });
  });
  useEffect(() => follow(), [count, follow]);

  // Outside a card the dots and their gap take their height from the pages. In a card they lie
  // over the picture.
  const pageHeight = card ? height : height - PAGE_DOTS_HEIGHT - DOTS_GAP;
  const boxWidth = width - 2 * inset;
  // The 0 keeps an empty list from giving minus infinity.
  const tallest = Math.max(0, ...pictures.map((picture) => fittedHeight(pictureShape(picture), boxWidth, pageHeight)));
  // Pictures are centred in their page, so the lower edge of the tallest lies at half the sum. A
  // page of 400 with a tallest of 300 ends at 350, and the dots go to 362.
  const dotsTop = useDotsTop((pageHeight + tallest) / 2 + DOTS_GAP);

  return (
    <View style={{ width, height }}>
      <Animated.ScrollView
        // The engine's own type for what is a plain reference.
        ref={scroller as unknown as AnimatedRef<Animated.ScrollView>}
        horizontal
        scrollsToTop={false}
        pagingEnabled
        directionalLockEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        contentOffset={{ x: last * width, y: 0 }}
        onScroll={scrolls}
        onScrollBeginDrag={() => {
          // A finger that catches the pager in mid-glide makes the move the person's own, so a new
          // page ticks again.
          movesItself.current = false;
        }}
        {...restProps}
        style={[{ width, height: pageHeight, flexGrow: 0 }, card && (count > 1 ? styles.turned : styles.still)]}
      >
        {pictures.map((picture, index) => (
          <View key={picture.key} style={[styles.page, snapping.item, { width, height: pageHeight, paddingHorizontal: inset }]}>
            {Math.abs(index - page) <= 1 && (
              <RowNearContext value>
                <PageShownContext value={running && index === page}>
                  <VoicePicture
                    picture={picture}
                    boxWidth={boxWidth}
                    boxHeight={pageHeight}
                    fill={card}
                    radius={radius}
                    onOpen={onOpen}
                  />
                </PageShownContext>
              </RowNearContext>
            )}
          </View>
        ))}
      </Animated.ScrollView>
      {count > 1 && (
        <Animated.View style={[styles.dots, card ? styles.cardDots : dotsTop]}>
          <PageDots count={count} offset={offset} pageWidth={width} newFrom={seen + 1} tone={card ? 'light' : 'ink'} />
        </Animated.View>
      )}
    </View>
  );
}

/** The dots glide along with the tallest picture. */
function useDotsTop(top: number) {
  const value = useSharedValue(top);
  useEffect(() => {
    // On mount the value is already right, so no animation is started then.
    if (value.get() !== top) value.set(withTiming(top, MORPH));
  }, [top, value]);
  return useAnimatedStyle(() => ({ top: value.get() }));
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', justifyContent: 'center' },
  // What holds the card moves with a finger that the card itself has no use for. Browsers must know before it comes.
  turned: { touchAction: 'pan-x' } as object,
  still: { touchAction: 'none' } as object,
  dots: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
  cardDots: { bottom: CARD_DOTS },
});
