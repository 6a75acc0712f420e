import { useContext, type ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';

import { FlightPartsContext } from './flight-parts';

interface FlightWordsProps {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** The words of a message, which leave the composer from where they stood. */
export function FlightWords({ children, style }: FlightWordsProps) {
  const flying = useContext(FlightPartsContext);
  return (
    <View ref={flying?.registerWords} collapsable={!flying} style={style}>
      {children}
    </View>
  );
}
