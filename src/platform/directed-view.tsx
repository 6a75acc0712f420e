import { View, type ViewProps } from 'react-native';

export interface DirectedViewProps extends ViewProps {
  direction: 'ltr' | 'rtl';
}

/** A view whose rows, starts and ends run in a direction of its own, whatever the app's language. */
export function DirectedView({ direction, style, ...view }: DirectedViewProps) {
  return <View {...view} style={[{ direction }, style]} />;
}
