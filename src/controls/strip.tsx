import { useImperativeHandle, useRef, type Ref } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

import { useMouseScroll } from '@/platform/mouse-scroll';

interface StripProps extends Omit<ScrollViewProps, 'horizontal'> {
  ref?: Ref<ScrollView>;
}

/** What scrolls sideways, for fingers, wheels and a plain mouse. */
export function Strip({ ref, ...props }: StripProps) {
  const scroller = useRef<ScrollView>(null);
  useImperativeHandle(ref, () => scroller.current!);
  useMouseScroll(scroller);
  return (
    <ScrollView
      ref={scroller}
      horizontal
      showsHorizontalScrollIndicator={false}
      // A tap on an iPhone's status bar is for the page, and does nothing where two views would take it.
      scrollsToTop={false}
      // On Android words that can be selected take the focus when they are touched, and the view would jump to them.
      scrollsChildToFocus={false}
      {...props}
    />
  );
}
