import type { ReactNode } from 'react';
import { View } from 'react-native';

interface Props {
  width: number;
  height: number;
  /** It is the one on view. */
  zooms: boolean;
  children: ReactNode;
}

/** Holds a drawing at a size of its own. */
export const ZoomBox = ({ width, height, children }: Props) => <View style={{ width, height }}>{children}</View>;
