import { useEffect } from 'react';
import { Keyboard } from 'react-native';

let layers = 0;

/** For what a phone lays over the app's screens, as long as it is open. */
export function useLayerOpen(isOpen = true): void {
  useEffect(() => {
    if (!isOpen) return;
    layers += 1;
    return () => void (layers -= 1);
  }, [isOpen]);
}

export const isPersonWriting = (): boolean => Keyboard.isVisible();

/** Whether somebody writes, or looks at what lies over the app's screens. Nothing may come by itself then. */
export const isPersonBusy = (): boolean => layers > 0 || isPersonWriting();
