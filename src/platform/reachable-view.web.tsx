import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { cameByKeys, hasLostFocus } from './modal-dialog';
import type { ReachableView as phone } from './reachable-view';

/** What covered the view keeps the focus until it has gone. */
const LOOK_EVERY_MS = 100;
const MOST_LOOKS = 30;

/** A sheet takes the focus itself that anything in it has lost. */
const isFocusNowhere = () => hasLostFocus() || document.activeElement?.getAttribute('role') === 'dialog';

export const ReachableView = (({ isReachable, style, ...view }) => {
  const ref = useRef<View>(null);
  /** Where the keys were when the view was covered. They go on from there. */
  const place = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const element = ref.current as unknown as HTMLElement | null;
    const focused = document.activeElement;
    if (!isReachable && focused instanceof HTMLElement && element?.contains(focused) && cameByKeys()) place.current = focused;
    element?.toggleAttribute('inert', !isReachable);
    const last = place.current;
    if (!isReachable || !last) return;
    place.current = null;
    let looks = 0;
    const timer = setInterval(() => {
      // What else lay over it may still be on its way out.
      if (isFocusNowhere()) last.focus({ preventScroll: true });
      if (document.activeElement === last || ++looks === MOST_LOOKS) clearInterval(timer);
    }, LOOK_EVERY_MS);
    return () => clearInterval(timer);
  }, [isReachable]);
  return <View {...view} ref={ref} aria-hidden={!isReachable} style={[style, styles.frame]} />;
}) satisfies typeof phone;

const styles = StyleSheet.create({ frame: { pointerEvents: 'box-none' } });
