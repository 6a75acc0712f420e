import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { FLEX } from './flex';
import { SlotProvider } from './place';

interface RNHostViewProps {
  children?: ReactNode;
  /** As large as its content, and not as its parent. */
  matchContents?: boolean;
}

interface HostProps extends RNHostViewProps {
  style?: StyleProp<ViewStyle>;
  pointerEvents?: ViewStyle['pointerEvents'];
}

/** Begins a tree of the kit's components inside ordinary views. */
export const Host = ({ children, matchContents = false, style, pointerEvents }: HostProps) => (
  <View style={[!matchContents && styles.filling, pointerEvents && { pointerEvents }, style]}>
    <SlotProvider slot="none">{children}</SlotProvider>
  </View>
);

/** Holds ordinary views inside a tree of the kit's components. */
export const RNHostView = ({ children, matchContents = false }: RNHostViewProps) => (
  <View style={!matchContents && styles.filling}>
    <SlotProvider slot="none">{children}</SlotProvider>
  </View>
);

const styles = StyleSheet.create({ filling: { flex: 1, alignSelf: 'stretch' } });

FLEX.fills.set(RNHostView, ({ matchContents }) => !matchContents);
