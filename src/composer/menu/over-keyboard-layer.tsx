import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { holdLayerAlerts } from '@/foundation/layer-alerts';
import { OverKeyboard, type LayerHost } from '@/platform/over-keyboard';
import { windowRectNow } from '@/platform/view-rects';

import { LayerOffsetContext } from './layer-offset';

interface Props {
  children?: ReactNode;
  host?: LayerHost;
  /** Without it the layer is on its way out, and what lies below can be used. */
  isOpen: boolean;
  onBack: () => void;
}

/** Lies over the window and its keyboard as long as it is drawn. Alerts wait until it is gone. */
export function OverKeyboardLayer({ children, host = 'keyboard', isOpen, onBack }: Props) {
  useEffect(holdLayerAlerts, []);
  return (
    <OverKeyboard host={host} isOpen={isOpen} onBack={onBack}>
      <LayerRoot>{children}</LayerRoot>
    </OverKeyboard>
  );
}

function LayerRoot({ children }: { children?: ReactNode }) {
  const root = useRef<View>(null);
  const [offset] = useState(() => () => {
    const rect = root.current && windowRectNow(root.current);
    return { x: rect?.x ?? 0, y: rect?.y ?? 0 };
  });
  return (
    <LayerOffsetContext value={offset}>
      <View ref={root} collapsable={false} style={styles.root}>
        {children}
      </View>
    </LayerOffsetContext>
  );
}

const styles = StyleSheet.create({ root: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' } });
