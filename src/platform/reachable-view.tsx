import { View, type ViewProps } from 'react-native';

interface ReachableViewProps extends ViewProps {
  /** Without it neither fingers, keys nor a screen reader get to what the view holds. */
  isReachable: boolean;
}

/** Lets touches beside its children pass to what lies below. */
export function ReachableView({ isReachable, style, ...view }: ReachableViewProps) {
  return (
    <View {...view} aria-hidden={!isReachable} style={[style, { pointerEvents: isReachable ? 'box-none' : 'none' }]} />
  );
}
