import { useCallback, useState } from 'react';
import type { HostInstance, LayoutChangeEvent } from 'react-native';

/** The width of the view that gets `box`, in whole points. It is known before the view is first seen. */
export function useLaidWidth() {
  const [width, setWidth] = useState(0);
  const ref = useCallback((view: HostInstance | null) => {
    if (view?.offsetWidth) setWidth(Math.floor(view.offsetWidth));
  }, []);
  const onLayout = useCallback(
    ({ nativeEvent }: LayoutChangeEvent) => setWidth(Math.floor(nativeEvent.layout.width)),
    [],
  );
  return { width, box: { ref, onLayout } };
}
