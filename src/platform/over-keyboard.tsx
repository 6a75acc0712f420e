import { useEffect, useState, type ReactNode } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { OverKeyboardView } from 'react-native-keyboard-controller';
import { FullWindowOverlay } from 'react-native-screens';

import { RootOverlay } from './root-overlay';

/** Over the keyboard, or over the whole app but below the keyboard, for as long as somebody types in the layer. */
export type LayerHost = 'keyboard' | 'app';

interface OverKeyboardProps {
  children?: ReactNode;
  host: LayerHost;
  /** Without it the layer is on its way out. */
  isOpen: boolean;
  /** Escape, in a browser. Android's back button is heard elsewhere. */
  onBack: () => void;
}

const isIos = Platform.OS === 'ios';
const AppOverlay = isIos ? FullWindowOverlay : RootOverlay;

/** The new host needs a moment until it shows something. The old one stays for so long. */
const BRIDGE_MS = 200;

/** Lies over the whole window without closing the keyboard. */
export function OverKeyboard({ children, host, isOpen: _, onBack: __ }: OverKeyboardProps) {
  const isBelow = host === 'app';
  const [bridged, setBridged] = useState(isBelow);
  useEffect(() => {
    const timer = setTimeout(() => setBridged(isBelow), isBelow ? BRIDGE_MS : 0);
    return () => clearTimeout(timer);
  }, [isBelow]);
  const isAbove = !isBelow || !bridged;

  return (
    <View style={styles.anchor}>
      {isBelow && <AppOverlay>{children}</AppOverlay>}
      <OverKeyboardView visible={isAbove}>{isAbove && children}</OverKeyboardView>
    </View>
  );
}

/** A field in a layer over the keyboard can't have the keyboard. It has to stand in the app below. */
export const LAYER_HAS_FIELDS: boolean = false;

/** Android's layer takes the touches that are meant for the keyboard below it. */
export const LAYER_BLOCKS_KEYBOARD: boolean = !isIos;

const styles = StyleSheet.create({ anchor: { position: 'absolute', width: 0, height: 0 } });
