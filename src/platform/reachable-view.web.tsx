import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { focusedNow, giveFocusBack } from './page/give-focus-back';
import type { ReachableView as phone } from './reachable-view';

export const ReachableView = (({ isReachable, style, ...view }) => {
  const ref = useRef<View>(null);
  /** Where the keys were when the view was covered. They go on from there. */
  const place = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const element = ref.current as unknown as HTMLElement | null;
    const focused = focusedNow();
    if (!isReachable && focused && element?.contains(focused)) place.current = focused;
    element?.toggleAttribute('inert', !isReachable);
    const last = place.current;
    if (!isReachable || !last) return;
    place.current = null;
    return giveFocusBack(last);
  }, [isReachable]);
  return <View {...view} ref={ref} aria-hidden={!isReachable} style={[style, styles.frame]} />;
}) satisfies typeof phone;

const styles = StyleSheet.create({ frame: { pointerEvents: 'box-none' } });
