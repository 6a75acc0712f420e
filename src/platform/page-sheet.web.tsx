import { useContext, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

import type { PageSheet as phone, PageSheetProps } from './page-sheet';
import { DialogLayer } from './page/dialog-layer';
import { seeOff } from './page/see-off';
import { followSwipes } from './page/sheet-swipe';
import { SheetBackContext, useSheetBacks } from './sheet-back';
import { useSteadyCallback } from './steady-callback';

const SLIDE = { duration: 420, easing: Easing.bezier(0.32, 0.72, 0, 1) };
/** What stays visible of the page below. */
const GAP = 12;

/** The browser's sheet is drawn: a page with round corners over a dimmed one, held by a finger as on a phone. */
export const PageSheet = (({ visible, ...sheet }) => {
  const [isThere, setIsThere] = useState(visible);
  if (visible && !isThere) setIsThere(true);
  return <>{isThere && <Sheet {...sheet} visible={visible} onGone={() => setIsThere(false)} />}</>;
}) satisfies typeof phone;

function Sheet({ children, visible, onClose, swipes = true, onShow, onGone }: PageSheetProps & { onGone: () => void }) {
  const { height } = useWindowDimensions();
  const insets = useContext(SafeAreaInsetsContext) ?? NO_INSETS;
  /** How much of the sheet is below the window, from 0 to 1. */
  const below = useSharedValue(1);
  const page = useRef<View>(null);
  const scrim = useRef<View>(null);
  const { open, back } = useSheetBacks(onClose);

  const arrived = useSteadyCallback(() => onShow?.());
  const left = useSteadyCallback(onGone);
  const close = useSteadyCallback(onClose);

  useEffect(() => {
    below.set(withTiming(visible ? 0 : 1, SLIDE));
    const timer = setTimeout(() => (visible ? arrived() : left()), SLIDE.duration);
    return () => clearTimeout(timer);
  }, [arrived, below, left, visible]);

  useEffect(() => {
    if (!swipes || !visible) return;
    return followSwipes(page.current as unknown as HTMLElement, {
      onMove: (distance) => below.set(distance / height),
      onEnd(closes) {
        // It goes back up even then, as its owner may keep it open.
        below.set(withTiming(0, SLIDE));
        if (closes) close();
      },
    });
  }, [below, close, height, swipes, visible]);

  // Some owners close it by drawing it no longer.
  useLayoutEffect(() => {
    if (!visible) return;
    const drawn = page.current as unknown as HTMLElement;
    const dimmed = scrim.current as unknown as HTMLElement;
    return () => seeOff(drawn, dimmed);
  }, [visible]);

  const sliding = useAnimatedStyle(() => ({ transform: [{ translateY: `${100 * below.get()}%` }] }));
  const dimming = useAnimatedStyle(() => ({ opacity: 1 - below.get() }));

  return (
    <DialogLayer onBack={back} isOpen={visible} isPage={visible}>
      <Animated.View ref={scrim} style={[styles.scrim, dimming]}>
        <Pressable aria-hidden tabIndex={-1} onPress={onClose} style={styles.fill} />
      </Animated.View>
      <Animated.View ref={page} style={[styles.page, { top: GAP + insets.top }, sliding]}>
        <SafeAreaInsetsContext value={{ ...insets, top: 0 }}>
          <SheetBackContext value={open}>{children}</SheetBackContext>
        </SafeAreaInsetsContext>
      </Animated.View>
    </DialogLayer>
  );
}

const NO_INSETS = { top: 0, right: 0, bottom: 0, left: 0 };

const styles = StyleSheet.create({
  fill: { flex: 1 },
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  page: {
    position: 'absolute',
    bottom: 0,
    left: 0,
    right: 0,
    maxWidth: 720,
    marginHorizontal: 'auto',
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    overflow: 'hidden',
  },
});
