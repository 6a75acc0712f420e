import { useLayoutEffect, useRef } from 'react';
import { View, type ViewProps } from 'react-native';

import { focusedField } from './focused-field';

interface ReachableViewProps extends Omit<ViewProps, 'onFocus'> {
  /** Without it neither fingers, keys nor a screen reader get to what the view holds. */
  isReachable: boolean;
}

/** Lets touches beside its children pass to what lies below. */
export function ReachableView({ isReachable, style, ...view }: ReachableViewProps) {
  /** The last field in it that the keyboard wrote into. */
  const field = useRef<object>(null);
  useLayoutEffect(() => {
    const focused = focusedField.get();
    if (!isReachable && focused && focused === field.current) focusedField.blur(focused);
  }, [isReachable]);
  return (
    <View
      {...view}
      onFocus={({ target }) => void (field.current = target)}
      aria-hidden={!isReachable}
      style={[style, { pointerEvents: isReachable ? 'box-none' : 'none' }]}
    />
  );
}
