import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';

import { cameByKeys } from './page/focus';
import { keepScrolled } from './page/keep-scrolled';
import { addLayer } from './page/keys';
import { followGrip, followSwipes, holdsWords } from './page/sheet-swipe';
import { stopsIn } from './page/tab-stops';
import type { ScreenSheet as phone, ScreenSheetProps } from './screen-sheet';
import { useSteadyCallback } from './steady-callback';
import { holdTouches, holdTouchesHere } from './taps.web';

const SLIDE: KeyframeAnimationOptions = { duration: 350, easing: 'cubic-bezier(0.32, 0.72, 0, 1)' };
const BELOW = { transform: 'translateY(100vh)' };
const CLEAR = { opacity: 0 };

/** A phone on its side has no room for dialogs. */
const hasRoomForDialogs = ({ width, height }: { width: number; height: number }) => width >= 768 && height >= 500;
/** A window so low is filled by what would stand at a part of it. */
const LOW = 500;

const isCalm = () => matchMedia('(prefers-reduced-motion: reduce)').matches;

/** The screens below, which stay in the page. The router puts them in one row. */
function screensBelow(sheet: HTMLElement): HTMLElement[] {
  let screen: Element | null = sheet;
  while (screen && !screen.previousElementSibling) screen = screen.parentElement;
  const below: HTMLElement[] = [];
  for (let at = screen?.previousElementSibling; at instanceof HTMLElement; at = at.previousElementSibling) below.push(at);
  return below.filter((other) => !other.inert);
}

/** Slides a sheet in that has just been drawn. The returned function is for when it is drawn no longer. */
function show(sheet: HTMLElement, scrim: HTMLElement, page: HTMLElement): () => void {
  const byKeys = cameByKeys();
  if (!page.contains(document.activeElement)) {
    // Nothing stands out for those who came by touch or mouse, until they press a key.
    const first = byKeys ? page.querySelector<HTMLElement>('[tabindex="0"]') : null;
    (first ?? page).focus({ preventScroll: true });
  }
  const below = screensBelow(sheet);
  for (const screen of below) screen.inert = true;
  holdTouches();
  if (!isCalm()) {
    page.animate([BELOW, {}], SLIDE);
    scrim.animate([CLEAR, {}], SLIDE);
  }
  return () => {
    for (const screen of below) screen.inert = false;
    const scrollBack = keepScrolled(page);
    // The screen is taken out of the page as soon as this is over.
    queueMicrotask(() => {
      if (sheet.isConnected) return;
      slideOut(sheet, scrim, page);
      scrollBack();
    });
  };
}

/** From the last that the keys can reach to the first, and back. A call may stand beside the sheet, and is on the way. */
function goRound(isBack: boolean): boolean {
  const stops = stopsIn(document.body);
  const [end, start] = isBack ? [0, -1] : [-1, 0];
  if (document.activeElement !== stops.at(end)) return false;
  stops.at(start)?.focus();
  return true;
}

/** What was the sheet goes back into the page for as long as it takes to leave. */
function slideOut(sheet: HTMLElement, scrim: HTMLElement, page: HTMLElement) {
  holdTouchesHere();
  if (isCalm()) return;
  const stage = document.createElement('div');
  stage.style.cssText = 'position: fixed; inset: 0;';
  stage.inert = true;
  stage.ariaHidden = 'true';
  // They would load anew.
  for (const frame of sheet.querySelectorAll('iframe')) frame.remove();
  stage.append(sheet);
  document.body.append(stage);
  scrim.animate(CLEAR, { ...SLIDE, fill: 'forwards' });
  page.animate(BELOW, { ...SLIDE, fill: 'forwards' }).finished.finally(() => stage.remove());
}

/**
 * A screen over others, drawn by the app itself: the router's own sheets close at a pull or a press beside them, whatever
 * was written there. These close by what they hold, by the browser's way back and by Escape. Only a lower one, and only
 * without words in it, also closes by a pull or a press beside it.
 */
export const ScreenSheet = (({ name, height, ground, hasGrabber, closeButton, growsOnScroll, isHeld, onClose, children }) => {
  const sheet = useRef<View>(null);
  const scrim = useRef<View>(null);
  const page = useRef<View>(null);
  const room = useWindowDimensions();
  const [isRaised, setIsRaised] = useState(false);
  const isDialog = hasRoomForDialogs(room);
  const isPartial = typeof height === 'number' && !isDialog;
  const isLow = room.height < LOW;

  useLayoutEffect(() => show(elementOf(sheet), elementOf(scrim), elementOf(page)), []);

  const close = useSteadyCallback(() => {
    if (!isHeld) onClose();
  });
  useLayoutEffect(
    () =>
      addLayer({
        cover: elementOf(sheet),
        // It is a screen, so the browser's way back is the router's.
        back(by) {
          if (by === 'key') close();
          return by === 'key';
        },
        first: ({ key, shiftKey }) => key === 'Tab' && goRound(shiftKey),
      }),
    [close],
  );

  const mayGo = height !== 'full' && !isHeld;
  const closeBeside = useSteadyCallback(() => {
    if (mayGo && !holdsWords(elementOf(page))) close();
  });
  useEffect(() => {
    if (!mayGo || isDialog) return;
    const moved = elementOf(page);
    const settle = () => void moved.animate([{ transform: moved.style.transform }, {}], SLIDE);
    return followSwipes(moved, {
      onMove: (distance) => void (moved.style.transform = `translateY(${distance}px)`),
      onEnd(closes) {
        if (closes && !holdsWords(moved)) return close();
        settle();
        moved.style.transform = '';
      },
    });
  }, [close, isDialog, mayGo]);

  useEffect(() => {
    if (!growsOnScroll || !isPartial) return;
    const view = elementOf(page);
    const grow = ({ target }: Event) => {
      if (target instanceof Element && target.scrollTop > 0) setIsRaised(true);
    };
    view.addEventListener('scroll', grow, true);
    return () => view.removeEventListener('scroll', grow, true);
  }, [growsOnScroll, isPartial]);

  return (
    <View ref={sheet} style={[styles.sheet, isDialog && styles.middle]}>
      <View ref={scrim} style={styles.scrim}>
        <Pressable aria-hidden tabIndex={-1} onPress={closeBeside} style={styles.fill} />
      </View>
      <View
        ref={page}
        role="dialog"
        aria-modal
        aria-label={name}
        tabIndex={-1}
        style={[styles.page, { backgroundColor: ground }, isPartial && !isCalm() && styles.growing, shapeOf(height, isDialog, isPartial && !isRaised && !isLow)]}
      >
        {children}
        {isDialog && closeButton && <View style={styles.corner}>{closeButton}</View>}
        {isPartial && <Grip page={page} isRaised={isRaised && !isLow} hasGrabber={hasGrabber} onRaise={setIsRaised} onClose={closeBeside} />}
      </View>
    </View>
  );
}) satisfies typeof phone;

interface GripProps {
  page: React.RefObject<View | null>;
  isRaised: boolean;
  hasGrabber: boolean;
  onRaise: (isRaised: boolean) => void;
  onClose: () => void;
}

/** The upper edge, by which a sheet is drawn to the top of the window and back. */
function Grip({ page, isRaised, hasGrabber, onRaise, onClose }: GripProps) {
  const grip = useRef<View>(null);
  const end = useSteadyCallback((way: 'up' | 'down') => {
    if (way === 'up') onRaise(true);
    else if (isRaised) onRaise(false);
    else onClose();
  });
  useEffect(() => followGrip(elementOf(grip), elementOf(page), end), [end, page]);
  return (
    <View ref={grip} style={styles.grip}>
      {hasGrabber && <View style={styles.grabber} />}
    </View>
  );
}

const elementOf = (view: React.RefObject<View | null>) => view.current as unknown as HTMLElement;

function shapeOf(height: ScreenSheetProps['height'], isDialog: boolean, isPart: boolean) {
  if (height === 'fitted') return isDialog ? [styles.dialog, styles.small] : [styles.foot, styles.most];
  if (isDialog) return [styles.dialog, styles.large];
  return isPart ? [styles.foot, { height: `${100 * Number(height)}%` } as const] : styles.whole;
}

const RADIUS = 24;

const styles = StyleSheet.create({
  fill: { flex: 1 },
  sheet: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end' },
  middle: { alignItems: 'center', justifyContent: 'center' },
  scrim: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.4)' },
  page: { overflow: 'hidden', outlineWidth: 0, outlineStyle: 'solid' },
  whole: { height: '100%' },
  growing: { transitionProperty: 'height', transitionDuration: '350ms', transitionTimingFunction: SLIDE.easing } as ViewStyle,
  foot: { borderTopLeftRadius: RADIUS, borderTopRightRadius: RADIUS },
  most: { maxHeight: '100%' },
  // Forced colours leave no shadow and no ground, but draw the border.
  dialog: { borderRadius: RADIUS, borderWidth: 1, borderColor: 'transparent', boxShadow: '0 25px 50px rgba(0, 0, 0, 0.3)' } as ViewStyle,
  small: { width: 420, maxHeight: '100%' },
  large: { width: 'min(83%, 936px)', height: 'min(82%, 860px)' } as unknown as ViewStyle,
  corner: { position: 'absolute', top: 16, right: 16 },
  grip: { position: 'absolute', top: 0, left: '50%', width: 120, height: 28, marginLeft: -60, touchAction: 'none', cursor: 'grab' } as unknown as ViewStyle,
  grabber: { alignSelf: 'center', width: 36, height: 5, marginTop: 5, borderRadius: 2.5, backgroundColor: 'rgba(128, 128, 128, 0.5)' },
});
