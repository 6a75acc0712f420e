import { useState } from 'react';
import { Pressable, type GestureResponderEvent, type Insets, type PressableProps } from 'react-native';

import { useLayerOffset } from './layer-offset';

type Retention = PressableProps['pressRetentionOffset'];

/** How far a finger may slide off before it lets go: the system's own measures. */
const USUAL = { top: 20, left: 20, right: 20, bottom: 30 };

/**
 * The retention area inside a layer. Fingers are told of in places on the screen, and views in places in their layer, so
 * the area has to move by what lies between.
 */
function retainedIn(given: Retention, { x, y }: { x: number; y: number }) {
  const base = typeof given === 'number' ? { top: given, left: given, right: given, bottom: given } : { ...USUAL, ...given };
  return { top: base.top + y, bottom: base.bottom - y, left: base.left + x, right: base.right - x };
}

/** Written to while the finger moves, just before the system reads it. */
function createArea() {
  const area: Insets = { ...USUAL };
  return { area, follow: (next: Insets) => void Object.assign(area, next) };
}

/** A pressable that also works in a layer over the keyboard. */
export function LayerPressable({ pressRetentionOffset, onPressMove, ...pressable }: PressableProps) {
  const offset = useLayerOffset();
  const [{ area, follow }] = useState(createArea);
  if (!offset) return <Pressable {...pressable} pressRetentionOffset={pressRetentionOffset} onPressMove={onPressMove} />;
  return (
    <Pressable
      {...pressable}
      pressRetentionOffset={area}
      onPressMove={(event: GestureResponderEvent) => {
        follow(retainedIn(pressRetentionOffset, offset()));
        onPressMove?.(event);
      }}
    />
  );
}
