import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ReachableView as phone } from './reachable-view';

export const ReachableView = (({ isReachable, style, ...view }) => {
  const ref = useRef<View>(null);
  useLayoutEffect(() => {
    const element = ref.current as unknown as HTMLElement | null;
    element?.toggleAttribute('inert', !isReachable);
  }, [isReachable]);
  return <View {...view} ref={ref} aria-hidden={!isReachable} style={[style, styles.frame]} />;
}) satisfies typeof phone;

const styles = StyleSheet.create({ frame: { pointerEvents: 'box-none' } });
