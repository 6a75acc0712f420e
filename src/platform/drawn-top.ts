import type { HostInstance } from 'react-native';

/** Tells how far down the window a view is drawn. */
export function tellDrawnTop(view: HostInstance, tell: (top: number) => void): void {
  tell(view.getBoundingClientRect().y);
}
