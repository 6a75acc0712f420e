import { useEffect, useRef, type ReactElement } from 'react';
import { ActivityIndicator, StyleSheet, View, type RefreshControlProps, type ViewStyle } from 'react-native';

import { useSteadyCallback } from './steady-callback';

/** How far a finger or a wheel pulls a page down to have it read again, in points. */
const PULL = 90;
/** A wheel that was still for so long begins anew, in milliseconds. */
const WHEEL_REST = 200;

/** Tells a sheet around the page that a finger pulls the page and not the sheet. */
const PULLED = { dataSet: { pulled: true } } as object;

interface Props extends RefreshControlProps {
  /** The scroll view, which hands itself over. */
  children?: ReactElement;
}

/** Browsers have none of their own: this one answers a pull at the top of the page. */
export function RefreshControl({ refreshing, onRefresh, tintColor, progressBackgroundColor, style, children }: Props) {
  const frame = useRef<View>(null);
  const pulled = useSteadyCallback(() => {
    if (!refreshing) onRefresh?.();
  });
  useEffect(() => {
    const scroller = (frame.current as unknown as HTMLElement).firstElementChild as HTMLElement;
    return followPulls(scroller, () => pulled());
  }, [pulled]);
  return (
    <View ref={frame} {...PULLED} style={[style, styles.frame]}>
      {children}
      {refreshing && (
        <View role="progressbar" aria-label="Refreshing" style={[styles.spinner, { backgroundColor: progressBackgroundColor }]}>
          <ActivityIndicator aria-hidden size="small" color={tintColor} />
        </View>
      )}
    </View>
  );
}

function followPulls(scroller: HTMLElement, onPull: () => void): () => void {
  /** Where the finger began at the top of the page, if it did. */
  let from: number | null = null;
  /** How far the wheel has pulled since it last stood still, or null when it came scrolling from below. */
  let turned: number | null = null;
  let last = -Infinity;
  const isAtTop = () => scroller.scrollTop <= 0;

  const listeners = {
    touchstart: (event: TouchEvent) => {
      from = isAtTop() ? (event.touches[0]?.clientY ?? null) : null;
    },
    touchmove: (event: TouchEvent) => {
      if (!isAtTop()) from = null;
      if (from === null || (event.touches[0]?.clientY ?? 0) - from < PULL) return;
      from = null;
      onPull();
    },
    wheel: (event: WheelEvent) => {
      if (event.timeStamp - last > WHEEL_REST) turned = isAtTop() ? 0 : null;
      last = event.timeStamp;
      if (turned === null) return;
      turned -= event.deltaY;
      if (turned < PULL) return;
      turned = null;
      onPull();
    },
  };
  const each = Object.entries(listeners) as [string, EventListener][];
  for (const [type, listener] of each) scroller.addEventListener(type, listener, { passive: true });
  return () => each.forEach(([type, listener]) => scroller.removeEventListener(type, listener));
}

const styles = StyleSheet.create({
  // The style is that of the scroll view, which alone shall scroll.
  frame: { display: 'flex', overflowX: 'hidden', overflowY: 'hidden' } as ViewStyle,
  spinner: { position: 'absolute', top: 12, alignSelf: 'center', padding: 8, borderRadius: 18, pointerEvents: 'none' },
});
