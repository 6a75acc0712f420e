import type { RefObject } from 'react';
import type { View } from 'react-native';

import { windowRectNow, type Rect } from '@/platform/view-rects';

/** The views of the composer that menus grow from and stand on. */
export interface Anchors {
  plusRef: RefObject<View | null>;
  capsuleRef: RefObject<View | null>;
}

function rectOf({ current }: RefObject<View | null>): Rect | null {
  const rect = current && windowRectNow(current);
  return rect && rect.width > 0 && rect.height > 0 ? rect : null;
}

/** Where they stand in the window, or null while one of them isn't drawn. */
export function measureAnchors({ plusRef, capsuleRef }: Anchors): { plus: Rect; capsule: Rect } | null {
  const [plus, capsule] = [rectOf(plusRef), rectOf(capsuleRef)];
  return plus && capsule && { plus, capsule };
}
