import type { ReactNode } from 'react';
import type { ColorValue } from 'react-native';

export interface ScreenSheetProps {
  /** What screen readers call it. */
  name: string;
  /** Covers the window, stands at a share of its height, or is as tall as what it holds. */
  height: 'full' | 'fitted' | number;
  ground: ColorValue;
  /** Draws the bar by which a sheet is held. */
  hasGrabber: boolean;
  /** For a wide window, where nothing can be pulled down. What a screen brings itself is enough. */
  closeButton?: ReactNode;
  /** One that stands at a part of the window goes to its top once it is scrolled. */
  growsOnScroll: boolean;
  /** Nothing closes it for now. */
  isHeld: boolean;
  onClose: () => void;
  children: ReactNode;
}

/** Around a screen that lies over others. Phones present it by themselves. */
export const ScreenSheet = ({ children }: ScreenSheetProps) => <>{children}</>;
