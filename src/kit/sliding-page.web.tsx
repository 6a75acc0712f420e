import { useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';

import type { SlidingPage as phone } from './sliding-page';

export const LEAVING_MS = 200;

/** Moved by the browser itself, which goes on while the content of the page is still being drawn. */
export const SlidingPage = (({ enters, isLeaving, ground, children }) => {
  const view = useRef<View>(null);
  const [isIn, setIsIn] = useState(!enters);
  useLayoutEffect(() => {
    // Only what has had a look before moves from there to the next.
    void getComputedStyle(view.current as unknown as HTMLElement).opacity;
    setIsIn(true);
  }, []);
  return (
    <View
      ref={view}
      style={[styles.page, { backgroundColor: ground }, isLeaving ? [styles.aside, styles.out] : isIn ? styles.in : styles.aside]}
    >
      {children}
    </View>
  );
}) satisfies typeof phone;

const moving = (style: object) => ({ transitionProperty: 'opacity, transform', ...style }) as ViewStyle;

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  aside: { opacity: 0, transform: [{ translateX: 56 }] },
  in: moving({ transitionDuration: '200ms, 300ms', transitionTimingFunction: 'ease-in-out, cubic-bezier(0.05, 0.7, 0.1, 1)' }),
  out: moving({ transitionDuration: '160ms, 200ms', transitionTimingFunction: 'ease-in-out, cubic-bezier(0.3, 0, 0.8, 0.15)' }),
});
