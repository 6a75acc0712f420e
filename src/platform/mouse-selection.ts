import type { RefObject } from 'react';
import type { View } from 'react-native';

/**
 * Where a mouse can select text, it does nothing else: gestures of the view and of what lies in it hear nothing of it. On
 * a phone text is selected by holding it.
 */
export function useMouseSelection(_view: RefObject<View | null>): void {}
